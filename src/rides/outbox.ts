import { ApiService } from '#/backend/api/apiService';
import { BAD_RESPONSE } from '#/backend/http/client';
import { isDefinitelyOffline, requireConnection } from '#/backend/http/connectivity';
import { type ApiError, getHttpStatus, mayBeStored } from '#/backend/http/errors';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { holdRestart, isRecordingUnderWay } from '#/backend/services/restartHolds';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { createQueue } from '#/backend/storage/queue';
import { createHeld, useHeld } from '#/backend/store/held';
import { noteSaved } from '#/backend/store/saved';
import type { SyncedFitFile } from '#/backend/types';
import { after } from '#/platform/after';
import { askForTime } from '#/platform/foregroundService';
import { sleep } from '#/platform/sleep';
import { inTabTurn } from '#/platform/tabLock';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { positiveNumber } from '#/workout-model/numbers';
import { baseName, importName, importsOf, isImported } from './importRows';
import { type Ride, type RideKind, type RideProblem, refusalPause, type SentRide } from './ride';

/** Between two looks at the imports: less and less often, until another ride was sent. */
const PACES_MS = [2000, 5000, 10_000] as const;
const LOOKS_A_PACE = 5;
/** How long imports are followed. What takes longer is looked at when the app is in front again. */
const PATIENCE_MS = 120_000;

const FIRST_REST_MS = 30_000;
const LONGEST_REST_MS = 1_800_000;
/** A server that has got a ride may list it only so long after its answer was lost. */
const UNLISTED_MS = 15_000;
const LONGEST_UPLOAD_MS = 1_800_000;

/** How long a list of imports counts for rides that were never sent. */
const LIST_MS = 60_000;

const REFUSALS = [400, 403, 413, 422];
const NO_PROBLEM = { problem: undefined, message: undefined, status: undefined };

function problemOf(error: unknown): RideProblem {
  const status = getHttpStatus(error);
  if (status !== undefined) return REFUSALS.includes(status) ? 'refused' : 'failed';
  if (isDefinitelyOffline()) return 'offline';
  const { code } = (error ?? {}) as Partial<ApiError>;
  // The ride itself can't be read.
  if (code === undefined) return 'refused';
  return ['ECONNABORTED', 'ERR_NETWORK', BAD_RESPONSE].includes(code) ? 'unanswered' : 'failed';
}

const isUnsent = ({ stage }: Ride): boolean => stage === 'waiting' || stage === 'refused';
const isFollowed = ({ stage, problem }: Ride): boolean => stage === 'processing' && !problem;

/** What goes on for one user. */
const newVisit = () => ({
  sending: false,
  following: false,
  /** Since something was sent. */
  looks: 0,
  followedMs: 0,
  /** Nothing is sent before then: the line or the server has failed so many times in a row. */
  restUntil: 0,
  failures: 0,
  /** How often somebody has asked for all of them. */
  presses: 0,
  /** The recording that somebody has just finished or pressed a button for. */
  asked: '',
  lists: new Map<number, { at: number; imports: SyncedFitFile[] }>(),
});

/**
 * All that is on its way to the server, whatever screen is open. Each ride is sent until the server
 * has it, once, and followed until it is a workout. Where they lie is up to their kinds, which know
 * them again after the app has ended.
 */
export function createOutbox() {
  const held = createHeld<ReadonlyMap<string, Ride>>(new Map());
  const kinds = new Map<string, RideKind>();
  let visit = newVisit();
  let stopTimer: (() => void) | undefined;
  /** An upload goes on when its user signs out, and perhaps in again. */
  const inTurn = createQueue();

  const all = () => [...held.get().values()];
  /** Many at once, for everybody who listens looks at all of them. */
  function show(...rides: Ride[]): void {
    const next = new Map(held.get());
    for (const ride of rides) next.set(ride.id, ride);
    held.set(next);
  }

  function checkOfVisit(): () => boolean {
    const [own, isSameSession] = [visit, captureAuthSessionScope()];
    return () => own === visit && isSameSession();
  }

  function keep(ride: Ride): void {
    show(ride);
    try {
      kinds.get(ride.id)?.note(ride);
    } catch {
      // The phone is full. After its next start the ride is found among the imports.
    }
  }

  function change(id: string, part: Partial<Ride>): void {
    const before = held.get().get(id);
    if (before) keep({ ...before, ...part });
  }

  /** What another tab may have done for it meanwhile counts, too. */
  function newest(ride: Ride): Ride {
    const stored = kinds.get(ride.id)?.read(ride.id);
    const isNewer = stored && (!isUnsent(stored) || (stored.tries ?? 0) >= (ride.tries ?? 0));
    return isNewer ? stored : ride;
  }

  /** Has it go on at once. */
  function ask(ride: Ride): void {
    const known = isUnsent(ride) ? newest(ride) : ride;
    const stage = known.stage === 'refused' ? 'waiting' : known.stage;
    if (stage === 'saved') show(known);
    else keep({ ...known, ...NO_PROBLEM, stage, retryAt: undefined });
  }

  function settle({ id, athleteId }: Ride, part: Partial<Ride>): void {
    change(id, { ...part, ...NO_PROBLEM, stage: 'saved' });
    noteSaved(athleteId);
  }

  function refuse({ id, refusals = 0 }: Ride, part: Partial<Ride>): void {
    const retryAt = Date.now() + refusalPause(refusals);
    change(id, { ...part, stage: 'refused', refusals: refusals + 1, retryAt });
  }

  /** The server's list; that of a moment ago is good enough for what was never sent. */
  async function importsFor(athleteId: number, fresh = false): Promise<SyncedFitFile[]> {
    const { lists } = visit;
    const known = lists.get(athleteId);
    if (known && !fresh && Date.now() - known.at < LIST_MS) return known.imports;
    const imports = await ApiService.getSyncedFitFiles(athleteId);
    lists.set(athleteId, { at: Date.now(), imports });
    return imports;
  }

  /** Takes what the server's list says of a ride. */
  function look(ride: Ride, imports: readonly SyncedFitFile[]): void {
    const rows = importsOf(imports, ride);
    const done = rows.find(isImported);
    if (done) {
      const workoutId = positiveNumber(done.workout_id) ?? undefined;
      settle(ride, { workoutId, startTime: done.start_time });
      return;
    }
    const failed = rows.filter(({ status }) => status === 'failed');
    const news = failed.find(({ id }) => !ride.failedImports?.includes(id));
    if (news && failed.length === rows.length) {
      const message = news.error_message ?? undefined;
      refuse(ride, { problem: 'unprocessed', message, failedImports: failed.map(({ id }) => id) });
    }
  }

  /** The import that an earlier try has led to. */
  async function findImport(kind: RideKind, ride: Ride): Promise<SyncedFitFile | undefined> {
    const { athleteId, tries = 0 } = ride;
    const imports = await importsFor(athleteId, tries > 0).catch((error) => {
      if (tries > 0) throw error;
      return [];
    });
    return kind.find(ride, imports);
  }

  /** What an earlier try has led to, or else this one. */
  async function deliver(kind: RideKind, ride: Ride, isCurrent: () => boolean): Promise<SentRide> {
    const { tries = 0, lostAt = 0, mayBeThere } = ride;
    if (tries > 0 || mayBeThere) {
      let there = await findImport(kind, ride);
      const unlistedMs = Math.min(lostAt + UNLISTED_MS - Date.now(), UNLISTED_MS);
      if (!there && unlistedMs > 0) {
        await sleep(unlistedMs);
        there = await findImport(kind, ride);
      }
      if (there)
        return { importId: there.id ?? undefined, importName: baseName(importName(there)) };
    }
    // Nobody sends the rides of whoever has signed out.
    if (!isCurrent()) return {};
    // The app may be ended on the way, and nobody notes when.
    change(ride.id, { lostAt: Date.now() + LONGEST_UPLOAD_MS });
    try {
      return await kind.send(ride);
    } catch (error) {
      change(ride.id, { lostAt: mayBeStored(error) ? Date.now() : undefined });
      throw error;
    }
  }

  async function send(ride: Ride, isCurrent: () => boolean): Promise<void> {
    if (!isCurrent()) return;
    const { id } = ride;
    const kind = kinds.get(id) as RideKind;
    const { presses } = visit;
    try {
      const known = newest(ride);
      if (known !== ride) show(known);
      if (!isUnsent(known)) return;
      // Without a line nothing leaves the phone: no import can be that of this ride.
      await requireConnection();
      const tries = (known.tries ?? 0) + 1;
      const triedAt = Date.now();
      change(id, { ...NO_PROBLEM, stage: 'sending', tries, triedAt, retryAt: undefined });
      const sent = await deliver(kind, known, isCurrent);
      if (!isCurrent()) return;
      Object.assign(visit, { failures: 0, looks: 0, followedMs: 0 });
      // What an earlier try was found by says nothing about this one.
      if (sent.importName && !sent.workoutId) {
        change(id, { importId: undefined, lostAt: undefined, ...sent, stage: 'processing' });
      } else settle(ride, sent);
    } catch (error) {
      if (!isCurrent()) return;
      void leaveEndedSession(error);
      const problem = problemOf(error);
      const message = extractApiErrorMessage(error, '') || undefined;
      const reason = { problem, message, status: getHttpStatus(error) };
      if (problem === 'refused') return refuse(ride, reason);
      // A ride without a number would count as sent after the next start.
      const { tries = 0 } = held.get().get(id) ?? {};
      // What began before a press is no answer to it.
      if (visit.presses !== presses) return change(id, { tries, stage: 'waiting' });
      // All go on as soon as there is a line.
      if (problem === 'offline') visit.restUntil = Date.now() + LONGEST_REST_MS;
      else {
        const rest = Math.min(FIRST_REST_MS * 2 ** visit.failures, LONGEST_REST_MS);
        Object.assign(visit, { restUntil: Date.now() + rest, failures: visit.failures + 1 });
      }
      change(id, { ...reason, tries, stage: 'waiting' });
      // The others wait for the same.
      const others = all().filter(({ stage }) => stage === 'waiting');
      show(...others.map((other) => ({ ...other, ...reason })));
    }
  }

  const dueAt = ({ retryAt = 0 }: Ride) => Math.max(retryAt, visit.restUntil);
  /** Those that wait for another try take turns, after all that had none, unless one is asked for. */
  function nextDue(): Ride | undefined {
    const due = all().filter((ride) => isUnsent(ride) && dueAt(ride) <= Date.now());
    const asked = due.find(({ id }) => id === visit.asked);
    if (asked) return asked;
    // A clock that was set back says nothing.
    const turnOf = ({ triedAt = 0 }: Ride) => (triedAt > Date.now() ? 0 : triedAt);
    const first = Math.min(...due.map(turnOf));
    const next = due.filter((ride) => turnOf(ride) === first);
    return next.findLast(({ id }) => kinds.get(id)?.isAwaited) ?? next[0];
  }

  async function sendDue(): Promise<void> {
    const own = visit;
    if (own.sending) return;
    own.sending = true;
    stopTimer?.();
    const isCurrent = checkOfVisit();
    const holds = [holdRestart(), askForTime()];
    try {
      // Reading a long ride back would disturb the one that is being recorded; its end sends all.
      while (isCurrent() && !isRecordingUnderWay()) {
        const ride = nextDue();
        if (!ride) break;
        if (ride.id === own.asked) own.asked = '';
        await inTurn(() => inTabTurn('xelto-rides', () => send(ride, isCurrent)));
        void follow();
      }
    } finally {
      for (const release of holds) release();
      own.sending = false;
    }
    const next = Math.min(...all().filter(isUnsent).map(dueAt));
    if (!isCurrent() || next === Number.POSITIVE_INFINITY) return;
    const pause = isRecordingUnderWay() ? FIRST_REST_MS : 0;
    stopTimer = after(Math.max(pause, next - Date.now()), () => void sendDue());
  }

  /** One look at the lists of all whose rides the server works on. */
  async function lookAtAll(isCurrent: () => boolean): Promise<void> {
    for (const athleteId of new Set(
      all()
        .filter(isFollowed)
        .map((ride) => ride.athleteId),
    )) {
      const imports = await importsFor(athleteId, true).catch(() => []);
      if (!isCurrent()) return;
      for (const ride of all().filter(isFollowed)) {
        if (ride.athleteId === athleteId) look(ride, imports);
      }
    }
  }

  async function follow(): Promise<void> {
    const own = visit;
    if (own.following) return;
    own.following = true;
    const isCurrent = checkOfVisit();
    while (isCurrent() && all().some(isFollowed)) {
      await lookAtAll(isCurrent);
      const left = isCurrent() ? all().filter(isFollowed) : [];
      if (own.followedMs >= PATIENCE_MS) for (const { id } of left) change(id, { problem: 'late' });
      else if (left.length > 0) {
        const pace = PACES_MS[Math.min(Math.floor(own.looks / LOOKS_A_PACE), 2)] ?? 0;
        own.looks += 1;
        own.followedMs += pace;
        await sleep(pace);
      }
    }
    own.following = false;
  }

  function goOn(): void {
    Object.assign(visit, { restUntil: 0, looks: 0, followedMs: 0 });
    void sendDue();
    void follow();
  }

  return {
    rides: held,
    importsFor,
    /** Goes on with what the phone keeps of a kind, as after a start and when the line is back. */
    async resume(kind: RideKind): Promise<void> {
      const isCurrent = checkOfVisit();
      const open = await kind.open();
      if (!isCurrent()) return;
      for (const { id } of open) kinds.set(id, kind);
      const isSending = ({ id }: Ride) => held.get().get(id)?.stage === 'sending';
      show(
        ...open
          .filter((ride) => !isSending(ride))
          .map((ride) => ({
            // A phone that was full, or an older version, may not have noted that it was sent.
            tries: 1,
            lostAt: Date.now() - UNLISTED_MS,
            ...ride,
            // What was stuck is tried anew, and what took the server long is looked at once more.
            ...(ride.stage !== 'refused' && NO_PROBLEM),
          })),
      );
      goOn();
    },
    /** What the user asks for: sends a ride, or looks again what has become of it. */
    push(kind: RideKind, id: string): void {
      const known = held.get().get(id);
      // One that was saved before may be sent anew.
      const ride = known && known.stage !== 'saved' ? known : kind.read(id);
      if (!ride || ride.stage === 'sending' || ride.stage === 'saved') return;
      kinds.set(id, kind);
      if (kind.isAwaited) visit.asked = id;
      ask(ride);
      goOn();
    },
    /** Sends all that was refused or stuck once more. */
    pushAll(): void {
      visit.presses += 1;
      for (const ride of all().filter(isUnsent)) ask(ride);
      goOn();
    },
    drop(id: string): void {
      const rides = new Map(held.get());
      rides.delete(id);
      held.set(rides);
    },
    /** Nothing of them concerns the next user. */
    clear(): void {
      visit = newVisit();
      stopTimer?.();
      kinds.clear();
      held.set(new Map());
    },
  };
}

export const outbox = createOutbox();

export const useRide = (id: string): Ride | undefined => useHeld(outbox.rides).get(id);
