// @vitest-environment node
import '#/backend/http/nodeXhr.fixture';
import equal from 'fast-deep-equal';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { persistAuthToken } from '#/backend/session/authSession';
import type { AtpWeek, CalendarDayExtra, ChartEntry } from '#/backend/types';
import { storeShownDays } from '#/calendar/data/shownDays';
import { draftOfParams } from '#/calendar/entries/events/eventDraft';
import { createEventSender } from '#/calendar/entries/events/sendEvent';
import type { MetricRow } from '#/calendar/entries/metrics/metricValues';
import { createMetricSender } from '#/calendar/entries/metrics/sendMetrics';
import { createNoteSender } from '#/calendar/entries/notes/sendNote';
import { createChartLoader } from '#/charts/dashboard/data/chartLoader';
import { addDays, dateTextOfDay, dayOfDateKey, phoneDay } from '#/locale/serverDay';
import type { Season } from '#/plan/model/plan';
import { readPlanOf, saveSeason } from '#/plan/screen/sendPlan';
import { editPlan, openPlan, setChoices } from '#/plan/wizard/changes';
import { newWizard } from '#/plan/wizard/wizard';
import { createJoin } from '#/shell/requests/joinChanges';
import { createAttachmentSender } from '#/workout/detail/summary/attachments/attachmentSender';
import { changeForm, newForm } from '#/workout/planning/form/formState';
import { createWorkoutSaver } from '#/workout/planning/form/saveWorkout';
import { randomFrom } from '../../sandbox/data/random';
import type { Sandbox } from '../../sandbox/server';
import { client, signIn } from '../../sandbox/testClient';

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
  const { startSandbox } = await import('../../sandbox/server');
  server.sandbox = await startSandbox({ port: 0, today: '2025-03-20' });
  const { url } = server.sandbox;
  const bases = { API_V1_URL: `${url}/api/v1`, SERVER_URL: `${url}/api/v1/mobile` };
  return { ...(await load<object>()), BASE_HOST: url, ...bases };
});

afterAll(() => server.sandbox.close());

// Thousands of requests: a busy machine may take a minute for what takes seconds elsewhere.
vi.setConfig({ testTimeout: 300_000 });

const ATHLETE = 101;

/** A workout that says so is done, and has a result that follows it. */
const HARD = 'Hard';
const TEXTS = ['', 'Easy', HARD];
/** What nobody types into the form itself. */
const THEIRS = 'Theirs';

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

const METRICS = [
  { metric_type_id: 1, name: 'Weight' },
  { metric_type_id: 3, name: 'Sleep Hours' },
] satisfies MetricRow[];
const METRICS_CHART = 7;

/** A body metric for each title, and another one for each text. */
const valuesOf = ({ title, text }: Typed) => [
  { metric_type_id: 1, value: String(40 + Number(title.replace(/\D+/, '')) / 10) },
  { metric_type_id: 3, value: String([...TEXTS, THEIRS].indexOf(text) + 5) },
];

/** Forms that were just opened, each with its press on "save", and how the server has what was typed. */
const forms = {
  notes: {
    open() {
      const { sendNote } = createNoteSender();
      return ({ date, title, text, hasPhotos }: Typed) => {
        const draft = { date, title, description: text, hidden: false };
        return sendNote(draft, hasPhotos ? photos : [], ATHLETE);
      };
    },
    stored: ({ title, text }: Typed) => ({ title, description: text }),
  },
  events: {
    open() {
      const sendEvent = createEventSender();
      return ({ date, title, text }: Typed) => {
        const draft = { ...draftOfParams({ date }), name: title, typeId: 3, description: text };
        return sendEvent(draft, ATHLETE, false);
      };
    },
    stored: ({ title, text }: Typed) => ({ name: title, description: text }),
  },
  workouts: {
    open() {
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
    stored: ({ title, text }: Typed) => ({ title, description: text || null }),
  },
  userMetrics: {
    open() {
      const sendMetrics = createMetricSender();
      return (typed: Typed) => {
        const set = { time: '', metrics: METRICS, values: valuesOf(typed) };
        return sendMetrics({ ...set, athleteId: ATHLETE, date: typed.date });
      };
    },
    stored: (typed: Typed) => ({ values: valuesOf(typed).map(({ value }) => Number(value)) }),
  },
  charts: {
    open() {
      const { add } = createChartLoader({ userId: ATHLETE });
      return async ({ title, text }: Typed) => {
        if (!(await add(METRICS_CHART, { title, text }))) throw new Error();
      };
    },
    stored: ({ title, text }: Typed) => ({ setting: { title, text: text || null } }),
  },
};
type Kind = keyof typeof forms;
const kinds = Object.keys(forms) as Kind[];
const hasFiles = (kind: Kind) => kind === 'notes' || kind === 'workouts';

type Entry = Record<string, unknown> & { kind: Kind; day?: string | null };

const says = (entry: Entry, kind: Kind, typed: Typed): boolean =>
  entry.kind === kind &&
  (!entry.day || entry.day === dayOfDateKey(typed.date)) &&
  Object.entries(forms[kind].stored(typed)).every(([name, value]) => equal(entry[name], value));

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

/** An answer that has nothing, where there is something. */
const none = async () => Response.json({ data: [] });

let random = randomFrom(0);
let isCalm = true;
/** How many of the requests are disturbed, and whether all reads say that there is nothing. */
let share = 0.5;
let isBlind = false;
let send: ReturnType<typeof client>;

beforeAll(async () => {
  const { sandbox } = server;
  const token = await signIn(sandbox, 'coach');
  await persistAuthToken(token);
  send = client(sandbox, token);
});
beforeEach(() => {
  vi.stubGlobal('fetch', (url: string, request: RequestInit) => {
    const ask = () => server.sandbox.ask(url.slice(server.sandbox.url.length), request);
    const isRead = request.method === 'GET';
    if (isBlind && isRead && !isCalm) return none();
    if (isCalm || random.chance(1 - share)) return ask();
    return random.pick(isRead ? [...faults, none] : faults)(ask);
  });
});

/** Presses until it is saved: the line is good in the end. */
async function pressUntilSaved(
  seed: number,
  press: () => Promise<unknown>,
  meanwhile: () => Promise<void>,
): Promise<void> {
  isCalm = false;
  const isSaved = () =>
    press().then(
      () => true,
      () => false,
    );
  for (let presses = 1; !(await isSaved()); presses += 1) {
    expect([seed, presses]).not.toEqual([seed, 9]);
    isCalm = true;
    await meanwhile();
    isCalm = presses > 4;
  }
  isCalm = true;
}

/** Two empty days for each test, so that none reads what others have left. */
let days: string[] = [];

async function readDays(): Promise<CalendarDayExtra[]> {
  const [from, to] = days;
  const path = `/mobile/calendar/user/${ATHLETE}?start_date=${from}&end_date=${to}`;
  return (await send('GET', path)).body.data;
}

async function showDays(): Promise<void> {
  const shown = await readDays();
  storeShownDays(
    ATHLETE,
    shown.map((extra) => ({ year: 1404, month: 1, day: 13, extra })),
  );
}

async function readValues(code: unknown): Promise<number[]> {
  const path = '/mobile/calendar/get-metric-by-unique-code';
  const { body } = await send('GET', `${path}?unique_code=${code}&user_id=${ATHLETE}`);
  const metrics: MetricRow[] = body.data.metrics;
  return metrics.flatMap(({ value }) => (value == null ? [] : Number(value)));
}

/** What such forms add, by its id. */
async function readEntries(kind: Kind): Promise<Map<unknown, Entry>> {
  if (kind === 'charts') {
    const { body } = await send('GET', `/mobile/chart/all-charts/user/${ATHLETE}?range=1`);
    const charts: ChartEntry[] = body.data;
    return new Map(charts.map(({ chart_id: id, setting }) => [id, { kind, id, setting }]));
  }
  const entries = new Map<unknown, Entry>();
  for (const { day, ...lists } of await readDays()) {
    for (const entry of lists[kind] ?? []) {
      const { id, unique_code: code } = entry as { id?: number; unique_code?: string };
      const values = code && (await readValues(code));
      entries.set(code ?? id, { kind, day, id, values, ...entry });
    }
  }
  return entries;
}

/** The server works all of them out for each reading. */
async function removeCharts(): Promise<void> {
  for (const id of (await readEntries('charts')).keys()) {
    await send('DELETE', `/mobile/chart/user-charts/${id}`);
  }
}

async function countFiles(kind: Kind, id: unknown): Promise<number> {
  if (!hasFiles(kind)) return 0;
  const one = kind.slice(0, -1);
  return (await send('GET', `/mobile/${one}/${id}`)).body.data[one].files.length;
}

test('a new entry stands there as it was typed last, and nothing of others is touched, whatever becomes of the requests', async () => {
  for (let seed = 1; seed <= 700; seed += 1) {
    random = randomFrom(seed);
    const kind = random.pick(kinds);
    days = [1, 2].map((at) => addDays('2025-04-01', seed * 2 + at));
    const type = () => ({
      date: dateTextOfDay(random.pick(days)),
      title: `${random.pick(['Lake', 'Hill'])} ${seed}`,
      text: random.pick(TEXTS),
    });
    share = random.pick([0.3, 0.5, 0.8]);
    if (kind === 'charts') await removeCharts();
    storeShownDays(ATHLETE, []);
    const hasPhotos = hasFiles(kind) && random.chance(0.3);
    let typed: Typed = { ...type(), hasPhotos };
    const pressed: Typed[] = [];
    const theirs = await readEntries(kind);
    /** Somebody adds the same, or what only looks like it. */
    const addOther = async (other: Partial<Typed>) => {
      const before = await readEntries(kind);
      await forms[kind].open()({ ...typed, ...other });
      for (const [id, entry] of await readEntries(kind)) if (!before.has(id)) theirs.set(id, entry);
    };
    const others = [{}, { text: THEIRS }, { hasPhotos: hasPhotos && kind !== 'notes' }];
    if (random.chance(0.6)) await addOther(random.pick(others));
    if (random.chance(0.3)) await showDays();

    const save = forms[kind].open();
    const press = () => {
      pressed.push(typed);
      return save(typed);
    };
    await pressUntilSaved(seed, press, async () => {
      if (random.chance(0.3)) await showDays();
      if (random.chance(0.3)) typed = { ...type(), hasPhotos };
      // Nobody can tell whose of two equal workouts is to get a result and files.
      const hasMore = kind === 'workouts' && (typed.text === HARD || hasPhotos);
      if (random.chance(0.5)) await addOther(hasMore ? { text: THEIRS } : random.pick(others));
    });

    const now = await readEntries(kind);
    const left = [...theirs.keys()].map((id) => [id, now.get(id)] as const);
    expect([seed, new Map(left)]).toEqual([seed, theirs]);
    const own = [...now].flatMap(([id, entry]) => (theirs.has(id) ? [] : [entry]));
    const strange = own.filter((entry) => !pressed.some((each) => says(entry, kind, each)));
    expect([seed, strange]).toEqual([seed, []]);
    const hasResult = kind === 'workouts' && typed.text === HARD;
    const saved = [...now.values()].filter(
      (entry) => says(entry, kind, typed) && (!hasResult || entry.athlete_outcome),
    );
    const counts = await Promise.all(saved.map(({ id }) => countFiles(kind, id)));
    const isWhole = counts.some((count) => count === (hasPhotos ? photos.length : 0));
    expect([seed, isWhole]).toEqual([seed, true]);
  }
});

test('a season that is built or changed loses nothing, whatever becomes of the requests', async () => {
  const readPlan = async () => (await send('GET', `/mobile/atp/user/${ATHLETE}`)).body.data;
  const addObjective = async () => {
    const { id, monitoring } = (await readPlan()).atp;
    const objectives = [...monitoring.objectives, { id: `${random()}`, title: THEIRS }];
    await send('PUT', `/mobile/atp/${id}/monitoring`, { ...monitoring, objectives });
  };
  share = 0.5;
  for (let seed = 1; seed <= 150; seed += 1) {
    random = randomFrom(seed);
    isBlind = false;
    const isNew = random.chance(0.3);
    if (isNew) await send('DELETE', `/mobile/atp/${(await readPlan()).atp.id}`);
    else await addObjective();
    const before = await readPlan();
    let count = before.atp?.monitoring.objectives.length ?? 0;

    const name = () => `${random.pick(['Lake', 'Hill'])} ${seed}`;
    const open = (season: Season | null, wizard = newWizard('', phoneDay())) =>
      setChoices(season ? editPlan(openPlan(wizard, season)) : wizard, { name: name() });
    let wizard = open(await readPlanOf(ATHLETE));
    const join = createJoin();
    const press = async () => {
      isBlind = random.chance(0.3);
      const sent = await saveSeason(wizard, ATHLETE, join);
      if (sent.clash || !sent.accepted) {
        // The user sees what stands there, and changes that.
        wizard = sent.clash ?? open(sent.season, wizard);
        throw new Error();
      }
    };
    await pressUntilSaved(seed, press, async () => {
      if (random.chance(0.3)) wizard = setChoices(wizard, { name: name() });
      if (!isNew && random.chance(0.3)) {
        await addObjective();
        count += 1;
      }
    });

    const { atp, weeks } = await readPlan();
    expect([seed, atp.name, atp.monitoring.objectives.length]).toEqual([seed, wizard.name, count]);
    const loads = (list: AtpWeek[]) => list.map(({ start_day, volume }) => [start_day, volume]);
    if (isNew) continue;
    expect([seed, atp.id, loads(weeks)]).toEqual([seed, before.atp.id, loads(before.weeks)]);
  }
});
