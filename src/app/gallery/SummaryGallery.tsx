/*
 * Lays out the building blocks of the workout summary with fixture workouts and literal values, in
 * both read-only and editable forms. Rows and metrics for the ride and run come from the same
 * builder functions the summary imports offer, while hand-written rows cover editing, empty and
 * emoji cases. Three pieces of state make some controls respond: the planned time, the note and
 * the like. The other callbacks share one function that does nothing, so pressing those controls
 * changes no state here.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { Icon } from '#/design/text/Icon';
import { localeValue } from '#/locale/translate';
import {
  CommentInvite,
  ComparisonTable,
  DateChip,
  HeroCard,
  NotesCard,
  Reactions,
  StatsTable,
  StructureSteps,
  ZoneStrip,
} from '#/workout/detail/summary/kit';
import { buildComparisonRows } from '#/workout/detail/summary/metrics/comparisonRows';
import { buildHeroMetrics } from '#/workout/detail/summary/metrics/heroMetrics';
import { buildStatsRows } from '#/workout/detail/summary/metrics/statsRows';
import { intervals, ride, run } from '#/workout/detail/summary/workouts.fixture';
import { Sample } from './Sample';

/**
 * Seven durations in zone order, wrapped as objects because the strip takes time_in_seconds. The
 * set is deliberately uneven: one zone has 0 seconds, and the last has 12 of 4167 in total, about
 * 0.3 percent, so it covers both an empty and a very thin segment.
 */
const zones = [612, 1480, 905, 760, 398, 0, 12].map((time_in_seconds) => ({ time_in_seconds }));
/**
 * Passing a handler, even one that does nothing, differs from leaving it out: the samples do both,
 * for example the third reaction has no onPress and the first comparison table has no change
 * handlers.
 */
const nothing = () => undefined;

/**
 * Related variants stand side by side within a sample, such as a hero card with and without its
 * identity, or a comment invitation with and without a count. Text given through localeValue has a
 * Persian and an English form; plain literals such as the row labels stay the same in either
 * language.
 */
export function SummaryGallery() {
  // Held as text, not as seconds. The Time row of the second comparison table shows it and stores
  // whatever its change handler receives, without parsing or checking it.
  const [planned, setPlanned] = useState('01:10:00');
  // Controls the first notes card only; the second gets neither a value nor a change handler.
  const [note, setNote] = useState('');
  // Shared by the first two reactions, so both show the same active state although only the first
  // one can change it. The third has no active value.
  const [liked, setLiked] = useState(true);
  return (
    <>
      <Sample title="HeroCard">
        <HeroCard
          duration="01:11:15"
          metrics={buildHeroMetrics(ride, 92)}
          badgeText={localeValue('مسابقه', 'Race')}
          sportIcon={<Icon name="mci/bike" size={20} color="#EA4782" />}
        />
        <HeroCard
          showIdentity={false}
          duration="01:30:12"
          metrics={buildHeroMetrics(run, 104)}
          subjectiveMetrics={[
            { key: 'feeling', value: '🙂', label: localeValue('قوی', 'Strong'), isEmoji: true },
            { key: 'rpe', value: '7', label: localeValue('سختی (RPE)', 'Effort (RPE)') },
          ]}
          onSubjectivePress={nothing}
        />
      </Sample>
      <Sample title="ComparisonTable, read and edited">
        <ComparisonTable rows={buildComparisonRows(ride)} />
        <ComparisonTable
          showDelta={false}
          rows={[
            { label: 'TSS', planned: 80, done: '', doneTone: 'red', onChangeDone: nothing },
            { label: 'Time', planned, onChangePlanned: setPlanned, done: '01:05:00' },
          ]}
        />
      </Sample>
      <Sample title="StatsTable">
        <StatsTable rows={buildStatsRows(ride.details?.min_max_avg)} />
        <StatsTable
          titleInTableHead
          rows={[
            { caption: 'Power', label: 'W', avg: 210, onChangeAvg: nothing, onChangeMax: nothing },
          ]}
        />
      </Sample>
      <Sample title="ZoneStrip">
        <ZoneStrip
          zones={zones}
          icon={<Icon name="ion/heart-outline" size={18} color="#EA4782" />}
        />
      </Sample>
      <Sample title="StructureSteps">
        <StructureSteps
          {...intervals}
          intensityThresholds={{ ftp: 250 }}
          description={run.description}
        />
      </Sample>
      <Sample title="NotesCard, CommentInvite">
        <NotesCard label="Note" value={note} onChange={setNote} />
        <NotesCard inset={false} label="Note" iconName="feather/clock" />
        <CommentInvite onPress={nothing} />
        <CommentInvite commentCount={3} onPress={nothing} />
      </Sample>
      <Sample title="Reactions, DateChip">
        <Reactions
          items={[
            {
              key: 'a',
              label: 'Like',
              emoji: '👍',
              active: liked,
              // Uses the value of liked from the render that created this handler: a press while
              // it is true stores false, and the next render supplies a handler that stores true.
              onPress: () => setLiked(!liked),
            },
            { key: 'b', label: 'Love', iconName: 'ion/heart', active: liked, onPress: nothing },
            { key: 'c', label: 'Later', iconName: 'mci/clock-outline' },
          ]}
        />
        <View>
          <DateChip
            dateText={localeValue('1 فروردین 1404', '21 March 2025')}
            tagText={localeValue('امروز', 'Today')}
          />
        </View>
        <DateChip compact dateText="1404/01/01" />
      </Sample>
    </>
  );
}
