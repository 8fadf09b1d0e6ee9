// @vitest-environment node
import '#/backend/http/nodeXhr.fixture';
import { afterAll, expect, test, vi } from 'vitest';
import { persistAuthToken } from '#/backend/session/authSession';
import type { CalendarDayExtra } from '#/backend/types';
import { storeShownDays } from '#/calendar/data/shownDays';
import { draftOfParams } from '#/calendar/entries/events/eventDraft';
import { createEventSender } from '#/calendar/entries/events/sendEvent';
import { createNoteSender } from '#/calendar/entries/notes/sendNote';
import { dayOfDateKey } from '#/locale/serverDay';
import { randomFrom } from '../../../../sandbox/data/random';
import type { Sandbox } from '../../../../sandbox/server';
import { client, signIn } from '../../../../sandbox/testClient';
import { createAttachmentSender } from '../../detail/summary/attachments/attachmentSender';
import { changeForm, newForm } from './formState';
import { createWorkoutSaver } from './saveWorkout';

const server = vi.hoisted(() => ({}) as { sandbox: Sandbox });

vi.mock('#/platform/kv', async (load) => {
  const texts = new Map<string, string>();
  const asyncStore = {
    get: async (key: string) => texts.get(key) ?? null,
    set: async (key: string, text: string) => void texts.set(key, text),
    remove: async (key: string) => void texts.delete(key),
  };
  return { ...(await load<object>()), asyncStore };
});
vi.mock('#/backend/config', async (load) => {
  const { startSandbox } = await import('../../../../sandbox/server');
  server.sandbox = await startSandbox({ port: 0, today: '2025-03-20' });
  const { url } = server.sandbox;
  const bases = { API_V1_URL: `${url}/api/v1`, SERVER_URL: `${url}/api/v1/mobile` };
  return { ...(await load<object>()), BASE_HOST: url, ...bases };
});

afterAll(() => server.sandbox.close());

const ATHLETE = 101;
const DAYS = ['1404/1/13', '1404/1/14'] as const;

/** What the user has typed into a form. */
interface Typed {
  date: string;
  title: string;
  text: string;
}

/** Forms that were just opened, each with its press on "save". */
const forms = {
  notes() {
    const { sendNote } = createNoteSender();
    return ({ date, title, text }: Typed) =>
      sendNote({ date, title, description: text, hidden: false }, [], ATHLETE);
  },
  events() {
    const sendEvent = createEventSender();
    return ({ date, title, text }: Typed) => {
      const draft = { ...draftOfParams({ date }), name: title, typeId: 3, description: text };
      return sendEvent(draft, ATHLETE, false);
    };
  },
  workouts() {
    const save = createWorkoutSaver();
    const attach = createAttachmentSender();
    return ({ date, title, text }: Typed) => {
      const form = newForm({ route: 'add', workoutType: 1, date });
      const entry = { ...form.entry, minutes: 30 };
      const state = changeForm(form, { title, description: text, entry });
      return save({ state, athleteId: ATHLETE, files: [], attach, onUploaded() {} });
    };
  },
};
const kinds = Object.keys(forms) as (keyof typeof forms)[];

const lost = () => Promise.reject(new TypeError('cut off'));
const no = (status: number) => async () => Response.json({ message: 'No' }, { status });

/** What may become of a request on its way, and of its answer. */
const faults: ((ask: () => Promise<Response>) => Promise<Response>)[] = [
  lost,
  no(422),
  no(503),
  (ask) => ask().then(lost),
  (ask) => ask().then(no(504)),
  async () => new Response('<p>Sign in</p>'),
  (ask) => ask().then(() => new Response('<p>Sign in</p>')),
  (ask) => ask().then(() => Response.json({ status: 'success' })),
];

test('a new entry is stored once and as it was typed last, whatever becomes of the requests', async () => {
  const { sandbox } = server;
  const token = await signIn(sandbox, 'coach');
  await persistAuthToken(token);
  let random = randomFrom(0);
  let isCalm = true;
  vi.stubGlobal('fetch', (url: string, request: RequestInit) => {
    const ask = () => sandbox.ask(url.slice(sandbox.url.length), request);
    return isCalm || random.chance(0.5) ? ask() : random.pick(faults)(ask);
  });

  const send = client(sandbox, token);
  const range = `start_date=${dayOfDateKey(DAYS[0])}&end_date=${dayOfDateKey(DAYS[1])}`;
  const readDays = async (): Promise<CalendarDayExtra[]> =>
    (await send('GET', `/mobile/calendar/user/${ATHLETE}?${range}`)).body.data;
  const showDays = async () => {
    const days = await readDays();
    storeShownDays(
      ATHLETE,
      days.map((extra) => ({ year: 1404, month: 1, day: 13, extra })),
    );
  };
  const readEntries = async () =>
    (await readDays()).flatMap(({ day, ...lists }) =>
      kinds.flatMap((kind) => (lists[kind] ?? []).map((entry) => ({ kind, day, ...entry }))),
    );

  for (let seed = 1; seed <= 200; seed += 1) {
    random = randomFrom(seed);
    const kind = random.pick(kinds);
    const type = (): Typed => ({
      date: random.pick(DAYS),
      title: `${random.pick(['Lake', 'Hill'])} ${seed}`,
      text: random.pick(['', 'Easy', 'Hard']),
    });
    storeShownDays(ATHLETE, []);
    let typed = type();
    if (random.chance(0.5)) {
      // Somebody has added the same before, which the calendar shows.
      await forms[kind]()(typed);
      await showDays();
    }
    const before = await readEntries();

    const save = forms[kind]();
    const press = () =>
      save(typed).then(
        () => true,
        () => false,
      );
    isCalm = false;
    for (let presses = 1; !(await press()); presses += 1) {
      expect([seed, presses]).not.toEqual([seed, 9]);
      isCalm = presses > 4;
      if (random.chance(0.3)) await showDays();
      if (random.chance(0.5)) typed = type();
    }
    isCalm = true;

    const now = await readEntries();
    const isOld = (entry: (typeof now)[number]) =>
      before.some(({ kind: other, id }) => other === entry.kind && id === entry.id);
    expect([seed, now.filter(isOld)]).toEqual([seed, before]);
    const { date, title, text } = typed;
    const named = kind === 'events' ? { name: title } : { title };
    const description = kind === 'workouts' ? text || null : text;
    const stored = { kind, day: dayOfDateKey(date), ...named, description };
    expect([seed, now.filter((entry) => !isOld(entry))]).toMatchObject([seed, [stored]]);
  }
});
