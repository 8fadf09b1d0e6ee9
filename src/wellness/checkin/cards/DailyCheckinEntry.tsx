/*
 * Draws the home's check-in, either as the welcome look or as a dark card whose content follows
 * the state of the day. An open day shows an energy slider, and the chosen value is handed to the
 * form on start. A saved day shows its ratings and what needs attention. While answers are waiting
 * or were refused, neither is drawn, and the texts, the icon and the button carry the message.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSSlider } from '#/design/controls/DSSlider';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Icon, type IconName } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { XeltoThemeProvider } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { dailyCheckinArtwork } from '../artwork';
import { questionKeys } from '../checkinModel';
import { ratingText, shortText } from '../form/answerText';
import type { DailyCheckinRecord, QuestionKey } from '../types';
import { Backdrop, type CheckinEntryProps, EntryHead, LIGHT, StartButton } from './entryParts';
import { entryTexts } from './entryTexts';
import { HomeWelcomeCheckin } from './HomeWelcomeCheckin';

/**
 * The record type demands an icon for each question, so a new question will not compile until it
 * has one here.
 */
const answerIcons: Record<QuestionKey, IconName> = {
  sleep_quality: 'ion/moon-outline',
  energy: 'ion/flash-outline',
  muscle_soreness: 'mci/walk',
  mental_stress: 'ion/leaf-outline',
};

/** Today's check-in on the home: its energy can be answered on the card. */
export function DailyCheckinEntry({
  presentation = 'default',
  ...props
}: CheckinEntryProps & { presentation?: 'default' | 'welcome' }) {
  // The welcome look returns before the dark theme is applied. Entry is a component of its own so
  // that the provider stands above all that it draws.
  if (presentation === 'welcome') return <HomeWelcomeCheckin {...props} />;
  return (
    <XeltoThemeProvider theme="dark">
      <Entry {...props} />
    </XeltoThemeProvider>
  );
}

function Entry(props: CheckinEntryProps) {
  const { record, loading = false, busy = false, onStart } = props;
  useLocale();
  // 0 means that nothing was chosen. The value lives as long as this component, so whoever renders
  // it must give it a new key for a new day.
  const [energy, setEnergy] = useState(0);
  // Answers that wait or were refused may differ from the saved record, which is therefore held
  // back below.
  const isUnsent = Boolean(props.pending || props.refusal);
  // Still true while the day loads, so the slider is already in its place but disabled. On
  // pressing start, an energy of 4 is passed on only if the day is still open; with 0, or on a day
  // no longer open, undefined is passed.
  const isOpen = !record && !isUnsent && !props.unavailable;
  // A missing status counts as nothing to report, in line with the check mark that entryIcon gives
  // for null.
  const needsAttention = record?.status != null && record.status !== 'normal';
  const texts = entryTexts(props, energy);
  return (
    <View testID="home-daily-checkin-entry" style={styles.card}>
      <Backdrop
        source={dailyCheckinArtwork()}
        otaAssetPath="drawable-mdpi/src_assets_images_dailycheckin_multisport.jpg"
        colors={['#10251C66', '#14271DB8', '#14271DEB']}
        stops={[0, 0.55, 1]}
      />
      <EntryHead
        icon={
          <View style={styles.tile}>
            <Icon name={entryIcon(props)} size={24} color={brandAction.background} />
          </View>
        }
        {...props}
      />
      <View>
        <DataText accessibilityRole="header" style={styles.headline}>
          {texts.headline}
        </DataText>
        <DataText style={styles.text}>{texts.line}</DataText>
      </View>
      {isOpen && <Energy energy={energy} disabled={loading || busy} onChange={setEnergy} />}
      {record && !isUnsent && <Answers record={record} />}
      {record && needsAttention && !isUnsent && <Attention record={record} />}
      <Row style={[styles.foot, !texts.note && styles.atEnd]}>
        {texts.note && <DataText style={[styles.small, styles.note]}>{texts.note}</DataText>}
        <StartButton
          label={texts.action}
          disabled={loading || busy}
          onPress={() => onStart(isOpen && energy > 0 ? energy : undefined)}
        />
      </Row>
    </View>
  );
}

/**
 * Refusal comes before waiting, and both before the record, because a saved check-in must not show
 * its check mark while newer answers are unsettled.
 */
function entryIcon({ record, pending, refusal }: CheckinEntryProps): IconName {
  if (refusal) return 'ion/alert-circle-outline';
  if (pending) return 'ion/cloud-upload-outline';
  if (!record) return 'ion/pulse-outline';
  const isFine = record.status === null || record.status === 'normal';
  return isFine ? 'ion/checkmark' : 'ion/alert-circle-outline';
}

interface EnergyProps {
  /** 0 until one is chosen. */
  energy: number;
  disabled: boolean;
  onChange: (energy: number) => void;
}

/**
 * The slider needs a value from 1 to 5 and so stands at 1 while energy is 0. The text tells the
 * two apart: 0 shows the missing sign, a real 1 shows its rating. The hint below changes with the
 * first choice too.
 */
function Energy({ energy, disabled, onChange }: EnergyProps) {
  // Used on the screen and as the slider's spoken value, so that both say the same.
  const chosen = energy ? ratingText('energy', energy) : MISSING;
  return (
    <View style={styles.panel}>
      <DataText style={styles.text}>{t('dailyCheckin.entry.chooseHint')}</DataText>
      <Row rtl={false} style={styles.scale}>
        <DataText style={styles.small}>{ratingText('energy', 1)}</DataText>
        <View style={styles.chosen}>
          <DataText live="changes" style={styles.chosenText}>
            {chosen}
          </DataText>
        </View>
        <DataText style={styles.small}>{ratingText('energy', 5)}</DataText>
      </Row>
      <DSSlider
        minimumValue={1}
        maximumValue={5}
        step={1}
        value={energy || 1}
        valueText={chosen}
        onValueChange={onChange}
        surface="flat"
        smooth
        accentColor={brandAction.background}
        disabled={disabled}
        accessibilityLabel={shortText('energy')}
      />
      <DataText live="changes" style={styles.small}>
        {t(energy ? 'dailyCheckin.entry.energyCarried' : 'dailyCheckin.entry.reviewHint')}
      </DataText>
    </View>
  );
}

/**
 * A rating of 3 reads '3/5'; a missing one shows the sign alone, without the '/5'.
 */
const Answers = ({ record: { answers } }: { record: DailyCheckinRecord }) => (
  <Row style={styles.answers}>
    {questionKeys.map((key) => (
      <View key={key} style={styles.answer}>
        <Icon name={answerIcons[key]} size={18} color={brandAction.background} />
        <DataText style={[styles.small, styles.centred]}>{shortText(key)}</DataText>
        <DataText style={[styles.chosenText, styles.centred]}>
          {answers[key] == null ? MISSING : workoutDigits(`${answers[key]}/5`)}
        </DataText>
      </View>
    ))}
  </Row>
);

/**
 * Lists why a record needs attention, and draws no box at all when the list is empty.
 */
function Attention({ record: { answers, reasons } }: { record: DailyCheckinRecord }) {
  // Symptoms are taken from the athlete's answer, not from the reasons, so they cannot appear
  // twice. An answer of yes with the reasons 'symptoms' and one other gives two lines, symptoms
  // first. The lines are also the keys of the texts below, which have to be distinct.
  const lines = [
    ...(answers.illness_or_unusual_pain ? (['symptoms'] as const) : []),
    ...reasons
      .filter((reason) => reason !== 'symptoms')
      .map((reason) => `reasons.${reason}` as const),
  ];
  if (lines.length === 0) return null;
  return (
    <View style={styles.attention}>
      {lines.map((line) => (
        <DataText key={line} style={styles.small}>
          {t(`dailyCheckin.${line}`)}
        </DataText>
      ))}
    </View>
  );
}

/**
 * Colours are fixed, as the card is dark whatever theme surrounds it. In those of eight digits the
 * last two are the opacity: 33 is 51 of 255, or 20 percent. The foot may wrap, and its note starts
 * from a width of 130; without a note, atEnd moves the button to the end of the row.
 */
const styles = StyleSheet.create({
  card: {
    gap: 14,
    padding: 16,
    borderRadius: 24,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: '#FFFFFF33',
    backgroundColor: '#14271D',
    overflow: 'hidden',
  },
  tile: {
    width: 48,
    height: 48,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF1F',
  },
  headline: { fontSize: 22, lineHeight: 34, color: LIGHT, fontFamily: 'IRANSansX-Bold' },
  text: { fontSize: 13, lineHeight: 21, color: LIGHT },
  small: { fontSize: 12, lineHeight: 19, color: '#DDE5DC' },
  panel: {
    gap: 8,
    padding: 14,
    borderRadius: 18,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: '#FFFFFF33',
    backgroundColor: '#0F1D1666',
  },
  scale: { justifyContent: 'space-between', gap: 8 },
  chosen: { flex: 1 },
  chosenText: {
    fontSize: 14,
    lineHeight: 22,
    textAlign: 'center',
    color: LIGHT,
    fontFamily: 'IRANSansX-Bold',
  },
  answers: {
    alignItems: 'flex-start',
    paddingVertical: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: '#FFFFFF33',
  },
  answer: { flex: 1, minWidth: 0, alignItems: 'center', gap: 2 },
  centred: { textAlign: 'center' },
  attention: { gap: 2, padding: 12, borderRadius: 14, backgroundColor: '#0000004D' },
  foot: { flexWrap: 'wrap', gap: 12, justifyContent: 'space-between' },
  atEnd: { justifyContent: 'flex-end' },
  note: { flexGrow: 1, flexShrink: 1, flexBasis: 130 },
});
