/*
 * Draws the step that asks for the sport, as one picture card per entry of `SIGNUP_SPORT_OPTIONS`.
 * The same cards serve both roles, but the role chosen earlier decides the wording and where the
 * button leads. So `state.role` has to be settled before this step is shown.
 */
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { localeValue, t } from '#/locale/translate';
import { COACH, type SignUpSport } from '../signUpAnswers';
import { useSignUpStyles } from '../signUpStyles';
import { SIGNUP_SPORT_OPTIONS } from './options';
import {
  CardPicture,
  Choice,
  Choices,
  OnPicture,
  SelectionMark,
  StepEnd,
  type StepProps,
  StepScroll,
  StepTitle,
} from './parts';

/** The swimmer lies lower in the picture than the others stand. */
const raised: Partial<Record<SignUpSport, number>> = { swimmer: 0.32 };

export function SportStep({ state, signUp }: StepProps) {
  // For a coach this is the last question: the spread at `StepEnd` replaces the button's label and
  // sends the press to `registerCoachAndFinish`. For others `coach` is false, the spread adds
  // nothing, and the button keeps its defaults and calls `signUp.goOn`.
  const coach = state.role === COACH;
  // The key is used twice, as the title of the step and as the name of the radio group, so both
  // say the same.
  const title = coach ? 'native.n3607e1d6c60c' : 'native.nb690af4eb497';
  return (
    <StepScroll>
      <StepTitle title={title} subtitle={coach ? 'native.n4dc2d06c3672' : 'native.nb5d580a848e8'} />
      <Choices label={t(title)}>
        <OnPicture>
          {SIGNUP_SPORT_OPTIONS.map((sport) => (
            <SportCard
              key={sport.key}
              sport={sport}
              chosen={state.sport === sport.key}
              onPress={() => signUp.answer({ sport: sport.key })}
            />
          ))}
        </OnPicture>
      </Choices>
      <StepEnd
        state={state}
        signUp={signUp}
        {...(coach && { label: 'native.n8f3ad8e554c3', onPress: signUp.registerCoachAndFinish })}
      />
    </StepScroll>
  );
}

interface SportCardProps {
  sport: (typeof SIGNUP_SPORT_OPTIONS)[number];
  chosen: boolean;
  onPress: () => void;
}

function SportCard({ sport, chosen, onPress }: SportCardProps) {
  // Called inside the card and thus below `OnPicture`, not in `SportStep`, which stands outside
  // the dark theme.
  const { palette, label, help, grow } = useSignUpStyles();
  // Sports without an entry in `raised` pass undefined, which `CardPicture` turns into 0. For the
  // swimmer, a card 340 wide has a square picture of 340 that moves up by 32%, about 109. The rail
  // comes after the picture and before the row, so it lies over the one and under the other.
  return (
    <Choice accessibilityLabel={t(sport.label)} checked={chosen} onPress={onPress}>
      <CardPicture
        source={sport.picture}
        raised={raised[sport.key]}
        opacities={[0.16, 0.32, 0.98]}
        stops={[0, 0.62, 1]}
      />
      {chosen && (
        <View
          aria-hidden
          style={[
            styles.rail,
            localeValue({ right: 0 }, { left: 0 }),
            { backgroundColor: palette.accentBorder },
          ]}
        />
      )}
      <Row style={styles.card}>
        <View style={[styles.well, { backgroundColor: palette.surface }]}>
          <Icon name={sport.icon} size={24} color={chosen ? palette.accent : palette.text} />
        </View>
        <View style={[grow, styles.words]}>
          <DataText style={[label, chosen && { color: palette.accent }]}>{t(sport.label)}</DataText>
          <Row style={styles.pills}>
            {sport.figures.map((figure) => (
              <View key={figure} style={[styles.pill, { backgroundColor: palette.surface }]}>
                <DataText style={help}>{t(figure)}</DataText>
              </View>
            ))}
          </Row>
        </View>
        <SelectionMark selected={chosen} />
      </Row>
    </Choice>
  );
}

/**
 * `rail` is placed absolutely, so showing it on the chosen card doesn't shift the content. `pills`
 * wrap, and the card grows past 116 when translated figures need a second line.
 */
const styles = StyleSheet.create({
  card: { minHeight: 116, gap: 12, padding: 16 },
  words: { gap: 8 },
  rail: { position: 'absolute', top: 0, bottom: 0, width: 4 },
  well: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
  pills: { flexWrap: 'wrap', gap: 6 },
  pill: { paddingHorizontal: 10, paddingVertical: 2, borderRadius: 12 },
});
