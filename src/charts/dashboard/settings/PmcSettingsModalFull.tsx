/*
 * Edits a merged copy of the chart's setting, with the four load constants held apart as typed
 * text. Each render parses those texts; if one gives no usable number, the form counts as invalid.
 * Saving puts the parsed numbers into the pmc group and stores four setting groups. After that it
 * either hands over to the recalculation sheet or, if a constant differs from the stored one,
 * starts a calculation of the whole history itself.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { chartGrouping, groupingName, WORKOUT_GROUP_BY_OPTIONS } from '#/charts/render/kit/days';
import {
  BEST_PEAK_COUNT_OPTIONS,
  mergePmcSettings,
  PEAK_DURATION_OPTIONS,
  PEAK_TYPE_OPTIONS,
  type PmcChartSettings,
  WORKOUT_SUMMARY_TYPE_OPTIONS,
} from '#/charts/render/load/settings';
import { DSButton } from '#/design/controls/DSButton';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { DSSlider } from '#/design/controls/DSSlider';
import { NumberField } from '#/design/controls/NumberField';
import { ScrollingStrip } from '#/design/controls/ScrollingStrip';
import { XeltoSwitch } from '#/design/controls/XeltoSwitch';
import { useAppLayout } from '#/design/layout';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { typedNumber } from '#/locale/typedNumber';
import { useLocale } from '#/locale/useLocale';
import { inertProps } from '#/platform/inert';
import type { DisplayRange } from '../range/ranges';
import { ChipSelect, SettingHeading, SettingSheet } from './SettingSheet';
import { type Recalculation, tellRecalculationFailed } from './useRecalculation';
import { type SettingSheetProps, useSettingSave } from './useSettingSave';

type Pmc = PmcChartSettings['pmc'];
type Peaks = PmcChartSettings['best_peaks_1'];

/**
 * Pairs a property of pmc with its text key, in display order. A missing value counts as on,
 * except for show_IF, which is on only when its value is truthy.
 */
const LAYERS = [
  ['show_CTL', 'native.n91104c52a7f6'],
  ['show_ATL', 'native.n0588c689fe9a'],
  ['show_form_TSB', 'native.na0f441d4d350'],
  ['show_form_TSB_fill', 'native.nbf7b963e76cc'],
  ['show_TSS', 'native.nd4db09ed2929'],
  ['show_IF', 'native.n0adb99ccb3e5'],
] as const;

/**
 * isPeriod decides two things that must agree: whether the field accepts a sign, and whether the
 * number must be at least 1.
 */
const CONSTANTS = [
  { name: 'fitness_CTL_constant', label: 'native.n4b3b4dc395b8', isPeriod: true },
  { name: 'fitness_CTL_start', label: 'native.n6d9e8c21aeee', isPeriod: false },
  { name: 'fatigue_ATL_constant', label: 'native.nb8a0372f9894', isPeriod: true },
  { name: 'fatigue_ATL_start', label: 'native.n307824fa8ad9', isPeriod: false },
] as const;

type ConstantName = (typeof CONSTANTS)[number]['name'];

/** As typed: a number is made of it when it is saved. */
type ConstantTexts = Record<ConstantName, string>;

/**
 * Defaults stand in for null and undefined only, so a stored 0 is shown as 0. The result seeds the
 * fields once; typing doesn't touch the form's pmc.
 */
const textsOf = (pmc: Pmc): ConstantTexts => ({
  fitness_CTL_constant: String(pmc.fitness_CTL_constant ?? 42),
  fitness_CTL_start: String(pmc.fitness_CTL_start ?? 0),
  fatigue_ATL_constant: String(pmc.fatigue_ATL_constant ?? 7),
  fatigue_ATL_start: String(pmc.fatigue_ATL_start ?? 0),
});

/** A start left empty is 0; a period has a day at least. Nothing where that isn't so. */
function typedConstant(text: string, isPeriod: boolean): number | undefined {
  // Starts may be negative, periods may not. Where typedNumber gives nothing, 0 stands in, which
  // suits a start but fails the check below for a period.
  const number = typedNumber(text, !isPeriod) ?? 0;
  // As a period, 0.5 gives undefined and 1 passes; as a start, -5 passes. Text that parses to NaN
  // is refused for both.
  return Number.isNaN(number) || (isPeriod && number < 1) ? undefined : number;
}

/**
 * The labels are translated on each call. The lists below are functions for that reason: as module
 * constants they would keep the language of the moment the module was loaded.
 */
const labelled = <Value extends string>(
  options: readonly { value: Value }[],
  keyOf: (value: Value) => TextKey,
) => options.map(({ value }) => ({ value, label: t(keyOf(value)) }));

const summaryMetrics = () =>
  labelled(WORKOUT_SUMMARY_TYPE_OPTIONS, (metric) => `charts.pmcSettings.summaryMetrics.${metric}`);

const peakTypes = () =>
  labelled(PEAK_TYPE_OPTIONS, (type) => `charts.pmcSettings.peakTypes.${type}`);

const peakDurations = () =>
  labelled(PEAK_DURATION_OPTIONS, (duration) => `charts.pmcSettings.durations.${duration}`);

interface PmcSettingsModalFullProps extends SettingSheetProps {
  /** The days that the chart shows. */
  dateRange: DisplayRange;
  /**
   * Shared with the parent: busy locks the constants here, and a calculation started by saving
   * runs through the same object.
   */
  recalculation: Recalculation;
  /** Opens the sheet of a new calculation once the setting is stored. */
  onRecalculate: (setting: PmcChartSettings) => void;
}

/** What a training load chart draws, and from which constants its load is calculated. */
export function PmcSettingsModalFull({
  visible,
  dateRange,
  recalculation,
  onRecalculate,
  ...sheet
}: PmcSettingsModalFullProps) {
  const { entry } = sheet;
  const saving = useSettingSave(sheet);
  // Copied once, when the component mounts. Later changes of the entry don't overwrite edits; save
  // compares with the entry again.
  const [form, setForm] = useState(() => mergePmcSettings(entry.setting));
  const [texts, setTexts] = useState(() => textsOf(form.pmc));
  const { pmc, workout_summery: summary } = form;
  // Spreads the form of this render, so two setters called in one event would keep only the later
  // change.
  const setPmc = (changes: Partial<Pmc>) => setForm({ ...form, pmc: { ...pmc, ...changes } });
  const setSummary = (changes: Partial<typeof summary>) =>
    setForm({ ...form, workout_summery: { ...summary, ...changes } });

  // Pairs of name and parsed number, worked out on each render. They feed both the validity check
  // and, through Object.fromEntries, the group that is saved.
  const constants = CONSTANTS.map(
    ({ name, isPeriod }) => [name, typedConstant(texts[name], isPeriod)] as const,
  );
  const valid = constants.every(([, value]) => value !== undefined);

  // Does not test valid itself: the recalculate button is disabled by it, and the sheet is handed
  // it for its own save. It must not run with an undefined constant, which would replace the
  // number in pmc.
  const save = (thenRecalculate = false) => {
    // The parsed constants come last, since pmc still carries the old numbers while the user
    // types.
    const whole = { ...form, pmc: { ...pmc, ...Object.fromEntries(constants) } };
    const before = mergePmcSettings(entry.setting).pmc;
    // Compares numbers with numbers, not texts: with 42 stored, retyping 42 is no change, while 45
    // is. Switching a layer or a peak alone starts no calculation.
    const changed = constants.some(([name, value]) => before[name] !== value);
    const { workout_summery, best_peaks_1, best_peaks_2 } = whole;
    // Just these four groups are sent to be saved, while the recalculation receives the whole
    // merged form.
    const groups = { pmc: whole.pmc, workout_summery, best_peaks_1, best_peaks_2 };
    void saving.save(groups, () => {
      // Checked first, so that asking for the sheet doesn't also start a calculation here, even if
      // a constant changed.
      if (thenRecalculate) onRecalculate(whole);
      else if (changed) {
        // The chart's days are sent along, but fullHistory marks the calculation as one over the
        // whole history.
        const days = { startDate: dateRange.start, endDate: dateRange.end, fullHistory: true };
        // Nothing waits for this. A problem is told outside the sheet; a missing outcome or one
        // without a problem passes silently.
        void recalculation
          .recalculate(entry.chart_id, whole, days)
          .then((outcome) => outcome?.problem && tellRecalculationFailed(outcome.problem));
      }
    });
  };
  // Parts held back by a switch that is off stay in the form and are saved with it, so switching
  // back on restores the earlier choice.
  return (
    <SettingSheet
      visible={visible}
      saving={saving}
      valid={valid}
      title={t('native.n64488ba1dce3')}
      subtitle={t('native.n4cedc54689d3')}
      onSave={() => save()}
    >
      <SettingHeading>{t('native.n8150b8647432')}</SettingHeading>
      {LAYERS.map(([name, label]) => (
        <Held key={name} held={name === 'show_form_TSB_fill' && pmc.show_form_TSB === false}>
          <XeltoSwitch
            label={t(label)}
            value={name === 'show_IF' ? Boolean(pmc[name]) : pmc[name] !== false}
            onValueChange={(on) => setPmc({ [name]: on })}
          />
        </Held>
      ))}

      <SettingHeading>{t('native.ncebbc87403bf')}</SettingHeading>
      <XeltoSwitch
        label={t('native.nc512425f73e8')}
        value={summary.show_workout_summery !== false}
        onValueChange={(on) => setSummary({ show_workout_summery: on })}
      />
      <Held held={summary.show_workout_summery === false}>
        <ChipSelect
          label={t('native.n1cf0f3dd48a2')}
          options={summaryMetrics()}
          value={summary.workout_summery_types ?? 'tss_actual'}
          onChange={(metric) => setSummary({ workout_summery_types: metric })}
        />
        <ChipSelect
          label={t('native.n0747d2a438c7')}
          options={WORKOUT_GROUP_BY_OPTIONS.map((value) => ({ value, label: groupingName(value) }))}
          value={chartGrouping(summary.group_by)}
          onChange={(group) => setSummary({ group_by: group })}
        />
        <XeltoSwitch
          label={t('native.n80a4e0785254')}
          value={Boolean(summary.show_planed_vs_actual_values)}
          onValueChange={(on) => setSummary({ show_planed_vs_actual_values: on })}
        />
      </Held>

      <SettingHeading>{t('native.n09915d15f003')}</SettingHeading>
      {/* The calculation under way would not know of other constants. */}
      <Held held={recalculation.busy}>
        {CONSTANTS.map(({ name, label, isPeriod }) => (
          <NumberField
            key={name}
            signed={!isPeriod}
            label={t(label)}
            value={texts[name]}
            editable={!saving.busy}
            onChangeText={(text) => setTexts({ ...texts, [name]: text })}
            {...(typedConstant(texts[name], isPeriod) === undefined && {
              state: 'error',
              help: t('charts.pmcSettings.periodTooShort'),
            })}
          />
        ))}
      </Held>

      <SettingHeading>{t('charts.pmcSettings.sections.recalculate')}</SettingHeading>
      <Note>{t('charts.pmcRecalculate.subtitle')}</Note>
      <DSButton
        variant="neutral"
        label={t('charts.pmcRecalculate.buttonTitle')}
        disabled={!valid || saving.busy}
        onPress={() => save(true)}
        style={styles.wide}
      />

      <SettingHeading>{t('native.n84c9cecc56c6')}</SettingHeading>
      {(['best_peaks_1', 'best_peaks_2'] as const).map((name, at) => (
        <PeakBlock
          key={name}
          title={t(at === 0 ? 'native.n6e87368ec483' : 'native.ned54d931a65f')}
          peaks={form[name]}
          onChange={(changes) => setForm({ ...form, [name]: { ...form[name], ...changes } })}
        />
      ))}
    </SettingSheet>
  );
}

interface PeakBlockProps {
  title: string;
  peaks: Peaks;
  /**
   * Receives only the changed fields; the parent merges them into the block's own group, leaving
   * the other block alone.
   */
  onChange: (changes: Partial<Peaks>) => void;
}

/** Which best efforts are laid over the chart. */
function PeakBlock({ title, peaks, onChange }: PeakBlockProps) {
  const { isRtl } = useLocale();
  const { row } = useAppLayout();
  const chosen = peaks.durations ?? [];
  // The slider runs from 1 to the length of BEST_PEAK_COUNT_OPTIONS, so it relies on that list
  // counting up from 1 without gaps.
  const count = peaks.number_of_best_peaks ?? 1;
  return (
    <View style={styles.block}>
      <XeltoSwitch
        label={title}
        value={Boolean(peaks.show_best_peaks)}
        onValueChange={(on) => onChange({ show_best_peaks: on })}
      />
      <Held held={!peaks.show_best_peaks}>
        <Note>{[t('native.n905b54b1fefa'), count].join(': ')}</Note>
        <DSSlider
          compact
          showSteppers
          accessibilityLabel={t('native.n905b54b1fefa')}
          minimumValue={1}
          maximumValue={BEST_PEAK_COUNT_OPTIONS.length}
          step={1}
          value={count}
          valueText={String(count)}
          onValueChange={(next) => onChange({ number_of_best_peaks: next })}
        />
        <ChipSelect
          label={title}
          options={peakTypes()}
          value={peaks.peak_types ?? 'power'}
          onChange={(type) => onChange({ peak_types: type })}
        />
        <ScrollingStrip fromEnd={isRtl} contentStyle={[styles.chips, row]}>
          {peakDurations().map(({ value, label }) => {
            const active = chosen.includes(value);
            // Pressing an active duration saves the others; pressing an inactive one appends it.
            // From [a, b], pressing a gives [b] and pressing c gives [a, b, c]. The stored array
            // is not altered, as filter makes a new one.
            const others = chosen.filter((each) => each !== value);
            return (
              <DSFilterChip
                key={value}
                label={label}
                active={active}
                accessibilityRole="checkbox"
                onPress={() => onChange({ durations: active ? others : [...others, value] })}
              />
            );
          })}
        </ScrollingStrip>
      </Held>
    </View>
  );
}

/** What can't be changed as long as something else is off; it keeps its value. */
const Held = ({ held, children }: { held: boolean; children: ReactNode }) => (
  <View {...inertProps(held)} style={[styles.group, held && styles.held]}>
    {children}
  </View>
);

/**
 * Takes plain text only, hence the callers join label and number into one string first.
 */
function Note({ children }: { children: string }) {
  const { textMuted: color } = useXeltoTheme();
  const { textAlign } = useAppLayout();
  return <ChartText style={[styles.note, { color, textAlign }]}>{children}</ChartText>;
}

/**
 * The opacity of held is only the look; what makes the group unresponsive are the inertProps set
 * by Held.
 */
const styles = StyleSheet.create({
  group: { gap: 12 },
  held: { opacity: 0.45 },
  block: { gap: 10 },
  chips: { gap: 8 },
  note: { fontSize: 12, lineHeight: 20 },
  wide: { alignSelf: 'stretch' },
});
