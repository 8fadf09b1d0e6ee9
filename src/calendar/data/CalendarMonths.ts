import { ApiService } from '#/backend/api/apiService';
import { answerRows } from '#/backend/api/readers';
import { isStoredCopy } from '#/backend/storage/offlineReads';
import type { Answer, CalendarDayExtra, CalendarDayItem, Id, WorkoutRecord } from '#/backend/types';
import type { CalendarMonth } from '#/locale/dayNumbers';
import { gregorianWeekdaysToJalali } from '#/locale/jalali';
import { changeWorkout, keepEqualDays, monthDays } from './monthDays';
import { calendarMonthKey, calendarMonthRange } from './months';

const LONGEST_LOAD_MS = 15_000;

interface LoadedMonth extends CalendarMonth {
  days: CalendarDayItem[];
  /** The server's own word, and nothing was changed since it was asked. */
  fresh: boolean;
  saved: SavedWorkout[];
}

interface Load {
  /** Counts the loads of all months. */
  number: number;
  /** How often the days had been declared out of date when it began. */
  revision: number;
  ended: boolean;
}

/** What the server confirmed of a workout. Answers asked for before that don't know it yet. */
interface SavedWorkout {
  id: Id;
  changes: Partial<WorkoutRecord>;
  /** The last load that had begun by then. */
  load: number;
}

type DaysAnswer = Answer<CalendarDayExtra[]> | null | undefined;

/** The days of one athlete's calendar, read a Jalali month at a time and kept. */
export class CalendarMonths {
  private readonly months = new Map<string, LoadedMonth>();
  private readonly pending = new Map<string, { load: Load; done: Promise<void> }>();
  private readonly queuedRefresh = new Map<string, Promise<void>>();
  private loads = 0;
  private revision = 0;

  constructor(
    private readonly userId: number,
    /** Gets all days whenever one of them changed. */
    private readonly publish: (items: CalendarDayItem[]) => void,
    /** Whether anybody still wants the answers. */
    private readonly isCurrent: () => boolean,
  ) {}

  /** All days in order; blank cells before them let the first one stand under its weekday. */
  get items(): CalendarDayItem[] {
    const months = [...this.months.values()].sort(
      (one, other) => one.year - other.year || one.month - other.month,
    );
    const days = months.flatMap((month) => month.days);
    const [first] = days;
    if (!first) return days;
    const { year, month, dayOfWeek = 0 } = first;
    const blank: CalendarDayItem = { year, month, day: '-' };
    return [...Array(gregorianWeekdaysToJalali(dayOfWeek)).fill(blank), ...days];
  }

  /** Whether there is something to show of the month, however old. */
  knows(month: CalendarMonth): boolean {
    return this.months.has(calendarMonthKey(month));
  }

  /** Whether the month is loaded and up to date. */
  has(month: CalendarMonth): boolean {
    return this.months.get(calendarMonthKey(month))?.fresh ?? false;
  }

  /** Something was changed on the server: the days stay, until they are loaded anew. */
  invalidate(): void {
    this.revision += 1;
    for (const month of this.months.values()) month.fresh = false;
  }

  load(month: CalendarMonth, force = false): Promise<void> {
    if (!this.isCurrent()) return Promise.resolve();
    const key = calendarMonthKey(month);
    const pending = this.pending.get(key);
    if (pending) {
      const joins = !force && pending.load.revision === this.revision;
      return joins ? pending.done : this.loadAfter(pending.done, month);
    }
    if (!force && this.has(month)) return Promise.resolve();
    const load = { number: (this.loads += 1), revision: this.revision, ended: false };
    const done = this.read(month, load, force).finally(() => {
      load.ended = true;
      this.pending.delete(key);
    });
    this.pending.set(key, { load, done });
    return done;
  }

  /** Loads once more after the load under way; everybody who asks meanwhile shares that. */
  private loadAfter(underWay: Promise<void>, month: CalendarMonth): Promise<void> {
    const key = calendarMonthKey(month);
    const again = () => {
      // From here on its request leaves: who asks now may want what comes after it.
      this.queuedRefresh.delete(key);
      return this.load(month, true);
    };
    const queued = this.queuedRefresh.get(key) ?? underWay.then(again, again);
    this.queuedRefresh.set(key, queued);
    return queued;
  }

  private async read(month: CalendarMonth, load: Load, force: boolean): Promise<void> {
    const { start, end } = calendarMonthRange(month);
    let timer: ReturnType<typeof setTimeout> | undefined;
    const tooLate = new Promise<never>((_, reject) => {
      timer = setTimeout(() => {
        const error = new Error('Calendar loading timed out');
        reject(Object.assign(error, { code: 'ETIMEDOUT' }));
      }, LONGEST_LOAD_MS);
    });
    // What is shown already is no older than the phone's copy.
    const onCached = (copy: DaysAnswer) => {
      if (!this.knows(month) && answerRows(copy)) this.accept(month, load, copy);
    };
    try {
      const options = { onCached, force };
      const answer = ApiService.getCalenderEvents(this.userId, start, end, options);
      this.accept(month, load, await Promise.race([answer, tooLate]));
    } finally {
      clearTimeout(timer);
    }
  }

  private accept(month: CalendarMonth, load: Load, answer: DaysAnswer): void {
    if (load.ended || !this.isCurrent()) return;
    const entries = answerRows<CalendarDayExtra>(answer);
    if (!entries) throw new Error('Invalid calendar response');
    const key = calendarMonthKey(month);
    const known = this.months.get(key);
    const isCopy = isStoredCopy(answer);
    if (isCopy && known) return;
    const saved = known?.saved.filter((each) => load.number <= each.load) ?? [];
    const answered = saved.reduce(withSaved, monthDays(month, entries));
    const days = keepEqualDays(known?.days, answered);
    const fresh = !isCopy && load.revision === this.revision;
    this.months.set(key, { year: month.year, month: month.month, days, fresh, saved });
    if (days !== known?.days) this.publish(this.items);
  }

  /** Shows at once what the server confirmed of a workout; a later answer takes its place. */
  showSaved(id: Id, changes: Partial<WorkoutRecord>): void {
    if (!this.isCurrent()) return;
    const saved = { id, changes, load: this.loads };
    for (const month of this.months.values()) {
      const days = withSaved(month.days, saved);
      if (days === month.days) continue;
      month.days = days;
      month.saved.push(saved);
      this.publish(this.items);
    }
  }
}

const withSaved = (days: CalendarDayItem[], { id, changes }: SavedWorkout): CalendarDayItem[] =>
  changeWorkout(days, id, changes);
