import type { CalendarDayExtra } from '#/backend/types';
import { FULL_FITNESS, formOrbFill } from '#/charts/render/orb/orbLevels';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';

export interface ReadinessStatus {
  label: string;
  tone: 'rest' | 'coast' | 'build' | 'prime';
}

/** The phase of training that a fitness load stands for. */
export function getReadinessStatus(load: number): ReadinessStatus {
  if (load < 25) return { tone: 'rest', label: t('native.n915bbadac74b') };
  if (load < 50) return { tone: 'coast', label: t('native.n6a2236f62745') };
  if (load < 75) return { tone: 'build', label: t('native.n23b7235db3dc') };
  return { tone: 'prime', label: t('native.n0a32c25bd9fc') };
}

type Today = NonNullable<CalendarDayExtra['today']>;

/** The two figures of the calendar's header in whole percent, and the phase. */
export function readinessFigures({ readiness, ctl, recovery, tsb }: Today) {
  const load = serverNumber(readiness) ?? serverNumber(ctl);
  const fill = formOrbFill(serverNumber(recovery) ?? serverNumber(tsb));
  return {
    fitness: load === null ? null : Math.round((load / FULL_FITNESS) * 100),
    capacity: fill === null ? null : Math.round(fill * 100),
    phase: getReadinessStatus(load ?? 0).tone,
  };
}
