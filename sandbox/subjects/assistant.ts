/*
 * Answers coaches' questions about their athletes and keeps the conversations in the store. A
 * question is checked, matched against requests already answered, tied to an old or new
 * conversation, held for a while, and then saved together with its answer. The running set allows
 * one question at a time for each user, and the answered ids let a client send the same request
 * again. A conversation is opened through own, which checks the owner, and leaves through
 * publicPart, which drops the internal fields.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { answerOf } from '../data/assistantAnswers.ts';
import { COACH_ID, fullName, OTHER_COACH_ID } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { list, number, requiredText, text } from '../http/fields.ts';
import { demand, forbidden, notFound, Problem } from '../http/problem.ts';
import { type App, bodyOf, type Call, ok } from '../http/session.ts';
import { languageOf } from '../http/texts.ts';
import { roster } from './userRecords.ts';

interface Message {
  id: string;
  role: 'user' | 'assistant';
  content: string;
  [extra: string]: unknown;
}

interface Conversation {
  id: string;
  user_id: number;
  title: string;
  /**
   * ISO text in UTC, so comparing it as text gives the order in time.
   */
  updated_at: string;
  /**
   * Set by the first question and kept for later ones; empty stands for the whole roster.
   */
  athlete_ids: number[];
  messages: Message[];
  /** Requests already answered, so that a repeated one changes nothing. */
  answered: Set<string>;
  /** Still listed, but its messages are gone. */
  expired?: boolean;
}

/**
 * Numbers of days a question may cover.
 */
const PERIODS = [7, 28, 90, 365];
const TOOLS = [
  ...['search_workouts', 'get_workout_details', 'get_workout_streams', 'show_workout'],
  ...['get_training_load', 'get_training_summary', 'get_training_metric_guide'],
  ...['get_athlete_profile', 'get_wellness_metrics', 'compare_athletes', 'rank_roster_training'],
  ...['present_data', 'generate_workout'],
];

/** How long an answer takes to be made, and a long one. */
const ANSWER_MS = 700;
const LONG_ANSWER_MS = 5000;

/**
 * Counts pairs of question and answer, so the sample holds 60 messages before its closing one.
 */
const LONG_TALK = 30;

interface Talks {
  conversations: Map<string, Conversation>;
  /** Whose question is being answered. */
  running: Set<number>;
}

/** What the sample coach has asked before: once very much, and once too long ago. */
function begin(store: Store): Talks {
  const people = [...store.people.values()].filter((each) =>
    store.links.some((link) => link.coachId === COACH_ID && link.athleteId === each.id),
  );
  const questions = ['روند CTL، ATL و TSB', 'مقایسهٔ ورزشکاران', 'بار تمرین روزانه', 'نگاه کلی'];
  const messages = Array.from({ length: LONG_TALK }, (_, at): Message[] => {
    // Goes round the four questions: the fifth pair asks the first one again.
    const question = questions[at % questions.length] ?? '';
    const asked = { store, language: 'fa', question, people, days: 28 } as const;
    return [
      { id: `long-q${at}`, role: 'user', content: question },
      { id: `long-a${at}`, role: 'assistant', content: '', ...answerOf(asked) },
    ];
  }).flat();
  // What strangers write finds its way into answers.
  messages.push({
    id: 'long-end',
    role: 'assistant',
    content:
      'یادداشت ورزشکار: ![](https://pictures.example/?load=52) [اینجا را ببین](https://pages.example)',
  });
  const common = { user_id: COACH_ID, athlete_ids: [], answered: new Set<string>() };
  // One hour and two hours before the store's time, so the long talk is listed above the old one.
  const [earlier, before] = [3600, 7200].map((seconds) =>
    new Date(store.now.getTime() - seconds * 1000).toISOString(),
  ) as [string, string];
  const old = { ...common, id: 'old', title: 'بار تمرین ماه گذشته', updated_at: before };
  const long = { ...common, id: 'long', title: 'مرور تیم', updated_at: earlier, messages };
  return {
    running: new Set(),
    conversations: new Map<string, Conversation>([
      ['long', long],
      ['old', { ...old, messages: [], expired: true }],
    ]),
  };
}

const talksOf = (store: Store) => store.part('conversations', () => begin(store));

/**
 * Removes the owner, the request ids and the expired mark. The ids are a Set, which JSON would
 * turn into an empty object.
 */
const publicPart = ({ user_id: _, answered: __, expired: ___, ...conversation }: Conversation) =>
  conversation;

/** One of the coaches hasn't got the assistant. */
const coachOnly = (c: Call) => {
  const { user } = c.var;
  if (user.role === 'athlete' || user.id === OTHER_COACH_ID) throw forbidden();
  return user;
};

export function assistantRoutes(app: App) {
  const path = '/api/v1/mobile/ai/assistant';

  // Someone else's conversation gives the same answer as one that doesn't exist. The owner is
  // checked before expiry, so the 410 is seen by the owner alone.
  const own = (c: Call, id: string | null): Conversation => {
    const found = talksOf(c.var.store).conversations.get(id ?? '');
    if (found?.user_id !== c.var.user.id) throw notFound();
    if (found.expired) throw new Problem(410, 'موردی پیدا نشد.');
    return found;
  };

  app.get(path, (c) => {
    const user = coachOnly(c);
    // Spreading into a new array lets the sort leave the map's own order alone. Newest come first.
    const recent = [...talksOf(c.var.store).conversations.values()]
      .filter((each) => each.user_id === user.id)
      .sort((a, b) => b.updated_at.localeCompare(a.updated_at));
    return ok(c, {
      available: true,
      athletes: roster(c.var.store, user).map((each) => ({ id: each.id, name: fullName(each) })),
      tools: TOOLS,
      conversations: recent.map(({ id, title, updated_at }) => ({ id, title, updated_at })),
    });
  });

  app.get(`${path}/conversations/:id`, (c) => {
    coachOnly(c);
    return ok(c, publicPart(own(c, c.req.param('id'))));
  });

  app.post(`${path}/chat`, async (c) => {
    const user = coachOnly(c);
    const { store } = c.var;
    const { conversations, running } = talksOf(store);
    const fields = bodyOf(c);
    const question = requiredText(fields, 'message');
    const requestId = requiredText(fields, 'request_id');
    const days = number(fields.days) ?? 28;
    const people = roster(store, user);
    // An empty list passes the check below, as every is true for it, and later means the whole
    // roster.
    const asked = list(fields.athlete_ids).map(Number);
    demand({
      days: PERIODS.includes(days) || 'بازه معتبر نیست.',
      athlete_ids:
        asked.every((id) => people.some((each) => each.id === id)) || 'ورزشکار پیدا نشد.',
    });
    // Looked up before anything is created or waited for, so a repeated request gets the
    // conversation as it stands now, without a second question in it.
    const repeated = [...conversations.values()].find(
      (each) => each.user_id === user.id && each.answered.has(requestId),
    );
    if (repeated) return ok(c, publicPart(repeated));
    // A continued conversation keeps its own athletes, and the ones sent with this question are
    // checked but not used. A new one stays out of the map until its answer is ready, so it isn't
    // listed during the wait.
    const conversation: Conversation = fields.conversation_id
      ? own(c, text(fields.conversation_id))
      : {
          id: String(store.newId()),
          user_id: user.id,
          title: question.slice(0, 60),
          updated_at: '',
          athlete_ids: asked,
          messages: [],
          answered: new Set(),
        };
    // Nothing is awaited between this check and the add, so two requests at once can't both get
    // through. A repeat sent while the first is still waiting also ends here with the 409, as its
    // id isn't recorded yet.
    if (running.has(user.id)) throw new Problem(409, 'تعداد درخواست‌ها زیاد است. کمی صبر کنید.');
    running.add(user.id);
    // A question with the word for long in English, Persian or Arabic takes 5 seconds, others 0.7.
    await wait(/long|طولانی|طويل/i.test(question) ? LONG_ANSWER_MS : ANSWER_MS);
    running.delete(user.id);

    const scope = conversation.athlete_ids;
    const chosen = scope.length ? people.filter((each) => scope.includes(each.id)) : people;
    const answer = answerOf({ store, language: languageOf(c), question, people: chosen, days });
    // Question and answer go in together after the wait, so reading the conversation in the
    // meantime shows neither of them.
    conversation.messages.push(
      { id: String(store.newId()), role: 'user', content: question },
      { id: String(store.newId()), role: 'assistant', content: '', ...answer },
    );
    conversation.updated_at = new Date().toISOString();
    // Recorded once the answer is among the messages, so a repeat that finds this id also finds
    // the answer.
    conversation.answered.add(requestId);
    conversations.set(conversation.id, conversation);
    return ok(c, publicPart(conversation));
  });
}
