import equal from 'fast-deep-equal';
import { ApiService } from '#/backend/api/apiService';
import { answerRecord, listIn, recordsOf } from '#/backend/api/readers';
import { getHttpStatus } from '#/backend/http/errors';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { createHeld } from '#/backend/store/held';
import { hasId, sameId, toggleId } from '#/backend/store/ids';
import { getState } from '#/backend/store/store';
import type {
  Answer,
  AssistantBootstrap,
  AssistantChatRequest,
  AssistantConversation,
  AssistantConversationSummary,
  AssistantMessage,
  Id,
} from '#/backend/types';
import type { LocaleCode } from '#/locale/translate';
import { appFront, untilAppActive } from '#/platform/appState';
import { randomUuid } from '#/platform/uuid';
import { athleteName } from '#/shell/chrome/athleteName';
import { leaveEndedSession } from '#/shell/requests/endedSession';

export const PERIODS = [7, 28, 90, 365] as const;

type Refusal = 'forbidden' | 'expired' | 'refused';

export interface Trouble {
  /** After a refusal the same request would only be refused again. */
  code: Refusal | 'inProgress' | 'answerFailed' | 'loadFailed';
  /** Why the server refuses the question. */
  reason?: string;
  /** The stored conversation that couldn't be opened. */
  opening?: AssistantConversationSummary;
}

interface OpenConversation extends AssistantConversation {
  athlete_ids: number[];
  messages: AssistantMessage[];
}

export interface TalkState {
  bootstrap?: AssistantBootstrap;
  conversation?: OpenConversation;
  /** For the next conversation; empty means everybody. */
  athleteIds: readonly Id[];
  days: number;
  /** The question on its way, or the last one that failed. */
  pending?: AssistantChatRequest;
  sending: boolean;
  loading: boolean;
  trouble?: Trouble;
}

type Calls = Pick<
  typeof ApiService,
  'assistantBootstrap' | 'assistantConversation' | 'assistantChat'
>;

const refusals: Record<number, Refusal> = {
  403: 'forbidden',
  404: 'expired',
  410: 'expired',
  422: 'refused',
};

/** The athletes are called as in the coach's own list, which tells those of one name apart. */
function readBootstrap(answer: Answer<AssistantBootstrap> | null): AssistantBootstrap | undefined {
  const bootstrap = answerRecord(answer);
  const roster = getState().header?.athletes ?? [];
  const athletes = recordsOf(bootstrap?.athletes).map((athlete) => {
    const known = roster.find(({ id }) => sameId(id, athlete.id));
    return { ...athlete, name: known ? athleteName(known) : athlete.name };
  });
  return bootstrap && { ...bootstrap, athletes };
}

/**
 * An answer brings all messages anew: those that are the same as `before` are still drawn. Only an
 * empty list of athletes means everybody, so whatever else is named stays in it.
 */
function readConversation(
  answer: Answer<AssistantConversation> | null,
  before?: OpenConversation,
): OpenConversation {
  const conversation = answerRecord(answer);
  if (!conversation || !listIn(conversation.messages)) throw new Error('No conversation.');
  const messages = recordsOf<AssistantMessage>(conversation.messages).map((message, at) => {
    const known = before?.messages[at];
    return known && equal(known, message) ? known : message;
  });
  const ids = conversation.athlete_ids ?? [];
  return { ...conversation, messages, athlete_ids: [listIn<number>(ids) ?? ids].flat() };
}

/**
 * All that is said between a coach and the assistant, without its looks. It outlives its screen: an
 * answer may take minutes, and a draft leads to other screens.
 */
export function createTalk(calls: Calls = ApiService, front = appFront) {
  const state = createHeld<TalkState>({
    athleteIds: [],
    days: 28,
    sending: false,
    loading: false,
  });
  /** What is being typed: beside the rest, so that a key press concerns nothing else. */
  const text = createHeld('');
  const isSameSession = captureAuthSessionScope();
  let generation = 0;

  const change = (part: Partial<TalkState>) => state.set({ ...state.get(), ...part });
  const isBusy = () => state.get().sending || state.get().loading;

  /** Whatever was asked for before counts no more. */
  function begin(): () => boolean {
    generation += 1;
    const own = generation;
    return () => own === generation && isSameSession();
  }

  /** A question without an answer goes back to where it was typed. */
  function giveBackQuestion(): void {
    const { pending } = state.get();
    if (pending) text.set([pending.message, text.get()].filter(Boolean).join('\n'));
  }

  async function load(): Promise<void> {
    const isCurrent = begin();
    change({ loading: true, sending: false, trouble: undefined });
    try {
      const bootstrap = readBootstrap(await calls.assistantBootstrap());
      if (!bootstrap) throw new Error('No start data.');
      if (isCurrent()) change({ bootstrap, loading: false });
    } catch (failure) {
      if (!isCurrent() || (await leaveEndedSession(failure)) || !isCurrent()) return;
      const code = getHttpStatus(failure) === 403 ? 'forbidden' : 'loadFailed';
      change({ loading: false, trouble: { code } });
    }
  }

  /** The roster may have changed since the last look; what is being done has precedence. */
  async function refresh(): Promise<void> {
    const own = generation;
    const answer = await calls.assistantBootstrap().catch(() => null);
    const bootstrap = readBootstrap(answer);
    if (!bootstrap || own !== generation || !isSameSession()) return;
    if (!equal(bootstrap, state.get().bootstrap)) change({ bootstrap });
  }

  function show(conversation: OpenConversation): void {
    const { bootstrap } = state.get();
    const { id, title, updated_at } = conversation;
    const others = recordsOf(bootstrap?.conversations).filter(
      (each) => String(each.id) !== String(id),
    );
    change({
      conversation,
      bootstrap: { ...bootstrap, conversations: [{ id, title, updated_at }, ...others] },
      pending: undefined,
      sending: false,
    });
  }

  /** Phones cut the requests of an app that was left: such a one is sent again by itself. */
  async function post(pending: AssistantChatRequest): Promise<void> {
    const isCurrent = begin();
    change({ pending, sending: true, trouble: undefined });
    let left = false;
    const stop = front.subscribe((active) => {
      left ||= !active;
    });
    try {
      const answer = await calls.assistantChat(pending);
      const conversation = readConversation(answer, state.get().conversation);
      if (isCurrent()) show(conversation);
    } catch (failure) {
      if (!isCurrent()) return;
      const status = getHttpStatus(failure);
      if (left && status === undefined) {
        await untilAppActive(front);
        if (isCurrent()) await post(pending);
        return;
      }
      if ((await leaveEndedSession(failure, { overForms: true })) || !isCurrent()) return;
      const code =
        refusals[status ?? 0] ?? (status === 409 ? ('inProgress' as const) : 'answerFailed');
      const reason = code === 'refused' ? extractApiErrorMessage(failure, '') : '';
      change({ sending: false, trouble: { code, ...(reason && { reason }) } });
    } finally {
      stop();
    }
  }

  return {
    state,
    text,
    load,
    /** For a screen that opens. */
    look(): void {
      if (isBusy()) return;
      void (state.get().bootstrap ? refresh() : load());
    },
    chooseAthletes: (athleteIds: readonly Id[]) => change({ athleteIds }),
    /** Whoever has left the coach since goes from the choice: nobody could take such an athlete out of it. */
    toggleAthlete(id: Id): void {
      const { athleteIds, bootstrap } = state.get();
      const listed = recordsOf(bootstrap?.athletes).map((athlete) => athlete.id);
      const left = athleteIds.filter((each) => hasId(listed, each));
      change({ athleteIds: toggleId(left, id) });
    },
    choosePeriod: (days: number) => change({ days }),
    /** Asks what was typed, or what was said. */
    async send(locale: LocaleCode, said?: string): Promise<void> {
      const { bootstrap, conversation, athleteIds, days, pending } = state.get();
      const message = (said ?? text.get()).trim();
      if (isBusy() || pending || !bootstrap?.available || !message) return;
      if (said === undefined) text.set('');
      const scope = conversation ? conversation.athlete_ids : athleteIds;
      await post({
        message,
        request_id: randomUuid(),
        ...(conversation && { conversation_id: conversation.id }),
        athlete_ids: scope.map(Number),
        days,
        locale,
      });
    },
    async retry(): Promise<void> {
      const { pending } = state.get();
      if (pending && !isBusy()) await post(pending);
    },
    /** The conversation at hand stays until the other one is there. */
    async open(opening: AssistantConversationSummary): Promise<void> {
      if (isBusy()) return;
      const isCurrent = begin();
      giveBackQuestion();
      change({ loading: true, pending: undefined, trouble: undefined });
      try {
        const conversation = readConversation(await calls.assistantConversation(opening.id));
        if (!isCurrent()) return;
        change({ conversation, athleteIds: conversation.athlete_ids, loading: false });
      } catch (failure) {
        if (!isCurrent()) return;
        if ((await leaveEndedSession(failure, { overForms: true })) || !isCurrent()) return;
        const refusal = refusals[getHttpStatus(failure) ?? 0];
        const code = refusal && refusal !== 'refused' ? refusal : 'loadFailed';
        change({ loading: false, trouble: { code, opening } });
      }
    },
    /** A new conversation about the same athletes and days. */
    async reset(): Promise<void> {
      if (isBusy()) return;
      if (!state.get().bootstrap) return load();
      begin();
      giveBackQuestion();
      change({ conversation: undefined, pending: undefined, trouble: undefined });
    },
  };
}

export type Talk = ReturnType<typeof createTalk>;
