/*
 * Draws the step where an athlete gives experience, weekly training days and, if wanted, body
 * measures. It holds no state of its own: a tap goes to signUp, which stores the answer and shows
 * the new state, and that comes back as props. A card between the choices and the measures
 * previews the starting volume and intensity for the chosen experience. The button at the end
 * starts the registration itself, so this step doesn't move on by goOn.
 */
import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import type { SignUpAnswers } from '../signUpAnswers';
import { useSignUpStyles } from '../signUpStyles';
import { MeasureFields } from './MeasureFields';
import { SIGNUP_EXPERIENCE_OPTIONS } from './options';
import { Choice, StepEnd, type StepProps, StepScroll, StepTitle } from './parts';

/**
 * Has to contain the weeklyDays that noAnswers starts with, 4, or the row would open with nothing
 * checked.
 */
const WEEKLY_DAYS = [2, 3, 4, 5, 6, 7];

/**
 * Answers pass through fill, which drops them while a request runs, so a tap then changes nothing.
 * toggleMore skips that check and works all the time. The measures can also open without a tap:
 * registerAndGoConnections opens them instead of sending when one isn't right, as with an age of
 * 130, and so does a server's refusal of a field that belongs to this step.
 */
export function BaselineStep({ state, signUp }: StepProps) {
  const { palette, section, label, help, grow, card } = useSignUpStyles();
  const { experience, weeklyDays, moreOpen } = state;
  return (
    <StepScroll>
      <StepTitle title="native.n4defaf7b298e" subtitle="native.nc602c4b73dea" />

      <DataText style={section}>{t('native.n42372aa9095c')}</DataText>
      <Row
        accessibilityRole="radiogroup"
        accessibilityLabel={t('native.n42372aa9095c')}
        style={styles.cells}
      >
        {SIGNUP_EXPERIENCE_OPTIONS.map((option) => {
          // Experience starts as "", which matches no option, so nothing is checked at first and
          // isStepReady holds the step back until one is picked.
          const chosen = experience === option.key;
          return (
            <Choice
              key={option.key}
              accessibilityLabel={t(option.label)}
              checked={chosen}
              onPress={() => signUp.answer({ experience: option.key })}
              style={[grow, styles.cell]}
            >
              <Icon
                name={option.icon}
                size={22}
                color={chosen ? palette.accent : palette.textMuted}
              />
              <DataText
                numberOfLines={1}
                adjustsFontSizeToFit
                style={[label, styles.cellText, styles.cellLabel]}
              >
                {t(option.label)}
              </DataText>
              <DataText style={[help, styles.cellText]}>{t(option.help)}</DataText>
            </Choice>
          );
        })}
      </Row>

      <DataText style={section}>{t('native.nac8678ca8aef')}</DataText>
      <WeeklyDays chosen={weeklyDays} onChoose={(days) => signUp.answer({ weeklyDays: days })} />

      <StartProfile experience={experience} />

      <PressTarget
        accessibilityLabel={t('native.n62bde5b629b8')}
        expanded={moreOpen}
        onPress={signUp.toggleMore}
        style={[card, styles.toggle]}
      >
        <Row style={styles.toggleRow}>
          <View style={grow}>
            <DataText style={section}>{t('native.n62bde5b629b8')}</DataText>
            <DataText style={help}>{t('native.nc0f7c4150e5e')}</DataText>
          </View>
          <Icon
            name={moreOpen ? 'mci/chevron-up' : 'mci/chevron-down'}
            size={24}
            color={palette.textMuted}
          />
        </Row>
      </PressTarget>
      {moreOpen && <MeasureFields state={state} signUp={signUp} />}

      <StepEnd
        state={state}
        signUp={signUp}
        label="native.nee7317b3158d"
        onPress={signUp.registerAndGoConnections}
      />
    </StepScroll>
  );
}

/**
 * A controlled row: it shows the number it is given and reports a tap, and the mark moves only
 * when the state comes back changed.
 */
function WeeklyDays({ chosen, onChoose }: { chosen: number; onChoose: (days: number) => void }) {
  const { palette, grow } = useSignUpStyles();
  // The fill comes from the theme itself because the palette's accent is the text tone. It pairs
  // with onAccent, the colour of the number drawn on it.
  const { accent, onAccent } = useXeltoTheme();
  return (
    <Row
      accessibilityRole="radiogroup"
      accessibilityLabel={t('native.nac8678ca8aef')}
      style={styles.days}
    >
      {WEEKLY_DAYS.map((days) => (
        <Choice
          key={days}
          accessibilityLabel={String(days)}
          checked={days === chosen}
          onPress={() => onChoose(days)}
          style={[grow, styles.day, days === chosen && { backgroundColor: accent }]}
        >
          <DataText
            style={{
              color: days === chosen ? onAccent : palette.text,
              fontFamily: xeltoFonts.numberBold,
              fontSize: 16,
            }}
          >
            {days}
          </DataText>
        </Choice>
      ))}
    </Row>
  );
}

/** The volume and the intensity that somebody so experienced begins with. */
const profiles = {
  new: ['native.nbafd65456333', 'native.n0b2728e2cf78'],
  consistent: ['native.nad7775ee8b3a', 'native.n0b2728e2cf78'],
  advanced: ['native.n54d5a88baf80', 'native.nac636d595a04'],
} as const;

function StartProfile({ experience }: Pick<SignUpAnswers, 'experience'>) {
  const { palette, card, section, quiet, label, grow } = useSignUpStyles();
  // Before a choice the card shows the "consistent" profile. That is for display alone: the answer
  // stays "", and the step still waits for a real one.
  const [volume, intensity] = profiles[experience || 'consistent'];
  // Each pair is a caption and its value, and the caption doubles as the React key, so the two
  // must differ. Going from "new" to "consistent" changes the volume alone, as both share one
  // intensity text.
  const figures = [
    ['native.na09e046b3b2a', volume],
    ['native.ndde2e58c9103', intensity],
  ] as const;
  return (
    <View style={card}>
      <Row style={styles.profile}>
        <Icon name="mci/chart-box-outline" size={22} color={palette.accent} />
        <DataText style={[grow, section]}>{t('native.nccca3eea845e')}</DataText>
      </Row>
      <Row style={styles.figures}>
        {figures.map(([name, value]) => (
          <View key={name} style={grow}>
            <DataText style={quiet}>{t(name)}</DataText>
            <DataText style={label}>{t(value)}</DataText>
          </View>
        ))}
      </Row>
    </View>
  );
}

/**
 * Local sizes are laid over the shared styles, so their place in a style array matters: cellLabel
 * follows label to bring 16/26 down to 14/22. A day cell grows with the row but stops at 48, its
 * height, so it never gets wider than a square. In a row 272 wide, five gaps of 6 leave 242, about
 * 40 for each of the six days.
 */
const styles = StyleSheet.create({
  cells: { alignItems: 'stretch', gap: 8 },
  cell: {
    minHeight: 104,
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 4,
    paddingHorizontal: 4,
    paddingVertical: 10,
  },
  cellText: { textAlign: 'center' },
  cellLabel: { fontSize: 14, lineHeight: 22 },
  days: { justifyContent: 'space-between', gap: 6 },
  day: {
    minWidth: 0,
    maxWidth: 48,
    height: 48,
    alignItems: 'center',
    borderRadius: 14,
  },
  profile: { gap: 8 },
  figures: { alignItems: 'flex-start', gap: 12 },
  toggle: { minHeight: 58, alignItems: 'stretch', paddingVertical: 10 },
  toggleRow: { gap: 12 },
});
