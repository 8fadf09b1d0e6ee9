/*
 * Shows the workout summary tab for one of several fixture workouts, chosen with a segmented
 * control, below a power quality card that does not depend on the choice. Comments on the ride are
 * kept in state, so adding and deleting them has a visible effect; the other save callbacks
 * resolve without doing anything.
 */
import { useState } from 'react';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { WorkoutPowerQualityCard } from '#/workout/detail/summary/power/WorkoutPowerQualityCard';
import { WorkoutSummaryTab } from '#/workout/detail/summary/WorkoutSummaryTab';
import { plannedRide, ride, run, swim } from '#/workout/detail/summary/workouts.fixture';
import { Sample } from './Sample';

/**
 * Reuses the ride's comments without the first one; if the ride has none, the field is undefined.
 */
const rest = {
  id: 5,
  workout_type: { id: 7, english_name: 'Day Off' },
  comments: ride.comments?.slice(1),
};
/**
 * The key order here is the order of the segments, and the keys are their labels.
 */
const workouts = { ride, run, swim, planned: plannedRide, rest };
const names = Object.keys(workouts) as (keyof typeof workouts)[];

const doubted = { quarantined: true, reason: 'power_duration_review', version: 1 };
/**
 * Async, so a caller that awaits it gets a promise that resolves at once.
 */
const nothing = async () => undefined;

/** What the workout screen shows of a workout. */
export function WorkoutGallery() {
  const [shown, setShown] = useState<keyof typeof workouts>('ride');
  // Held here rather than in the tab, so the thread survives switching between workouts.
  const [thread, setThread] = useState(ride.comments ?? []);
  // The same object as the fixture, which lets the comparison with ride below decide by identity
  // whether to merge in the thread.
  const workout = workouts[shown];
  const add = async (description: string) =>
    setThread([...thread, { id: thread.length + 1, description, created_at: '2025-03-25' }]);
  return (
    <>
      <DSSegmented
        direction="ltr"
        options={names.map((name) => ({ value: name, label: name }))}
        value={shown}
        onChange={setShown}
      />
      <Sample title="WorkoutPowerQualityCard">
        <WorkoutPowerQualityCard
          workoutId={1}
          initialStatus={doubted}
          requestReview={async () => ({ ...doubted, review_requested: true })}
        />
      </Sample>
      <Sample title="WorkoutSummaryTab">
        <WorkoutSummaryTab
          data={workout === ride ? { ...ride, comments: thread } : workout}
          intensityThresholds={{ ftp: 250, ltHr: 165 }}
          onCommentSubmit={add}
          onDeleteComment={(id) => setThread(thread.filter((comment) => comment.id !== id))}
          onFeelingSave={nothing}
          onEditStructure={nothing}
          onAttachmentsChanged={nothing}
        />
      </Sample>
    </>
  );
}
