import { getHttpStatus } from '#/backend/http/errors';
import { addDays } from '#/locale/serverDay';
import { deviceTimezone, monotonicNow } from '#/platform/device';
import type { DailyCheckinApi } from './checkinApi';
import { isAnswer, makeDraft, PROMPT_HOUR } from './checkinModel';
import { type CheckinStorage, DailyCheckinSession } from './DailyCheckinSession';
import type {
  DailyCheckinActions,
  DailyCheckinDay,
  DailyCheckinDraft,
  DailyCheckinErrorCode,
  DailyCheckinRecord,
  DailyCheckinView,
} from './types';
import { dateInZone, hourInZone } from './zoneDay';

const REST_MS = 60_000;

const codes = new Map<number | undefined, DailyCheckinErrorCode>([
  [409, 'conflict'],
  [401, 'auth'],
  [403, 'auth'],
  [422, 'invalid'],
  [404, 'unavailable'],
]);

const failureCode = (failure: unknown): DailyCheckinErrorCode =>
  codes.get(getHttpStatus(failure)) ?? 'offline';

export const emptyView: DailyCheckinView = {
  today: null,
  draft: null,
  formDay: null,
  visible: false,
  busy: false,
  pending: false,
  dayPending: false,
  completed: false,
  error: '',
  history: [],
  historyState: 'loading',
  promptDismissed: false,
};

interface DailyCheckinParts {
  owner: number;
  api: DailyCheckinApi;
  storage: CheckinStorage;
  onView: (view: DailyCheckinView) => void;
  /** Whether answers that the phone can't keep may be lost. */
  mayLose: () => Promise<boolean>;
  /** Told of what failed when the user asked for it. */
  onAskedFailure: (failure: unknown) => void;
  /** Told of every save, also of one made elsewhere while the day was known here. */
  onSaved: () => void;
}

/** The daily check-in of one user, from the first look at the day to the answers on the server. */
export function createDailyCheckin({
  owner,
  api,
  storage,
  onView,
  mayLose,
  onAskedFailure,
  onSaved,
}: DailyCheckinParts) {
  const session = new DailyCheckinSession(owner, api, storage, showAccepted);
  let view = emptyView;
  let error: DailyCheckinErrorCode = '';
  let syncing: Promise<void> | undefined;
  let submitting = false;
  let opening = false;
  let refreshedAt = Number.NEGATIVE_INFINITY;
  let syncedClock = '';
  /** The phone's zone and day when the server named the day last. */
  let askedOn = '';
  /** The day whose answers the server didn't take. */
  let refusedDay: string | undefined;

  function show(change: Partial<DailyCheckinView> = {}): void {
    if (session.stopped) return;
    const next = { ...view, ...change };
    const { today = null, pending, prompted } = session.data;
    next.today = today;
    next.pending = pending.length > 0;
    next.promptDismissed = today !== null && prompted.includes(today.local_date);
    if (next.visible && next.draft && today) {
      if (next.draft.date === today.local_date) next.formDay = today;
      else if (!submitting && !isStillOpen(next.draft)) {
        // The night is over: what was left open belongs to another day.
        Object.assign(next, { draft: draftFor(today), formDay: today, completed: false });
      }
    }
    next.dayPending = session.isWaiting(next.visible ? next.draft?.date : today?.local_date);
    next.error = session.unsaved ? 'storage' : error;
    const keys = Object.keys(next) as (keyof DailyCheckinView)[];
    if (keys.every((key) => Object.is(next[key], view[key]))) return;
    view = next;
    onView(view);
  }

  function fail(code: DailyCheckinErrorCode): void {
    error = code;
    show();
  }

  /** What was begun on a day that has yet to come, by the phone's clock, is about this one. */
  function draftFor(day: DailyCheckinDay): DailyCheckinDraft {
    const { draft } = view;
    const isEarly = draft !== null && draft.date > day.local_date;
    if (!isEarly || day.checkin || session.data.drafts[day.local_date]) {
      return session.currentDraft(day);
    }
    const moved = { ...draft, date: day.local_date, timezone: day.timezone, revision: 0 };
    keep(moved);
    return moved;
  }

  /** A form that was open before midnight counts for its day until the next check-in is due. */
  function isStillOpen({ date, timezone }: DailyCheckinDraft): boolean {
    const { today } = session.data;
    if (today && date > today.local_date) return false;
    const phoneDay = dateInZone(timezone);
    const isNight = hourInZone(timezone) < (today?.prompt_hour ?? PROMPT_HOUR);
    return phoneDay === date || (phoneDay === addDays(date, 1) && isNight);
  }

  const phoneDay = () => `${deviceTimezone()} ${dateInZone(deviceTimezone())}`;

  /** A day that is over must not be taken for today. */
  function leaveOldDay(): void {
    if (askedOn !== phoneDay()) session.offlineToday(deviceTimezone());
  }

  /** Changes at midnight, at the hour of the prompt, and with the phone's zone. */
  function clock(): string {
    const { timezone = deviceTimezone(), prompt_hour = PROMPT_HOUR } = session.data.today ?? {};
    const due = hourInZone(timezone) >= prompt_hour;
    return `${deviceTimezone()} ${dateInZone(timezone)}:${due}`;
  }

  /** Asks the server for the day. */
  async function askDay(known = session.accepted): Promise<DailyCheckinDay> {
    const before = session.data.today;
    const isKnown = before !== undefined && session.verifiedDate === before.local_date;
    const asked = [clock(), phoneDay()] as const;
    const day = await session.refresh(deviceTimezone(), known);
    refreshedAt = monotonicNow();
    [syncedClock, askedOn] = asked;
    const seen =
      session.accepted?.local_date === day.local_date ? session.accepted : before?.checkin;
    const isNewer = (day.checkin?.revision ?? 0) > (seen?.revision ?? 0);
    if (isKnown && before.local_date === day.local_date && isNewer) onSaved();
    return day;
  }

  function showAccepted(record: DailyCheckinRecord): void {
    onSaved();
    const { visible, draft, formDay } = view;
    if (!visible || !formDay || draft?.date !== record.local_date) {
      show();
      return;
    }
    const day = { ...formDay, checkin: record, prompt_due: false };
    error = '';
    show({ formDay: day, draft: makeDraft(day), completed: true });
    void loadHistory();
  }

  /** Sends what waits. A check-in refused for what it says goes back to whoever wrote it. */
  async function flush(force: boolean): Promise<void> {
    try {
      await session.flush(force);
    } catch (failure) {
      const [head] = session.data.pending;
      const shown = view.visible ? view.draft?.date : session.data.today?.local_date;
      if (head?.blockedStatus === 422 && head.date === shown) {
        refusedDay = head.date;
        await session.discardPending(head.date).catch(() => undefined);
      }
      throw failure;
    }
  }

  async function sync(asked: boolean, urgent: boolean): Promise<void> {
    try {
      await session.restore();
    } catch {
      return fail('storage');
    }
    if (session.data.today) leaveOldDay();
    show();
    const known = session.accepted;
    let flushError: DailyCheckinErrorCode = '';
    try {
      await flush(urgent);
    } catch (failure) {
      flushError = failureCode(failure);
      if (asked) onAskedFailure(failure);
    }
    show();
    if (submitting || session.stopped) return;
    try {
      await askDay(known);
      fail(flushError || (refusedDay === session.data.today?.local_date ? 'invalid' : ''));
    } catch (failure) {
      if (session.stopped) return;
      if (asked) onAskedFailure(failure);
      const code = failureCode(failure);
      if (session.data.today || code === 'offline') leaveOldDay();
      fail(session.accepted === known ? flushError || code : '');
    }
  }

  /** `asked` by the user, who sees it at work; `urgent` where nothing is left to wait for. */
  async function update(asked: boolean, urgent: boolean): Promise<void> {
    if (asked) await syncing;
    if (session.stopped || syncing || submitting) return;
    const isResting = monotonicNow() - refreshedAt < REST_MS && askedOn === phoneDay();
    if (!urgent && isResting && session.data.pending.length === 0) return;
    if (asked) show({ busy: true });
    syncing = sync(asked, urgent);
    await syncing;
    syncing = undefined;
    if (asked) show({ busy: false });
  }

  const refresh = (force = false) => update(force, force);

  /** To be called every minute while the app is in front. */
  async function tick(): Promise<void> {
    if (session.data.pending.length > 0 || clock() !== syncedClock) await refresh();
  }

  async function open(energy?: number): Promise<void> {
    if (view.visible || opening) return;
    opening = true;
    try {
      await session.restore();
      if (session.data.today) leaveOldDay();
      else await (syncing ?? refresh());
      const day = session.data.today;
      if (session.stopped || !day) return;
      let draft = session.currentDraft(day);
      if (isAnswer(energy) && !day.checkin && !session.isWaiting(day.local_date)) {
        draft = { ...draft, answers: { ...draft.answers, energy } };
        keep(draft);
      }
      show({ draft, formDay: day, completed: false, visible: true });
      session.dismiss(day).then(
        () => show(),
        () => undefined,
      );
    } catch {
      fail('storage');
    } finally {
      opening = false;
    }
  }

  async function close(): Promise<boolean> {
    if (session.unsaved) {
      const isKept = await session.persist().then(
        () => true,
        () => false,
      );
      if (!isKept && !(await mayLose())) return false;
    }
    show({ visible: false });
    return true;
  }

  const keep = (draft: DailyCheckinDraft) =>
    void session.draft(draft).then(
      () => show(),
      () => show(),
    );

  function change(draft: DailyCheckinDraft): void {
    show({ draft });
    keep(draft);
  }

  /** The phone's clock may be wrong, or its table of zones old: then the server's day counts. */
  async function dayFor(draft: DailyCheckinDraft): Promise<string> {
    if (isStillOpen(draft)) return draft.date;
    const day = await api.today(deviceTimezone()).catch(() => null);
    return day?.local_date ?? dateInZone(draft.timezone);
  }

  async function submit(): Promise<void> {
    const { draft, busy } = view;
    if (!draft || busy || submitting || session.stopped) return;
    submitting = true;
    error = '';
    refusedDay = undefined;
    show({ busy: true });
    let queued = false;
    try {
      await session.enqueue(draft, new Date(), await dayFor(draft));
      queued = true;
      show();
      await flush(false);
    } catch (failure) {
      const { message } = failure as Error;
      if (queued) {
        error = failureCode(failure);
        onAskedFailure(failure);
      } else if (message === 'DAY_CHANGED') error = 'dayChanged';
      else if (message === 'INVALID_INPUT') error = 'invalid';
      else if (message !== 'PENDING') error = 'storage';
    } finally {
      submitting = false;
      show({ busy: false });
    }
  }

  /** Gives up what the server refused, once its own version is here. */
  async function reloadLatest(): Promise<void> {
    show({ busy: true });
    try {
      const day = await askDay();
      const [head] = session.data.pending;
      const date = head?.blockedStatus ? head.date : view.draft?.date;
      if (head?.blockedStatus) await session.discardPending(head.date).catch(() => undefined);
      if (date === day.local_date && !session.isWaiting(date)) {
        const draft = makeDraft(day);
        keep(draft);
        show({ draft, formDay: day, completed: false });
      } else if (view.draft?.date !== day.local_date) {
        show({ draft: session.currentDraft(day), formDay: day, completed: false });
      }
      error = '';
      refusedDay = undefined;
      await flush(true);
    } catch (failure) {
      error = failureCode(failure);
      onAskedFailure(failure);
    } finally {
      show({ busy: false });
    }
  }

  async function loadHistory(): Promise<void> {
    show({ historyState: 'loading' });
    try {
      const history = await api.history();
      show({ history, historyState: 'loaded' });
    } catch {
      show({ historyState: 'failed' });
    }
  }

  function editCompleted(): void {
    const { formDay, busy, dayPending } = view;
    if (formDay && !busy && !dayPending) show({ draft: makeDraft(formDay), completed: false });
  }

  const canPrompt = (): boolean =>
    !session.stopped && view.today !== null && session.canPrompt(view.today);

  const actions: DailyCheckinActions = {
    open,
    close,
    change,
    submit,
    editCompleted,
    refresh,
    reloadLatest,
    loadHistory,
    canPrompt,
  };

  return {
    actions,
    tick,
    /** The network is back: what failed without it is tried again at once. */
    reconnected: () => update(false, true),
    /** At the end of the session only unsent answers stay on the phone. */
    forgetDay: () => session.forgetDay(),
    stop() {
      session.stopped = true;
    },
  };
}

export type DailyCheckin = ReturnType<typeof createDailyCheckin>;
