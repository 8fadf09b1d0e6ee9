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

/** A workout that says so is done, and has a result that follows it. */
const HARD = 'Hard';

/** What the user has typed into a form. */
interface Typed {
  date: string;
  title: string;
  text: string;
  hasPhotos: boolean;
}

const photos = ['map', 'profile'].map((path) => {
  const blob = new Blob([path], { type: 'image/png' });
  return { name: `${path}.png`, type: blob.type, path, size: blob.size, blob };
});

/** Forms that were just opened, each with its press on "save". */
const forms = {
  notes() {
    const { sendNote } = createNoteSender();
    return ({ date, title, text, hasPhotos }: Typed) => {
      const draft = { date, title, description: text, hidden: false };
      return sendNote(draft, hasPhotos ? photos : [], ATHLETE);
    };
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
    let left = photos;
    const onUploaded = (file: object) => {
      left = left.filter((each) => each !== file);
    };
    return ({ date, title, text, hasPhotos }: Typed) => {
      const form = newForm({ route: 'add', workoutType: 1, date });
      const mode = text === HARD ? 'completed' : 'planned';
      const entry = { ...form.entry, minutes: 30, mode } as const;
      const state = changeForm(form, { title, description: text, entry });
      const files = hasPhotos ? left : [];
      return save({ state, athleteId: ATHLETE, files, attach, onUploaded });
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

test('a new entry stands there as it was typed last, and nothing of others is touched, whatever becomes of the requests', async () => {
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
    new Map(
      (await readDays()).flatMap(({ day, ...lists }) =>
        kinds.flatMap((kind) =>
          (lists[kind] ?? []).map((entry) => [`${kind} ${entry.id}`, { kind, day, ...entry }]),
        ),
      ) as [string, Record<string, unknown>][],
    );

  const countFiles = async (kind: keyof typeof forms, id: unknown): Promise<number> => {
    const one = kind.slice(0, -1);
    return kind === 'events'
      ? 0
      : (await send('GET', `/mobile/${one}/${id}`)).body.data[one].files.length;
  };

  for (let seed = 1; seed <= 300; seed += 1) {
    random = randomFrom(seed);
    const kind = random.pick(kinds);
    const type = () => ({
      date: random.pick(DAYS),
      title: `${random.pick(['Lake', 'Hill'])} ${seed}`,
      text: random.pick(['', 'Easy', HARD]),
    });
    storeShownDays(ATHLETE, []);
    const hasPhotos = kind !== 'events' && random.chance(0.3);
    let typed: Typed = { ...type(), hasPhotos };
    const pressed: Typed[] = [];
    const others = await readEntries();
    /** Somebody adds the same, or what only looks like it. */
    const addOther = async (text = typed.text) => {
      const [wasCalm, before] = [isCalm, await readEntries()];
      isCalm = true;
      await forms[kind]()({ ...typed, text });
      for (const [id, entry] of await readEntries()) if (!before.has(id)) others.set(id, entry);
      isCalm = wasCalm;
    };
    if (random.chance(0.5)) await addOther(random.pick([typed.text, 'Theirs']));
    if (random.chance(0.3)) await showDays();

    const save = forms[kind]();
    const press = () => {
      pressed.push(typed);
      return save(typed).then(
        () => true,
        () => false,
      );
    };
    isCalm = false;
    for (let presses = 1; !(await press()); presses += 1) {
      expect([seed, presses]).not.toEqual([seed, 9]);
      isCalm = presses > 4;
      if (random.chance(0.3)) await showDays();
      if (random.chance(0.3)) typed = { ...type(), hasPhotos };
      if (random.chance(0.2)) await addOther('Theirs');
    }
    isCalm = true;

    const now = await readEntries();
    expect([seed, new Map([...others.keys()].map((id) => [id, now.get(id)]))]).toEqual([
      seed,
      others,
    ]);
    const says = (entry: Record<string, unknown>, { date, title, text }: Typed) =>
      entry.kind === kind &&
      entry.day === dayOfDateKey(date) &&
      (entry.name ?? entry.title) === title &&
      (entry.description ?? '') === text;
    const own = [...now].flatMap(([id, entry]) => (others.has(id) ? [] : [entry]));
    expect([seed, own.filter((entry) => !pressed.some((each) => says(entry, each)))]).toEqual([
      seed,
      [],
    ]);
    const hasResult = kind === 'workouts' && typed.text === HARD;
    const isOwn = hasResult || hasPhotos;
    const saved = (isOwn ? own : [...now.values()]).filter((entry) => says(entry, typed));
    const whole = saved.filter((entry) => !hasResult || entry.athlete_outcome);
    const counts = await Promise.all(whole.map(({ id }) => countFiles(kind, id)));
    expect([seed, counts.some((count) => count === (hasPhotos ? photos.length : 0))]).toEqual([
      seed,
      true,
    ]);
  }
});
