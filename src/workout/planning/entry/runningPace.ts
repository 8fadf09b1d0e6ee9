import type { QuickEntry } from '../formPieces';

type Measure = 'minutes' | 'kilometers';
type Measures = Pick<QuickEntry, Measure>;

/** How a chosen pace holds the duration and the distance of a run together. */
export interface PaceTie {
  /** Seconds a kilometre; until one is chosen both go their own ways. */
  pace?: number;
  /** What the pace has made of the other measure, and what was entered there before. */
  made?: { measure: Measure; entered: number };
}

interface TiedChange {
  tie: PaceTie;
  entry: Partial<Measures>;
}

const byPace = (measure: Measure, pace: number, { minutes, kilometers }: Measures): number =>
  measure === 'minutes' ? (kilometers * pace) / 60 : (minutes * 60) / pace;

/** Lets one measure follow the other by the pace. */
function follow(tie: PaceTie, pace: number, measure: Measure, measures: Measures): TiedChange {
  const entered = tie.made?.measure === measure ? tie.made.entered : measures[measure];
  return {
    tie: { pace, made: { measure, entered } },
    entry: { [measure]: byPace(measure, pace, measures) },
  };
}

/** A new duration or distance. */
export function enterMeasure(
  tie: PaceTie,
  measures: Measures,
  measure: Measure,
  value: number,
): TiedChange {
  const own = { [measure]: value };
  if (tie.pace === undefined) return { tie, entry: own };
  if (value > 0) {
    const other = measure === 'minutes' ? 'kilometers' : 'minutes';
    const followed = follow(tie, tie.pace, other, { ...measures, ...own });
    return { ...followed, entry: { ...own, ...followed.entry } };
  }
  // Without one of them there is no pace, and what it had changed is as it was entered.
  const { made } = tie;
  const entry = made && made.measure !== measure ? { [made.measure]: made.entered, ...own } : own;
  return { tie: {}, entry };
}

/** An entered distance stays, and the duration follows; a duration alone makes the distance. */
export function choosePace(tie: PaceTie, measures: Measures, pace: number): TiedChange {
  const { minutes, kilometers } = measures;
  const isEntered = kilometers > 0 && tie.made?.measure !== 'kilometers';
  if (isEntered) return follow(tie, pace, 'minutes', measures);
  return minutes > 0 ? follow(tie, pace, 'kilometers', measures) : { tie: { pace }, entry: {} };
}

const FIRST_PACE = 300;

/** Seconds a kilometre, as the wheels show them. */
export const shownPace = ({ pace = FIRST_PACE }: PaceTie, { minutes, kilometers }: Measures) =>
  minutes > 0 && kilometers > 0 ? Math.round((minutes * 60) / kilometers) : pace;
