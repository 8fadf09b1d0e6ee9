import { addDays } from '#/locale/serverDay';
import { deviceTimezone } from '#/platform/device';
import type { DailyCheckinApi } from './checkinApi';
import { emptyDay, isAnswer, makeDraft, PROMPT_HOUR } from './checkinModel';
import { type CheckinStorage, DailyCheckinSession } from './DailyCheckinSession';
import { createDayLoader } from './dayLoader';
import { failureCode, queueCode } from './errorCodes';
import type { DailyCheckinQueueEntry } from './storedCheckins';
import type {
  DailyCheckinActions,
  DailyCheckinDay,
  DailyCheckinDraft,
  DailyCheckinErrorCode,
  DailyCheckinRecord,
  DailyCheckinView,
} from './types';
import { dateInZone, hourInZone } from './zoneDay';

export const emptyView: DailyCheckinView = {
  today: null,
  pending: false,
  dayPending: false,
  error: '',
  refusedDay: null,
  promptDismissed: false,
  visible: false,
  draft: null,
  formDay: null,
  formPending: false,
  formError: '',
  completed: false,
  busy: false,
  history: [],
  historyState: 'loading',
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
  /** Why a day couldn't be loaded, or its answers not be queued. */
  const errors = new Map<string, DailyCheckinErrorCode>();
  let submitting = false;
  /** The earlier day whose answers were opened last. */
  let correctedDay: string | undefined;
  const loader = createDayLoader({
    session,
    isSubmitting: () => submitting,
    onStep: (error) => (error === undefined ? show() : noteToday(error)),
    onSaved,
  });

  function errorOf(date = ''): DailyCheckinErrorCode {
    if (session.unsaved) return 'storage';
    const failure = session.failureOf(date);
    return failure ? failureCode(failure) : (errors.get(date) ?? '');
  }

  function show(change: Partial<DailyCheckinView> = {}): void {
    if (session.stopped) return;
    const next = { ...view, ...change };
    const { today = null, pending, prompted } = session.data;
    if (next.visible && next.draft && today) {
      if (next.draft.date === today.local_date) next.formDay = today;
      else if (!submitting && !isStillOpen(next.draft)) {
        // The night is over: what was left open belongs to another day.
        const completed = today.checkin !== null && !session.entryOf(today.local_date);
        const draft = completed ? makeDraft(today) : draftFor(today);
        Object.assign(next, { draft, formDay: today, completed });
      }
    }
    const isOther = ({ date }: DailyCheckinQueueEntry) => date !== today?.local_date;
    Object.assign(next, {
      today,
      pending: session.isUnsent,
      dayPending: session.isWaiting(today?.local_date),
      error: errorOf(today?.local_date),
      refusedDay: pending.find((entry) => entry.blockedStatus && isOther(entry))?.date ?? null,
      promptDismissed: today !== null && prompted.includes(today.local_date),
      formPending: session.isWaiting(next.draft?.date),
      formError: errorOf(next.draft?.date),
      refusedReadings: session.entryOf(next.draft?.date)?.refusedReadings,
    });
    const keys = Object.keys(next) as (keyof DailyCheckinView)[];
    if (keys.every((key) => Object.is(next[key], view[key]))) return;
    view = next;
    onView(view);
  }

  function noteToday(code: DailyCheckinErrorCode): void {
    errors.set(session.data.today?.local_date ?? '', code);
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
    if (date === correctedDay) return true;
    if (today && date > today.local_date) return false;
    const phoneDay = dateInZone(timezone);
    const isNight = hourInZone(timezone) < (today?.prompt_hour ?? PROMPT_HOUR);
    return phoneDay === date || (phoneDay === addDays(date, 1) && isNight);
  }

  function showAccepted(record: DailyCheckinRecord): void {
    onSaved();
    errors.delete(record.local_date);
    const { visible, draft, formDay } = view;
    if (!visible || !formDay || draft?.date !== record.local_date) {
      show();
      return;
    }
    const day = { ...formDay, checkin: record, prompt_due: false };
    show({ formDay: day, draft: makeDraft(day), completed: true });
    void loadHistory();
  }

  /** `force` where the user asks, and sees it at work. */
  async function refresh(force = false): Promise<void> {
    if (!force) return loader.load();
    if (submitting) return;
    show({ busy: true });
    await loader.load(true, onAskedFailure);
    show({ busy: false });
  }

  async function open(energy?: number): Promise<void> {
    if (view.visible) return;
    try {
      await session.restore();
      if (session.data.today) loader.leaveOldDay();
      else await loader.load();
    } catch {
      return noteToday('storage');
    }
    const day = session.data.today;
    if (session.stopped || !day || view.visible) return;
    let draft = session.currentDraft(day);
    if (isAnswer(energy) && !day.checkin && !session.entryOf(day.local_date)) {
      draft = { ...draft, answers: { ...draft.answers, energy } };
      keep(draft);
    }
    correctedDay = undefined;
    show({ draft, formDay: day, completed: false, visible: true });
    session.dismiss(day).then(
      () => show(),
      () => undefined,
    );
  }

  function correct(date: string): void {
    const entry = session.entryOf(date);
    if (view.visible || !entry) return;
    correctedDay = date;
    const formDay = emptyDay(date, entry.payload.timezone);
    show({ draft: session.currentDraft(formDay), formDay, completed: false, visible: true });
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
    const { date } = draft;
    submitting = true;
    errors.delete(date);
    show({ busy: true });
    try {
      await session.enqueue(draft, new Date(), await dayFor(draft));
      show();
      await session.flush();
      const failure = session.failureOf(date);
      if (failure) onAskedFailure(failure);
    } catch (failure) {
      if (!session.unsaved) errors.set(date, queueCode(failure as Error));
    } finally {
      submitting = false;
      show({ busy: false });
    }
  }

  /** Gives up what was written here of the form's day, once the server's own version is here. */
  async function reloadLatest(): Promise<boolean> {
    const { draft } = view;
    if (!draft) return false;
    const { date } = draft;
    show({ busy: true });
    try {
      const today = await loader.askDay();
      const isToday = date === today.local_date;
      // Answers of a day that ended before they were saved remain a draft.
      if (!isToday && !session.entryOf(date)) return true;
      const formDay = isToday ? today : await earlierDay(draft);
      await session.discardPending(date).catch(() => undefined);
      errors.delete(date);
      const latest = makeDraft(formDay);
      keep(latest);
      // Another day may be open by now.
      if (view.draft?.date !== date) return true;
      // Of an earlier day only what the server has is left to be changed.
      if (!formDay.checkin) correctedDay = undefined;
      show({ draft: latest, formDay, completed: false });
      return true;
    } catch (failure) {
      onAskedFailure(failure);
      return false;
    } finally {
      show({ busy: false });
    }
  }

  async function earlierDay({ date, timezone }: DailyCheckinDraft): Promise<DailyCheckinDay> {
    const checkin = (await api.history()).find(({ local_date }) => local_date === date) ?? null;
    return { ...emptyDay(date, timezone), checkin };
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
    const { formDay, busy, formPending } = view;
    if (formDay && !busy && !formPending) show({ draft: makeDraft(formDay), completed: false });
  }

  const canPrompt = (): boolean =>
    !session.stopped && view.today !== null && session.canPrompt(view.today);

  const actions: DailyCheckinActions = {
    open,
    correct,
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
    /** To be called every minute while the app is in front. */
    tick: async () => {
      if (loader.isDue()) await loader.load();
    },
    /** The network is back, or the user has signed in again: what has failed is tried again at once. */
    retry: () => loader.load(true),
    /** At the end of the session only unsent answers stay on the phone. */
    forgetDay: () => session.forgetDay(),
    stop() {
      session.stopped = true;
    },
  };
}
