import { addDays } from '../data/days.ts';
import type { Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { METRIC_OF, type Structure, TYPE_OF } from '../data/structures.ts';
import { blocksOf } from '../data/wishes.ts';
import { typeRecord } from '../data/workouts.ts';
import { list, number, requiredText, text } from '../http/fields.ts';
import { demand, forbidden, notFound } from '../http/problem.ts';
import { type App, bodyOf, type Call, ok } from '../http/session.ts';
import { languageOf } from '../http/texts.ts';
import { fullName, roster } from './userRecords.ts';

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
  updated_at: string;
  athlete_ids: number[];
  messages: Message[];
  /** Requests already answered, so that a repeated one changes nothing. */
  answered: Set<string>;
}

const PERIODS = [7, 28, 90, 365];
const TOOLS = ['get_training_load', 'list_workouts', 'draft_workout'];

const conversations = (store: Store) =>
  store.part('conversations', () => new Map<string, Conversation>());

const publicPart = ({ user_id: _, answered: __, ...conversation }: Conversation) => conversation;

const coachOnly = (c: Call) => {
  if (c.var.user.role === 'athlete') throw forbidden();
  return c.var.user;
};

const TEXTS = {
  fa: {
    answer: (count: number, days: number) =>
      `بار تمرین ${count} ورزشکار در ${days} روز گذشته را بررسی کردم. **کمترین تعادل** بالای جدول است.`,
    draft: 'یک پیش‌نویس تمرین هم آماده کردم؛ پیش از ذخیره آن را ببین.',
    title: 'بار تمرین',
    columns: ['ورزشکار', 'آمادگی', 'خستگی', 'تعادل', 'بار دوره'],
  },
  en: {
    answer: (count: number, days: number) =>
      `I looked at the training load of ${count} athletes over ${days} days. The **lowest form** is on top.`,
    draft: 'I also drafted a workout; have a look before you save it.',
    title: 'Training load',
    columns: ['Athlete', 'Fitness', 'Fatigue', 'Form', 'Load'],
  },
  ar: {
    answer: (count: number, days: number) =>
      `راجعت حمل التدريب لـ${count} من الرياضيين خلال ${days} يومًا. **أدنى جاهزية** في الأعلى.`,
    draft: 'أعددت أيضًا مسودة تمرين؛ اطّلع عليها قبل حفظها.',
    title: 'حمل التدريب',
    columns: ['الرياضي', 'اللياقة', 'الإرهاق', 'الجاهزية', 'الحمل'],
  },
};

const KEYS = ['athlete', 'ctl', 'atl', 'tsb', 'tss'];

/** Reads the load of the athletes in question and puts it in a table, a draft beside it on demand. */
function reply(c: Call, question: string, people: Person[], days: number): Message {
  const { store } = c.var;
  const words = TEXTS[languageOf(c)];
  const since = addDays(store.today, 1 - days);
  const rows = people.map((person) => {
    const load = store.load(person.id);
    const now = load.get(store.today);
    const period = [...load.values()].filter((day) => day.date >= since);
    const tss = Math.round(period.reduce((sum, day) => sum + day.tss, 0));
    return { athlete: fullName(person), ctl: now?.ctl, atl: now?.atl, tsb: now?.tsb, tss };
  });
  rows.sort((a, b) => (a.tsb ?? 0) - (b.tsb ?? 0));
  const [first] = people;
  const wantsWorkout = /workout|session|interval|تمرین بساز|طراحی|پیش‌نویس/i.test(question);
  const drafts = first && wantsWorkout ? [draft(store, first, question)] : [];
  const tools = drafts.length ? ['get_training_load', 'draft_workout'] : ['get_training_load'];
  return {
    id: String(store.newId()),
    role: 'assistant',
    content: [words.answer(people.length, days), ...(drafts.length ? [words.draft] : [])].join(
      '\n\n',
    ),
    blocks: [
      {
        id: 'load',
        type: 'table',
        title: words.title,
        x_key: 'athlete',
        value_keys: KEYS.slice(1),
        dataset: {
          columns: KEYS.map((key, index) => ({ key, label: words.columns[index] })),
          rows,
          coverage: {
            complete: true,
            total_samples: rows.length,
            included_samples: rows.length,
            aggregation: 'none',
            source: 'training_load',
          },
        },
      },
    ],
    workouts: drafts,
    sources: people.slice(0, 5).map((person) => ({
      id: `load-${person.id}`,
      athlete_id: person.id,
      athlete_name: fullName(person),
      tool: 'get_training_load',
      from: since,
    })),
    tools: tools.map((name) => ({ name, status: 'complete' })),
  };
}

function draft(store: Store, person: Person, question: string) {
  const metric = METRIC_OF[person.sport];
  const { blocks, title } = blocksOf(question, metric === 'percentOfFtp' ? 200 : 100);
  const structure: Structure = {
    primaryLengthMetric: 'duration',
    primaryIntensityMetric: metric,
    primaryIntensityTargetOrRange: 'range',
    structure: blocks,
  };
  return {
    id: String(store.newId()),
    kind: 'draft',
    athlete_id: person.id,
    athlete_name: fullName(person),
    workout: {
      title,
      description: '',
      workout_day: addDays(store.today, 1),
      workout_type: typeRecord(TYPE_OF[person.sport]),
      structure,
    },
    warnings: [],
  };
}

export function assistantRoutes(app: App) {
  const path = '/api/v1/mobile/ai/assistant';

  const own = (c: Call, id: string | null): Conversation => {
    const found = conversations(c.var.store).get(id ?? '');
    if (found?.user_id !== c.var.user.id) throw notFound();
    return found;
  };

  app.get(path, (c) => {
    const user = coachOnly(c);
    const recent = [...conversations(c.var.store).values()]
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

  app.post(`${path}/chat`, (c) => {
    const user = coachOnly(c);
    const { store } = c.var;
    const fields = bodyOf(c);
    const question = requiredText(fields, 'message');
    const requestId = requiredText(fields, 'request_id');
    const days = number(fields.days) ?? 28;
    const people = roster(store, user);
    const asked = list(fields.athlete_ids).map(Number);
    demand({
      days: PERIODS.includes(days) || 'بازه معتبر نیست.',
      athlete_ids:
        asked.every((id) => people.some((each) => each.id === id)) || 'ورزشکار پیدا نشد.',
    });
    const repeated = [...conversations(store).values()].find(
      (each) => each.user_id === user.id && each.answered.has(requestId),
    );
    if (repeated) return ok(c, publicPart(repeated));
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
    const scope = conversation.athlete_ids;
    const chosen = scope.length ? people.filter((each) => scope.includes(each.id)) : people;
    const message: Message = { id: String(store.newId()), role: 'user', content: question };
    conversation.messages.push(message, reply(c, question, chosen, days));
    conversation.updated_at = new Date().toISOString();
    conversation.answered.add(requestId);
    conversations(store).set(conversation.id, conversation);
    return ok(c, publicPart(conversation));
  });
}
