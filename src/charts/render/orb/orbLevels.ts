import { isFiniteNumber } from '#/design/kit/plot';
import { clamp } from '#/platform/clamp';
import { amountOf } from '#/workout-model/numbers';

/** The load that fills the orb, and the form at which it is empty or, above 0, full. */
export const FULL_FITNESS = 130;
const FULL_FORM = 30;

/** How full the orb of a fitness load is, from 0 to 1. */
export function formOrbFitnessFill(value: unknown): number | null {
  const load = amountOf(value);
  return load === null ? null : Math.min(1, load / FULL_FITNESS);
}

/** How full the orb of a form is, from 0 to 1: half of it for a balanced one. */
export const formOrbFill = (form: number | null | undefined): number | null =>
  isFiniteNumber(form) ? clamp((form + FULL_FORM) / (2 * FULL_FORM), 0, 1) : null;

const GREY = [225, 229, 231];
const RED = [239, 68, 68];

/** Lime when rested, else the redder the more tired; grey when nothing is known. */
export function formOrbColor(form: number | null | undefined): string {
  if (isFiniteNumber(form) && form >= 0) return 'rgb(164, 238, 13)';
  const tired = isFiniteNumber(form) ? Math.min(1, -form / FULL_FORM) : 0;
  const channels = GREY.map((grey, at) => Math.round(grey + ((RED[at] ?? 0) - grey) * tired));
  return `rgb(${channels.join(', ')})`;
}
