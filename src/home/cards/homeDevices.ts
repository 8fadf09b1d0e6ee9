/*
 * Decides which devices and accounts feed an athlete's home and puts their readings into words.
 * `homeDeviceState` takes the server's list, or the flags of linked accounts where there is none,
 * drops what isn't linked, passes each reading through `observation`, and picks the recovery
 * source heard of last. `withRing` is meant to run on that result and may put the athlete's ring
 * in its place. `recoveryReadings` and `homeDeviceName` then give the texts for an entry.
 */
import { recordsOf } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type {
  AthleteHomeSnapshot,
  ConnectedApps,
  HealthReading,
  Id,
  LinkedDevice,
} from '#/backend/types';
import { serverTime } from '#/locale/serverTime';
import { t } from '#/locale/translate';
import { hoursAndMinutes } from '#/wellness/checkin/checkinModel';
import { isMarked, roundTo } from '#/workout-model/numbers';

/**
 * A map finds just what was put in, so a provider called 'constructor' yields no inherited
 * property and keeps its own name.
 */
const NAMES = new Map([
  ['garmin', 'Garmin'],
  ['wahoo', 'Wahoo'],
  ['whoop', 'WHOOP'],
  ['fitbit', 'Fitbit'],
  ['oura', 'Oura'],
  ['coros', 'COROS'],
  ['polar', 'Polar'],
  ['suunto', 'Suunto'],
  ['igpsport', 'iGPSPORT'],
  ['apple', 'Apple Watch'],
  ['samsung', 'Samsung'],
  ['ring', 'Smart ring'],
]);

/** Services of watches that bring workouts. */
export const WATCHES: readonly string[] = ['garmin', 'coros', 'polar', 'suunto'];
const CYCLING = ['garmin', 'wahoo', 'coros', 'polar', 'suunto'];
/**
 * The order matters when these stand in for a missing list: such entries have no readings, so they
 * tie in the sort and the first linked one is taken, WHOOP before Fitbit.
 */
const RECOVERY = ['whoop', 'fitbit', 'oura', 'apple', 'samsung'];

export interface DeviceObservation {
  /** Hours of sleep, or milliseconds. */
  value: number;
  /**
   * Set for heart rate variability alone; `observation` leaves it out for sleep.
   */
  measurement_type?: string;
  recorded_at: string;
}

/**
 * Without `sleep` and `hrv` this is still a linked device, just one that has told nothing usable.
 */
export interface HomeDeviceEntry {
  provider: string;
  device_name?: string | null;
  sleep?: DeviceObservation;
  hrv?: DeviceObservation;
}

export interface HomeDeviceState {
  /** What brings the athlete's workouts. */
  cycling: HomeDeviceEntry[];
  /** What tells of sleep and recovery. */
  recovery?: HomeDeviceEntry;
}

/**
 * A blank device name counts as none; an unknown provider is shown by its key.
 */
export const homeDeviceName = ({ device_name, provider }: HomeDeviceEntry): string =>
  device_name?.trim() || (NAMES.get(provider) ?? provider);

/** Hours as 7:30. */
export const deviceSleepValue = (hours: number): string => hoursAndMinutes(hours * 60);

/** Readings of different measures don't compare. */
const hrvLabel = (hrv: DeviceObservation | undefined): string =>
  hrv?.measurement_type ? `HRV (${hrv.measurement_type})` : 'HRV';

/** What a device tells of recovery, in words; without a value where it tells nothing. */
export const recoveryReadings = ({ sleep, hrv }: HomeDeviceEntry) => [
  {
    label: t('readinessWearables.sleepDuration'),
    value: sleep && `${deviceSleepValue(sleep.value)} h`,
    reading: sleep,
  },
  { label: hrvLabel(hrv), value: hrv && `${roundTo(hrv.value, 1)} ms`, reading: hrv },
];

const LONGEST_AGE_MS = 14 * 86_400_000;

/** A reading that is sound and recent. */
function observation(
  reading: HealthReading | null | undefined,
  unit: 'h' | 'ms',
  now: number,
): DeviceObservation | undefined {
  // The empty object lets a missing reading run into the checks below, which refuse it.
  const { value, recorded_at, measurement_type } = reading ?? {};
  const age = now - serverTime(recorded_at);
  if (typeof value !== 'number' || reading?.unit !== unit || !recorded_at) return undefined;
  // Refuses readings from the future and those older than 14 days. Written as a negated range so
  // that an age of NaN is refused too; `age < 0 || age > LONGEST_AGE_MS` would let it pass.
  if (!(age >= 0 && age <= LONGEST_AGE_MS)) return undefined;
  // Both ends count: 0 and 24 hours are kept, 25 is not.
  if (unit === 'h') return value >= 0 && value <= 24 ? { value, recorded_at } : undefined;
  // Unlike sleep, a variability of 0 is no reading, and one without a known measure can't be
  // compared with others.
  if (!(value > 0) || (measurement_type !== 'RMSSD' && measurement_type !== 'SDNN')) {
    return undefined;
  }
  return { value, recorded_at, measurement_type };
}

/**
 * The newer of the two readings counts. A missing one is 0, so a source without any sorts behind
 * those that have told something.
 */
const timeOf = ({ sleep, hrv }: HomeDeviceEntry): number =>
  Math.max(...[sleep, hrv].map((reading) => (reading ? serverTime(reading.recorded_at) : 0)));

/** Whether an account is linked; undefined where the server doesn't say. */
function linkOf(flags: ConnectedApps, provider: string): boolean | undefined {
  // Own keys only, so a provider's name can't hit something every object inherits.
  const flag = Object.hasOwn(flags, provider) ? flags[provider] : undefined;
  return flag == null ? undefined : isMarked(flag);
}

/** The devices and accounts that feed an athlete's home. */
export function homeDeviceState(
  devices: AthleteHomeSnapshot['devices'],
  athleteId: Id | null | undefined,
  flags: ConnectedApps,
  now = Date.now(),
): HomeDeviceState {
  // Another user's list gives nothing at all; the flags aren't used in its place.
  if (devices && !sameId(devices.user_id, athleteId)) return { cycling: [] };
  // Here a flag has to say yes, as nothing else tells of the account. The entries carry no
  // readings.
  const linked = (providers: string[]): LinkedDevice[] =>
    providers
      .filter((provider) => linkOf(flags, provider))
      .map((provider) => ({ provider, connected: true }));
  // Here the list speaks for the device, so a flag that is silent doesn't matter; one that says no
  // overrules `connected`.
  const active = (entries: LinkedDevice[]): HomeDeviceEntry[] =>
    entries.flatMap(({ provider, connected, device_name, sleep, hrv }) =>
      provider && connected === true && linkOf(flags, provider) !== false
        ? [
            {
              provider,
              device_name,
              sleep: observation(sleep, 'h', now),
              hrv: observation(hrv, 'ms', now),
            },
          ]
        : [],
    );
  // Falls back to the flags even when there is a list, if that list has no recovery part. The
  // workout sources fall back just when the whole list is missing.
  const recovery = active(devices?.recovery ? recordsOf(devices.recovery) : linked(RECOVERY));
  // `active` returns a new array, so sorting in place leaves the snapshot alone. Without any
  // source, `[0]` is undefined and `recovery` stays empty.
  return {
    cycling: active(devices ? recordsOf(devices.cycling) : linked(CYCLING)),
    recovery: recovery.sort((one, other) => timeOf(other) - timeOf(one))[0],
  };
}

/** The athlete's own ring counts where nothing else tells of recovery. */
export function withRing(
  state: HomeDeviceState,
  ring: HomeDeviceEntry | undefined,
): HomeDeviceState {
  const { recovery } = state;
  // Linked, but without a sound and recent reading.
  const isSilent = recovery && !recovery.sleep && !recovery.hrv;
  // A silent source gives way only to a ring that has sleep; variability alone isn't enough.
  // Otherwise the same `state` object is returned, and a replacement is a copy that keeps
  // `cycling`.
  return ring && (!recovery || (isSilent && ring.sleep)) ? { ...state, recovery: ring } : state;
}
