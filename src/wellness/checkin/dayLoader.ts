import { deviceTimezone, monotonicNow } from '#/platform/device';
import { PROMPT_HOUR } from './checkinModel';
import type { DailyCheckinSession } from './DailyCheckinSession';
import { failureCode } from './errorCodes';
import type { DailyCheckinDay, DailyCheckinErrorCode } from './types';
import { dateInZone, hourInZone } from './zoneDay';

const REST_MS = 60_000;

interface DayLoaderParts {
  session: DailyCheckinSession;
  /** While answers are being saved nothing else is asked. */
  isSubmitting: () => boolean;
  /** Told after each step, and at the end why today couldn't be loaded. */
  onStep: (error?: DailyCheckinErrorCode) => void;
  onSaved: () => void;
}

/** Brings what waits to the server, and today from there. */
export function createDayLoader({ session, isSubmitting, onStep, onSaved }: DayLoaderParts) {
  let running: Promise<void> | undefined;
  /** When the server named the day last, by all the clocks that matter. */
  const asked = { at: Number.NEGATIVE_INFINITY, clock: '', phoneDay: '' };

  const phoneDay = () => `${deviceTimezone()} ${dateInZone(deviceTimezone())}`;

  /** Changes at midnight, at the hour of the prompt, and with the phone's zone. */
  function clock(): string {
    const { timezone = deviceTimezone(), prompt_hour = PROMPT_HOUR } = session.data.today ?? {};
    const due = hourInZone(timezone) >= prompt_hour;
    return `${deviceTimezone()} ${dateInZone(timezone)}:${due}`;
  }

  /** A day that is over must not be taken for today. */
  function leaveOldDay(): void {
    if (asked.phoneDay !== phoneDay()) session.offlineToday(deviceTimezone());
  }

  /** Asks the server for the day. */
  async function askDay(known = session.accepted): Promise<DailyCheckinDay> {
    const before = session.data.today;
    const isKnown = before !== undefined && session.verifiedDate === before.local_date;
    const now = { clock: clock(), phoneDay: phoneDay() };
    const day = await session.refresh(deviceTimezone(), known);
    Object.assign(asked, now, { at: monotonicNow() });
    const seen = [session.accepted.get(day.local_date), before?.checkin];
    const isNewer = seen.every((each) => (day.checkin?.revision ?? 0) > (each?.revision ?? 0));
    if (isKnown && before.local_date === day.local_date && isNewer) onSaved();
    return day;
  }

  async function sync(urgent: boolean, onFailure?: (failure: unknown) => void): Promise<void> {
    try {
      await session.restore();
    } catch {
      return onStep('storage');
    }
    if (session.data.today) leaveOldDay();
    onStep();
    const known = session.accepted;
    await session.flush(urgent);
    onStep();
    if (isSubmitting() || session.stopped) return;
    try {
      await askDay(known);
      onStep('');
    } catch (failure) {
      if (session.stopped) return;
      onFailure?.(failure);
      // The next minute tries again.
      asked.clock = '';
      const code = failureCode(failure);
      if (session.data.today || code === 'offline') leaveOldDay();
      onStep(session.accepted === known ? code : '');
    }
  }

  /**
   * `urgent` where nothing is left to wait for. Whoever wants to know of a failure has asked for it,
   * and gets an attempt of his own.
   */
  async function load(urgent = false, onFailure?: (failure: unknown) => void): Promise<void> {
    if (running && !onFailure) return running;
    await running;
    if (session.stopped || running || isSubmitting()) return;
    const isResting = monotonicNow() - asked.at < REST_MS && asked.phoneDay === phoneDay();
    if (!urgent && isResting && !session.isUnsent) return;
    running = sync(urgent, onFailure);
    await running;
    running = undefined;
  }

  return {
    load,
    askDay,
    leaveOldDay,
    /** Something waits, or the clock has brought another day or hour since the last look. */
    isDue: () => session.isUnsent || clock() !== asked.clock,
  };
}
