/*
 * Holds a form over one chart entry's setting, kept in local state until the sheet is saved. The
 * stored summary record is overlaid with the picks made here, and periodicChoice turns the result
 * into the metric and grouping that the chips and the title placeholder show. Title and appearance
 * are copied from the setting on the first render and edited apart from it. Saving sends the three
 * together through useSettingSave, which also supplies the busy state.
 */
import { useState } from 'react';
import { isRecord } from '#/backend/api/readers';
import type { ChartSetting } from '#/backend/types';
import { type ChartAppearance, chartAppearance } from '#/charts/render/bars/appearance';
import { groupingName, WORKOUT_GROUP_BY_OPTIONS } from '#/charts/render/kit/days';
import { WORKOUT_SUMMARY_TYPE_OPTIONS } from '#/charts/render/load/settings';
import { DSInput } from '#/design/controls/DSInput';
import { t, textFor } from '#/locale/translate';
import { periodicChoice } from '../definitions';
import { ChipSelect, SettingSheet } from './SettingSheet';
import { type SettingSheetProps, useSettingSave } from './useSettingSave';

/**
 * The keys are the values kept in look.color; the names only complete a text key, so '#4A90D9' is
 * labelled by charts.appearance.colors.blue. A new colour therefore needs a text of that name.
 */
const COLORS = {
  '#F4B942': 'gold',
  '#98D93F': 'green',
  '#4A90D9': 'blue',
  '#EA4782': 'pink',
  '#1FBBA6': 'teal',
  '#9B7ADE': 'purple',
} as const;
const HEIGHTS = [220, 280, 380, 480];
/**
 * Each name serves twice: as a boolean property of the appearance and as the last part of its text
 * key.
 */
const SWITCHES = ['grid', 'labels', 'average', 'insight'] as const;

const metricLabel = (metric: string) => textFor(`charts.pmcSettings.summaryMetrics.${metric}`);

/** What a periodic chart sums up, by which periods, and how it looks. */
export function PeriodicChartSettingsModal({ visible, ...sheet }: SettingSheetProps) {
  const { setting } = sheet.entry;
  const saving = useSettingSave(sheet);
  // Holds just what was picked in this sheet, so an untouched choice keeps following the stored
  // setting.
  const [chosen, setChosen] = useState<ChartSetting>({});
  const stored = setting?.workout_summery;
  // Picks come last and win over stored fields. If the stored value is not a record, false is
  // spread, which adds nothing.
  const summary: ChartSetting = { ...(isRecord(stored) && stored), ...chosen };
  const { metric, group } = periodicChoice({ workout_summery: summary });
  const [title, setTitle] = useState(() => String(setting?.chart_title ?? ''));
  const [look, setLook] = useState(() => chartAppearance(setting?.chart_appearance));
  // Builds on the look of the current render, so two changes in one event must go into one call,
  // or the second drops the first.
  const change = (changes: Partial<ChartAppearance>) => setLook({ ...look, ...changes });
  const onSave = () => {
    // A title of blanks is trimmed to an empty one. The fields after the summary spread override
    // it, while its other stored fields are written back unchanged.
    void saving.save({
      chart_title: title.trim(),
      chart_appearance: look,
      workout_summery: {
        ...summary,
        show_workout_summery: true,
        workout_summery_types: metric,
        // A newer app may have stored one that this one doesn't know.
        group_by: summary.group_by || group,
      },
    });
  };
  // With athlete_detail_metric set the metric can't be picked, yet the resolved metric is still
  // saved.
  return (
    <SettingSheet
      visible={visible}
      saving={saving}
      onSave={onSave}
      title={t('native.n5a040249e028')}
      subtitle={t('native.n9f0e9574bd64')}
    >
      {/* The chart of a trend is about what its screen says. */}
      {!setting?.athlete_detail_metric && (
        <ChipSelect<string>
          label={t('native.n52d0b7dc7f70')}
          options={WORKOUT_SUMMARY_TYPE_OPTIONS.map(({ value }) => ({
            value,
            label: metricLabel(value),
          }))}
          value={metric}
          onChange={(next) => setChosen({ ...chosen, workout_summery_types: next })}
        />
      )}
      <ChipSelect
        label={t('native.n0265ab222a8a')}
        options={WORKOUT_GROUP_BY_OPTIONS.map((value) => ({ value, label: groupingName(value) }))}
        value={group}
        onChange={(next) => setChosen({ ...chosen, group_by: next })}
      />
      <DSInput
        label={t('charts.variantSettings.chartTitle')}
        help={t('charts.variantSettings.titleHint')}
        placeholder={`${metricLabel(metric)} · ${groupingName(group)}`}
        maxLength={120}
        value={title}
        editable={!saving.busy}
        onChangeText={setTitle}
      />
      <ChipSelect
        label={t('charts.appearance.kind')}
        options={(['bar', 'line'] as const).map((value) => ({
          value,
          label: t(`charts.appearance.kinds.${value}`),
        }))}
        value={look.kind}
        onChange={(kind) => change({ kind })}
      />
      <ChipSelect
        label={t('charts.appearance.color')}
        options={Object.entries(COLORS).map(([value, name]) => ({
          value,
          label: t(`charts.appearance.colors.${name}`),
        }))}
        value={look.color}
        onChange={(color) => change({ color })}
      />
      <ChipSelect
        label={t('charts.appearance.height')}
        options={HEIGHTS.map((value) => ({ value, label: String(value) }))}
        value={look.height}
        onChange={(height) => change({ height })}
      />
      {SWITCHES.map((name) => (
        <ChipSelect
          key={name}
          label={t(`charts.appearance.${name}`)}
          options={(['show', 'hide'] as const).map((value) => ({
            value,
            label: t(`charts.appearance.${value}`),
          }))}
          value={look[name] ? 'show' : 'hide'}
          onChange={(value) => change({ [name]: value === 'show' })}
        />
      ))}
    </SettingSheet>
  );
}
