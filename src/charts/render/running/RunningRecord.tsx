/*
 * Lays out a loaded profile: notes, a plot, a table of the same figures, the domain summary and
 * the sheet for a chosen effort. The plot and the table are fed from one list of points and report
 * a press to the same function, which stores the selection and opens the sheet. The view decides
 * which ratings, notes and summary appear.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { Id } from '#/backend/types';
import { Action, SourceLink } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { paceFromKmh } from '#/workout-model/pace';
import { useCardChoice } from '../card/cardChoices';
import { DataPlot } from '../plots/DataPlot';
import {
  durationLabel,
  type RunningProfile,
  type RunningProfilePoint,
  type RunningProfileView,
  runningPlotValue,
} from './profile';
import { RunningDomains } from './RunningDomains';
import { RunningEffortSheet } from './RunningEffortSheet';
import { RunningTable } from './RunningTable';

/** A point, and whether the best of all time is meant. */
export interface RunningSelection {
  point: RunningProfilePoint;
  history: boolean;
}

interface RunningRecordProps {
  record: RunningProfile;
  view: RunningProfileView;
  athleteId?: Id;
}

const text = (key: KeyBelow<'charts.runningProfile'>, values?: object) =>
  t(`charts.runningProfile.${key}`, values as Record<string, unknown>);

/** What has to be known before the figures are read. */
function notesOf({ status, world_benchmark, benchmark }: RunningProfile, view: RunningProfileView) {
  // Several notes can apply at once. They are used as keys where they are shown, so no text should
  // be added twice.
  const notes: string[] = [];
  // A missing status counts as empty; only 'pending' promises that figures are still to come.
  if (status !== 'ready') notes.push(text(status === 'pending' ? 'pendingBody' : 'emptyBody'));
  if (view === 'world') {
    if (world_benchmark?.status === 'missing_sex') notes.push(text('world.missingSexBody'));
    if (world_benchmark?.status === 'quality_limited') notes.push(text('qualityLimited'));
  }
  // The count tells how many runners the comparison needs at least.
  if (view === 'benchmark' && benchmark.status !== 'available') {
    notes.push(text('benchmarkPendingBody', { count: benchmark.minimum_population }));
  }
  return notes;
}

export function RunningRecord({ record, view, athleteId }: RunningRecordProps) {
  const [described, setDescribed] = useCardChoice('described', false);
  // The view is stored with the point, so the sheet goes on showing the value that was pressed
  // even if another view is chosen afterwards.
  const [selection, setSelection] = useState<RunningSelection & { view: RunningProfileView }>();
  // Kept apart from the selection: closing only clears this flag, so the sheet still has its
  // content while it goes.
  const [open, setOpen] = useState(false);
  // Entries that are no records are dropped once, here. Labels, series and table share the result,
  // so a position in the plot is also the position in this list.
  const points = recordsOf(record.profile);
  const world = record.world_benchmark;
  const select = (point: RunningProfilePoint | undefined, history: boolean) => {
    // The plot hands over a position, which may have no point behind it.
    if (!point) return;
    setSelection({ point, history, view });
    setOpen(true);
  };
  // The order matters: a press in the plot reports the index of the series, and index 1 is read as
  // the best of all time. Points without a rating stay in the values as undefined, which keeps
  // them in line with the labels.
  const series = [
    { key: 'current', label: text('observedPerformance'), history: false },
    { key: 'history', label: text('historicalBest'), history: true },
  ].map(({ history, ...each }) => ({
    ...each,
    values: points.map((point) => runningPlotValue(point, view, history)),
  }));
  return (
    <View style={styles.record}>
      {view === 'world' && (
        <Action
          label={text(described ? 'world.hideAbout' : 'world.about')}
          onPress={() => setDescribed(!described)}
        />
      )}
      {view === 'world' && described && <Copy muted>{text('world.description')}</Copy>}
      {notesOf(record, view).map((note) => (
        <Copy key={note}>{note}</Copy>
      ))}
      <Copy muted>{text(`axis.${view}`)}</Copy>
      <DataPlot
        labels={points.map(({ duration_sec }) => durationLabel(duration_sec))}
        series={series}
        formatY={view === 'pace' ? paceFromKmh : undefined}
        onPoint={(at, index) => select(points[at], index === 1)}
      />
      <RunningTable points={points} view={view} onSelect={select} />
      {view === 'world' && world && <RunningDomains summary={world} />}
      {view === 'benchmark' && <RunningDomains summary={record} />}
      <Copy muted>{text('pendingCount', { count: record.processing.pending ?? 0 })}</Copy>
      <Copy muted>{text('observedNotice')}</Copy>
      <SourceLink title={text('world.recordSource')} url={world?.source_url ?? ''} />
      <RunningEffortSheet
        visible={open}
        onClose={() => setOpen(false)}
        selection={selection}
        view={selection?.view ?? view}
        athleteId={athleteId}
      />
    </View>
  );
}

const styles = StyleSheet.create({ record: { gap: 10 } });
