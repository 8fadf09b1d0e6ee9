import { useLayoutEffect, useRef, useState } from 'react';
import { RUN } from '#/workout-model/sports/sportIds';
import type { QuickEntry } from '../formPieces';
import { choosePace, enterMeasure, type PaceTie } from './runningPace';

/**
 * The duration and the distance of a session, which the pace of a run holds together. The callbacks
 * stay the same, so that a drag draws only what it changes.
 */
export function usePacedMeasures(
  sportId: number | null,
  { minutes, kilometers, mode }: QuickEntry,
  onEntry: (part: Partial<QuickEntry>) => void,
  editing: boolean,
) {
  const isRun = sportId === RUN;
  const [tie, setTie] = useState<PaceTie>({});
  const [tiedMode, setTiedMode] = useState(mode);
  if (mode !== tiedMode) {
    setTiedMode(mode);
    // The plan of a stored session and its result have measures of their own.
    if (editing) setTie({});
  }
  const latest = useRef({ isRun, tie, measures: { minutes, kilometers }, onEntry });
  useLayoutEffect(() => {
    latest.current = { isRun, tie, measures: { minutes, kilometers }, onEntry };
  });
  const [callbacks] = useState(() => {
    const apply = (change: ReturnType<typeof enterMeasure>) => {
      const now = latest.current;
      // More may follow before the form has answered.
      latest.current = {
        ...now,
        tie: change.tie,
        measures: { ...now.measures, ...change.entry },
      };
      setTie(change.tie);
      now.onEntry(change.entry);
    };
    const enter = (measure: 'minutes' | 'kilometers') => (value: number) => {
      const now = latest.current;
      if (now.isRun) apply(enterMeasure(now.tie, now.measures, measure, value));
      else now.onEntry({ [measure]: value });
    };
    return {
      enterMinutes: enter('minutes'),
      enterKilometers: enter('kilometers'),
      choosePace: (pace: number) =>
        apply(choosePace(latest.current.tie, latest.current.measures, pace)),
    };
  });
  return {
    ...callbacks,
    isRun,
    tie,
    /** A pace says nothing of a run that is neither long nor far. */
    waiting: isRun && tie.pace !== undefined && !(minutes > 0) && !(kilometers > 0),
  };
}

export type PacedMeasures = ReturnType<typeof usePacedMeasures>;
