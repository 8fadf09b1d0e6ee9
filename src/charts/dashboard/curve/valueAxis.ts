import { roundStep } from '#/charts/render/kit/ticks';
import { rangeOf } from '#/design/kit/plot';
import { clamp } from '#/platform/clamp';
import type { PeakType } from './peakTypes';

interface ValueAxis {
  floor: number;
  step: number;
  ceiling: number;
  ticks: number[];
}

const ROUND = [1, 2, 2.5, 5, 10];

/** Where an axis begins unless a value lies below, and its step; by a fifth of the peak without one. */
const AXES: Record<PeakType, { floor: number; step?: number }> = {
  pw_peak: { floor: 0 },
  hr_peak: { floor: 100, step: 50 },
  sd_peak: { floor: 0, step: 10 },
  cd_peak: { floor: 50, step: 50 },
  eg_peak: { floor: 0 },
};

/** Whole steps, the last of them at or above the value. */
function stepsTo(most: number, floor: number, step: number): ValueAxis {
  const count = Math.max(1, Math.ceil((most - floor) / step - 1e-9));
  const ticks = Array.from({ length: count + 1 }, (_, at) => floor + at * step);
  return { floor, step, ceiling: floor + count * step, ticks };
}

function paceAxis(fastest: number, slowest: number): ValueAxis {
  const floor = Math.floor(Math.min(300, fastest) / 30) * 30;
  const most = Math.max(slowest, floor + 60);
  return stepsTo(most, floor, Math.max(30, Math.ceil((most - floor) / 150) * 30));
}

export function valueAxis(values: readonly number[], kind: PeakType | 'pace'): ValueAxis {
  const [least, most] = rangeOf(values, values.length > 0 ? undefined : [300, 300]);
  if (kind === 'pace') return paceAxis(least, most);
  const peak = values.length > 0 ? Math.max(1, most) : 1;
  const { floor, step = roundStep(peak / 5, ROUND) } = AXES[kind];
  if (kind === 'pw_peak') return { ...stepsTo(peak, 0, 200), step };
  const lowered = values.length > 0 ? Math.min(floor, Math.floor(least / step) * step) : floor;
  return stepsTo(peak, lowered, step);
}

/** Sprints are far above everything else: from 1000 W on they share the upper quarter of the plot. */
const FOCUS_WATTS = 1000;
const FOCUS_SHARE = 0.75;

/** How high a power stands, as a share of the plot. */
export function powerFocusRatio(watts: number, ceiling: number): number {
  if (ceiling <= FOCUS_WATTS) return clamp(watts / Math.max(1, ceiling), 0, 1);
  const shown = clamp(watts, 0, ceiling);
  if (shown <= FOCUS_WATTS) return (shown / FOCUS_WATTS) * FOCUS_SHARE;
  return FOCUS_SHARE + ((shown - FOCUS_WATTS) / (ceiling - FOCUS_WATTS)) * (1 - FOCUS_SHARE);
}

/** The powers beside a plot so many points high, no two closer than the gap. */
export function powerAxisTicks(ceiling: number, height: number, gap = 24): number[] {
  if (!(ceiling > 0 && Number.isFinite(ceiling))) return [0];
  const tall = Math.max(1, height);
  const candidates = [200, 400, 600, 800, FOCUS_WATTS];
  if (ceiling > FOCUS_WATTS) {
    const room = (gap / (tall * (1 - FOCUS_SHARE))) * (ceiling - FOCUS_WATTS);
    const step = roundStep(Math.max(500, room), ROUND);
    const first = (Math.floor(FOCUS_WATTS / step) + 1) * step;
    for (let watts = first; watts < ceiling; watts += step) candidates.push(watts);
  }
  const heightOf = (watts: number) => powerFocusRatio(watts, ceiling) * tall;
  const ticks = [0];
  for (const watts of candidates) {
    const at = heightOf(watts);
    const free = at - heightOf(ticks.at(-1) ?? 0) >= gap && tall - at >= gap;
    if (watts < ceiling && free) ticks.push(watts);
  }
  return [...ticks, ceiling];
}
