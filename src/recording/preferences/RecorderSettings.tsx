/*
 * Shows the recorder's options as a sheet of sections and reports each change as a patch holding
 * only the changed member. It keeps no state of its own: every control draws from the given
 * preferences, so a choice becomes visible only once the owner has merged the patch and passed the
 * result back. A running recording and a planned workout lock some of the controls, while the rest
 * stay usable throughout.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { XeltoSwitch } from '#/design/controls/XeltoSwitch';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { xeltoFonts } from '#/design/theme/tokens';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { recorderDigits } from '../display/format';
import { useRecorderTheme } from '../display/recorderTheme';
import { autoLaps } from '../engine/LapBook';
import {
  FEWEST_FIELDS,
  fieldLabel,
  MOST_FIELDS,
  powerSmoothings,
  type RecorderPreferences,
  recorderFields,
} from './preferences';

interface RecorderSettingsProps {
  value: RecorderPreferences;
  /**
   * Gets just the members that changed; the receiver has to merge them into the rest, or the other
   * choices are lost.
   */
  onChange: (patch: Partial<RecorderPreferences>) => void;
  /** What the start has settled can't be changed meanwhile. */
  running: boolean;
  /**
   * Locks automatic laps even before the start, unlike `running`, which locks the countdown too.
   */
  structured: boolean;
}

export function RecorderSettings({ value, onChange, running, structured }: RecorderSettingsProps) {
  const theme = useRecorderTheme();
  const { fields, numberLanguage } = value;
  const note = [styles.hint, { color: theme.textSubtle }];
  // A planned workout goes first: its hint holds both before and during the recording, while the
  // one for a running recording applies only without a plan.
  const autoLapHint = structured
    ? 'recorder.option.autoLapPlanned'
    : running
      ? 'recorder.option.autoLapLater'
      : 'recorder.option.autoLapHint';
  // Zero stands for no automatic laps. Below 1000 the length stays in metres, so 400 gives "400 m"
  // and 1000 gives "1 km", with the digits written in the chosen number language rather than that
  // of the app.
  const autoLapLabel = (meters: number) => {
    if (meters === 0) return t('recorder.option.off');
    const [length, unit] = meters < 1000 ? [meters, 'm'] : [meters / 1000, 'km'];
    return `${recorderDigits(length, numberLanguage)} ${unit}`;
  };
  // The choices are the same for numbers and units; only the sample behind each language differs,
  // so that the athlete sees what the choice will look like. The `as const` keeps the values as
  // literals, which the patch's type needs.
  const languages = (persian: string, english: string) => [
    { value: 'app' as const, label: t('recorder.option.app') },
    // Languages are called by their own names.
    { value: 'fa' as const, label: `فارسی · ${persian}` },
    { value: 'en' as const, label: `English · ${english}` },
  ];
  return (
    <View style={styles.sheet}>
      <Section title="recorder.option.numbers">
        <DSSegmented
          size="sm"
          accessibilityLabel={t('recorder.option.numbers')}
          options={languages('۱۲۳', '123')}
          value={numberLanguage}
          onChange={(next) => onChange({ numberLanguage: next })}
        />
      </Section>
      <Section title="recorder.option.units" hint="recorder.option.unitsHint">
        <DSSegmented
          size="sm"
          accessibilityLabel={t('recorder.option.units')}
          options={languages('وات', 'W')}
          value={value.unitLanguage}
          onChange={(next) => onChange({ unitLanguage: next })}
        />
      </Section>
      <Section title="recorder.option.fields" hint="recorder.option.fieldsHint">
        <Row style={styles.chips}>
          {recorderFields.map((field) => {
            // The limits are kept by disabling chips: with the fewest fields chosen, the chosen
            // ones can't be taken away, and with the most chosen, no other can be added. A chip
            // that is switched on goes to the end of the list, so the order is that of choosing,
            // not that of the chips. Switching one off and on again therefore moves it to the end.
            const on = fields.includes(field);
            return (
              <DSFilterChip
                key={field}
                appearance="selection"
                label={fieldLabel(field)}
                active={on}
                disabled={on ? fields.length <= FEWEST_FIELDS : fields.length >= MOST_FIELDS}
                onPress={() =>
                  onChange({
                    fields: on ? fields.filter((each) => each !== field) : [...fields, field],
                  })
                }
                style={styles.chip}
              />
            );
          })}
        </Row>
      </Section>
      <Section title="recorder.option.power" hint="recorder.option.powerHint">
        <DSSegmented
          size="sm"
          accessibilityLabel={t('recorder.option.power')}
          options={powerSmoothings.map((seconds) => ({
            value: seconds,
            label:
              seconds === 1
                ? t('recorder.option.instant')
                : t('recorder.option.seconds', { seconds }),
          }))}
          value={value.powerSmoothing}
          onChange={(powerSmoothing) => onChange({ powerSmoothing })}
        />
      </Section>
      <Section title="recorder.option.autoLap" hint={autoLapHint}>
        <DSSegmented
          size="sm"
          accessibilityLabel={t('recorder.option.autoLap')}
          options={autoLaps.map((meters) => ({
            value: meters,
            label: autoLapLabel(meters),
            disabled: running || structured,
          }))}
          value={value.autoLapMeters}
          onChange={(autoLapMeters) => onChange({ autoLapMeters })}
        />
      </Section>
      <Section title="recorder.option.feedback">
        <XeltoSwitch
          label={t('recorder.option.countdown')}
          value={value.countdown}
          disabled={running}
          onValueChange={(countdown) => onChange({ countdown })}
        />
        <XeltoSwitch
          label={t('recorder.option.cues')}
          value={value.cues}
          onValueChange={(cues) => onChange({ cues })}
        />
      </Section>
      <PressTarget
        accessibilityLabel={t('recorder.option.autoMetric')}
        onPress={() => onChange({ mainMetric: 'auto' })}
      >
        <DataText style={[styles.action, { color: theme.accentText }]}>
          {t('recorder.option.autoMetric')}
        </DataText>
      </PressTarget>
      <DataText style={note}>{t('recorder.option.estimates')}</DataText>
      <DataText style={note}>{t('recorder.option.profiles')}</DataText>
    </View>
  );
}

interface SectionProps {
  /**
   * Keys, not finished texts: the section translates them while rendering, so callers must not
   * pass the result of `t`.
   */
  title: TextKey;
  hint?: TextKey;
  children: ReactNode;
}

/**
 * Puts a heading and, if given, a hint above the controls, so that all groups of options share
 * their spacing and colours.
 */
function Section({ title, hint, children }: SectionProps) {
  const theme = useRecorderTheme();
  return (
    <View style={styles.section}>
      <Heading kind="large">{t(title)}</Heading>
      {hint && <DataText style={[styles.hint, { color: theme.textSubtle }]}>{t(hint)}</DataText>}
      {children}
    </View>
  );
}

/**
 * A chip's basis of 47% lets two stand in a row with the gap between them, as 94% leaves room for
 * 6 points on any sheet wider than 100; a third wraps. Growing fills what is left, so a last chip
 * without a neighbour takes the full width.
 */
const styles = StyleSheet.create({
  sheet: { gap: 18, paddingVertical: 6 },
  section: { gap: 6 },
  hint: { fontSize: 12, lineHeight: 19 },
  chips: { flexWrap: 'wrap', gap: 6 },
  chip: { flexGrow: 1, flexBasis: '47%' },
  action: { fontFamily: xeltoFonts.bold, fontSize: 14, lineHeight: 22, textAlign: 'center' },
});
