import type { ZoneRange } from '#/backend/types';
import { clamp } from '#/platform/clamp';
import { positiveNumber, serverNumber } from '../numbers';
import { hasOpenPowerCeiling } from './openCeiling';

type Zones = readonly ZoneRange[];

const upToStep = (value: number, step: number): number => Math.ceil(value / step) * step;

const isOpenZone = (zones: Zones, index: number, ftp: unknown): boolean =>
  index === zones.length - 1 && hasOpenPowerCeiling(zones[index]?.maximum, ftp);

/** A power zone in whole percent of the FTP; whole-watt neighbours meet at the same percent. */
export function powerZonePercentRange(
  zones: Zones,
  index: number,
  ftp: unknown,
): { low: number; high: number; open: boolean } | null {
  const threshold = positiveNumber(ftp);
  const zone = zones[index];
  const minimum = serverNumber(zone?.minimum);
  const maximum = serverNumber(zone?.maximum);
  if (threshold === null || minimum === null || maximum === null) return null;

  const before = serverNumber(zones[index - 1]?.maximum);
  const open = isOpenZone(zones, index, ftp);
  const whole = Number.isInteger(minimum);
  const follows = whole && before !== null && minimum === before + 1;
  const lowEnd = follows || (open && whole) ? minimum - 1 : minimum;
  const percent = (watts: number) => Math.round((watts / threshold) * 100);
  return { low: percent(lowEnd), high: percent(maximum), open };
}

/** Where the common scale of the power bars ends, in percent of the FTP. */
export function powerZoneScale(zones: Zones, ftp: unknown): number {
  const threshold = positiveNumber(ftp);
  if (threshold === null) return 150;
  const percent = (watts: unknown) => ((serverNumber(watts) ?? 0) / threshold) * 100;
  const ends = zones.map(({ minimum, maximum }, index) =>
    isOpenZone(zones, index, ftp) ? percent(minimum) + 25 : percent(maximum),
  );
  return upToStep(Math.max(150, ...ends), 25);
}

/** A power zone on that scale, in percent of the track. */
export function powerZoneSegment(
  minimum: unknown,
  maximum: unknown,
  ftp: unknown,
  scale: number,
  open: boolean,
): { start: number; width: number } {
  const threshold = positiveNumber(ftp);
  const place = (watts: unknown) =>
    threshold === null || !(scale > 0)
      ? 0
      : clamp((((serverNumber(watts) ?? 0) / threshold) * 10_000) / scale, 0, 100);
  const start = place(minimum);
  const end = open ? 100 : place(maximum);
  return { start, width: Math.max(0, end - start) };
}

interface TrainingScale {
  maximum: number;
  factor: number;
}

/** The common scale of heart-rate bars in beats, or of pace bars in km/h. */
export function trainingZoneScale(scaleKind: string, zones: Zones): TrainingScale {
  const [factor, step] = scaleKind === 'pace' ? [3.6, 5] : [1, 20];
  const ends = zones.map(({ maximum }) => (serverNumber(maximum) ?? 0) * factor);
  return { maximum: upToStep(Math.max(step, ...ends), step), factor };
}

export function trainingZoneFill(maximum: unknown, factor: number, scaleMaximum: number): number {
  const end = serverNumber(maximum);
  return end === null || !(scaleMaximum > 0)
    ? 0
    : clamp(((end * factor) / scaleMaximum) * 100, 0, 100);
}
