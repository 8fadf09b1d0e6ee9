/*
 * Keeps the session that a screen edits, together with a counter of requests to compare. Every
 * operation hands the state an update function, so several calls in a row build on each other even
 * before a render. Edits leave the counter alone; triggerCompare and loadSession raise it, which
 * useComparisonStreams takes as the sign to ask the server about segments.
 */
import { useState } from 'react';
import {
  type ComparisonPrefill,
  type ComparisonSession,
  defaultSession,
  sessionFromPrefill,
} from './session';

interface Held {
  session: ComparisonSession;
  /** Counts how often the comparison was asked for. */
  compareTick: number;
}

type Change = (next: (before: Held) => Held) => void;

function operations(change: Change) {
  // Merges only the fields that next gives back; the rest of the session and the counter are
  // carried over.
  const edit = (next: (session: ComparisonSession) => Partial<ComparisonSession>) =>
    change(({ session, ...held }) => ({ ...held, session: { ...session, ...next(session) } }));
  const set =
    <Key extends keyof ComparisonSession>(key: Key) =>
    (value: ComparisonSession[Key]): void =>
      edit(() => ({ [key]: value }));
  return {
    // Slot B takes over A here, and its former workout is not brought back when the mode returns
    // to 'two-workouts'.
    setMode: (mode: ComparisonSession['mode']): void =>
      edit(({ workoutA }) =>
        mode === 'one-workout-segments'
          ? { mode, viewMode: 'segments', workoutB: workoutA }
          : { mode },
      ),
    setViewMode: set('viewMode'),
    setMetric: set('metric'),
    setAlignment: set('alignment'),
    setWorkoutA: (workoutA: ComparisonSession['workoutA']): void =>
      edit(({ mode }) =>
        mode === 'one-workout-segments' ? { workoutA, workoutB: workoutA } : { workoutA },
      ),
    setWorkoutB: set('workoutB'),
    /** Segments of the pair before say nothing about the new one: it is compared as a whole. */
    replaceWorkout: (slot: 'A' | 'B', workout: ComparisonSession['workoutA']): void =>
      edit(() => ({
        mode: 'two-workouts',
        viewMode: 'full',
        segmentA: null,
        segmentB: null,
        [`workout${slot}`]: workout,
      })),
    setSegmentA: set('segmentA'),
    setSegmentB: set('segmentB'),
    swapWorkouts: (): void =>
      edit(({ workoutA, workoutB, segmentA, segmentB }) => ({
        workoutA: workoutB,
        workoutB: workoutA,
        segmentA: segmentB,
        segmentB: segmentA,
      })),
    // A counter of 0 means not asked yet, so segments are again reckoned on the phone alone.
    reset: (): void => change(() => ({ session: defaultSession(), compareTick: 0 })),
    /** A saved one, as it is. */
    loadSession: (session: ComparisonSession): void =>
      change(({ compareTick }) => ({ session, compareTick: compareTick + 1 })),
    triggerCompare: (): void =>
      change(({ session, compareTick }) => ({ session, compareTick: compareTick + 1 })),
  };
}

/** The comparison that a screen builds; its operations stay the same functions. */
export function useComparisonSession(prefill: ComparisonPrefill | null) {
  const [held, change] = useState<Held>(() => ({
    session: sessionFromPrefill(prefill),
    compareTick: 0,
  }));
  // Made once by the initializer, which suffices because React keeps change the same; made on each
  // render, the operations would be new functions each time.
  const [changes] = useState(() => operations(change));
  return { ...held, ...changes };
}
