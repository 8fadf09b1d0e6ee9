/*
 * Runs ApiService calls with the HTTP sender replaced by prepared answers, and checks what
 * callers, subscribers and the usage tracker get to see. The sender and the tracker are spies
 * inside otherwise real modules, so a call still passes through its checks, its stored copies and
 * its change notices before it reaches the spy. Tables of operations drive the tests about one
 * rule, and single tests cover the odd cases. Stored copies are not wiped between tests, which is
 * why ids and forced reads are chosen with care. The last test ends the session that the others
 * need.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { HttpFailure, sendHttp } from '#/backend/http/client';
import { trackAcceptedOperation } from '#/backend/services/analytics';
import { subscribeAthleteData } from '#/backend/services/changeBus';
import { clearAuthSession, persistAuthToken } from '#/backend/session/authSession';
import { invalidateReadFreshness, trainingRead } from '#/backend/storage/offlineReads';
import { ApiService } from './apiService';
import type { Operation } from './calls.fixture';

// With spy set, the module keeps its real exports and wraps them. HttpFailure therefore stays the
// real class, while sendHttp can be told what to answer.
vi.mock('#/backend/http/client', { spy: true });
vi.mock('#/backend/services/analytics', { spy: true });

const send = vi.mocked(sendHttp);
/**
 * The answer stays in force until another one is set, so several calls in a row get the same body.
 * The HTTP status is fixed at 200, so a refusal told this way has to stand in the body.
 */
const serverSays = (data: unknown) =>
  void send.mockResolvedValue({ status: 200, headers: {}, length: 0, data });

/**
 * The failure carries no response as a fourth argument, unlike those built further down for 403,
 * 404 and 409.
 */
const noAnswer = () =>
  void send.mockRejectedValue(new HttpFailure('', 'ERR_NETWORK', { method: 'GET', url: '/' }));

/**
 * The cast lets a table pick the operation at run time. In exchange, the compiler does not compare
 * the arguments of a row with the signature of the call.
 */
const call = (operation: Operation, args: unknown[]): Promise<unknown> =>
  (ApiService[operation] as (...args: unknown[]) => Promise<unknown>)(...args);

// One token serves the whole run. The last test clears it, so a test added below that one would
// have to store a token again.
beforeAll(() => persistAuthToken('token-of-the-coach'));
// Clearing forgets the recorded calls but not the answer that was set, so the default answer has
// to be put back as well.
beforeEach(() => {
  vi.clearAllMocks();
  serverSays({ data: {} });
});

// The columns are operation, arguments, event name and event properties. The provider
// 'constructor' is there because plain objects inherit a property of that name: a careless lookup
// would find something, whereas the event has to say 'other'.
test.each<[Operation, unknown[], string, object?]>([
  ['saveWorkoutOutcome', [7, { method: 'quick' }], 'workout_feedback_saved', { method: 'quick' }],
  ['addWorkout', [{}], 'workout_created'],
  ['updateWorkout', [7, {}], 'workout_updated'],
  ['deleteWorkout', [7], 'workout_deleted'],
  ['uploadWorkoutFromCalendar', [{}], 'workout_file_uploaded', { file_type: 'fit' }],
  ['uploadTcxFromCalendar', [{}], 'workout_file_uploaded', { file_type: 'tcx' }],
  ['generateFromPrompt', [{}], 'ai_workout_generated'],
  ['assistantChat', [{}], 'assistant_message_sent'],
  ['addExerciseToWorkout', [5, {}], 'library_workout_scheduled'],
  ['getGarminToken', [3], 'integration_connect_started', { provider: 'garmin' }],
  ['getWahooAuthUrl', [3], 'integration_connect_started', { provider: 'wahoo' }],
  [
    'getCloudIntegrationAuthUrl',
    ['wahoo', 3],
    'integration_connect_started',
    { provider: 'wahoo' },
  ],
  [
    'getCloudIntegrationAuthUrl',
    ['polar', 3],
    'integration_connect_started',
    { provider: 'polar' },
  ],
  [
    'getCloudIntegrationAuthUrl',
    ['constructor', 3],
    'integration_connect_started',
    { provider: 'other' },
  ],
  ['calculateUserZones', [3, {}], 'zone_settings_saved', { action: 'calculate' }],
  ['updateAthleteOwnZoneLabels', [{}], 'zone_settings_saved', { action: 'labels' }],
  ['createAthleteZones', [3, {}], 'zone_settings_saved', { action: 'custom' }],
  ['createAtp', [{}], 'annual_plan_created'],
  ['updateAtp', [2, {}], 'annual_plan_updated', { section: 'plan' }],
  ['updateAtpWeek', [2, 5, 430], 'annual_plan_updated', { section: 'week' }],
  ['updateAtpMonitoring', [2, {}], 'annual_plan_updated', { section: 'monitoring' }],
  ['deleteAtp', [2], 'annual_plan_deleted'],
])('%s(%j) is counted as %s', async (operation, args, event, properties) => {
  const body = { data: {} };
  serverSays(body);
  await call(operation, args);
  expect(trackAcceptedOperation).toHaveBeenCalledExactlyOnceWith(event, body, properties);

  // Forgets the event counted a moment ago. Without this the check below would see the call from
  // the successful half.
  vi.clearAllMocks();
  noAnswer();
  await expect(call(operation, args)).rejects.toMatchObject({ code: 'ERR_NETWORK' });
  expect(trackAcceptedOperation).not.toHaveBeenCalled();
});

// The last column names the athletes whose listeners must run. Calls that carry no athlete id wake
// both 3 and 4, and the text '3' must reach the listener registered under the number 3.
test.each<[Operation, unknown[], number[]]>([
  ['calculateUserZones', [3, {}], [3]],
  ['updateZoneLabels', ['3', {}], [3]],
  ['createAthleteZones', [3, {}], [3]],
  ['updateSettingZone', [{}, 3], [3]],
  ['calculateAthleteOwnZones', [{}], [3, 4]],
  ['updateAthleteOwnZoneLabels', [{}], [3, 4]],
  ['createAthleteOwnZones', [{}], [3, 4]],
  ['applyWorkoutFtpRecommendation', [7], [3, 4]],
])('%s(%j) wakes who shows the zones of the athletes %j', async (operation, args, expected) => {
  // Gathers ids over the whole test and is not emptied between the calls, so each later check
  // covers the sum of what happened so far.
  const woken: number[] = [];
  const stops = [3, 4].map((id) => subscribeAthleteData(id, () => woken.push(id)));
  await call(operation, args);
  expect(woken).toEqual(expected);

  serverSays('');
  await call(operation, args);
  // Still the same list, so the second call has woken nobody.
  expect(woken).toEqual(expected);

  // The server may have saved it, though the answer was lost on the way.
  noAnswer();
  await expect(call(operation, args)).rejects.toThrow();
  // For a call without an athlete, the list is [3, 4] after the first answer and [3, 4, 3, 4]
  // here: the lost answer adds a second round.
  expect(woken).toEqual([...expected, ...expected]);
  for (const stop of stops) stop();
});

// The rows give the order in which the athlete is looked for. An id from the caller wins, so 3 is
// woken although the answer says 4. Next come user_id in the answer and user_id of its workout,
// and if there is none, both listeners run. The text '4' has to match the number 4.
test.each([
  ['the athlete named by the caller', 3, { data: { user_id: 4 } }, [3]],
  ['the athlete of the answer', undefined, { data: { user_id: '4' } }, [4]],
  ['the athlete of its workout', null, { data: { workout: { user_id: 4 } } }, [4]],
  ['everyone when nobody is named', undefined, { data: {} }, [3, 4]],
  ['nobody without an answer', 3, '', []],
])('an outcome wakes the views of %s', async (_who, userId, body, expected) => {
  const woken: number[] = [];
  const stops = [3, 4].map((id) => subscribeAthleteData(id, () => woken.push(id)));
  serverSays(body);
  await ApiService.saveWorkoutOutcome(7, { method: 'quick', status: 'completed' }, userId);
  // Clearing follows the same rule as saving, hence the doubled list below: an answer for athlete
  // 4 gives [4, 4].
  await ApiService.clearWorkoutOutcome(7, userId);
  expect(woken).toEqual([...expected, ...expected]);
  for (const stop of stops) stop();
});

// Some calls take a time limit from the caller and others keep their own: 9_000 is used by
// getWorkoutDay and analyzeHealthDocument, while getWorkoutData stays at 60_000. The two range
// calls ask the same address but wait 60 and 15 seconds. The second getWorkoutDay row is forced,
// as the row before it has just read workout 7.
test.each<[Operation, unknown[], number]>([
  ['getWorkoutDetails', [7], 15_000],
  ['getWorkoutDay', [7], 15_000],
  ['getWorkoutDay', [7, { force: true, timeout: 9_000 }], 9_000],
  ['getWorkoutData', [7, { timeout: 9_000 }], 60_000],
  ['calculateSelectedRange', [7, 3, 0, 9], 60_000],
  ['getSelectedRange', [7, 3, 0, 9], 15_000],
  ['getCharts', [3, {}], 120_000],
  ['recalculateTrainingMetrics', [2, 3, {}], 120_000],
  ['getRunningProfile', [3, {}], 120_000],
  ['analyzeHealthDocument', [{}], 120_000],
  ['analyzeHealthDocument', [{}, { timeout: 9_000 }], 9_000],
  ['uploadWorkoutFromCalendar', [{}], 120_000],
  ['addText', [{}], 120_000],
  ['updateProfileImage', [3, {}], 120_000],
  ['generateFromPrompt', [{}], 90_000],
  ['transcribePromptAudio', [{}], 60_000],
  ['assistantChat', [{}], 180_000],
  ['findCoachByMobile', ['0912'], 15_000],
])('%s(%j) gives up after %i ms', async (operation, args, timeout) => {
  // One body has to satisfy every row, so it holds both a workout with an id and an inner list.
  // Reads that miss their part reject the answer.
  serverSays({ data: { workout: { id: 7 }, data: [] } });
  await call(operation, args);
  expect(send.mock.lastCall?.[0].timeout).toBe(timeout);
});

// A bad id must be caught before an address is built from it. As a path segment, '..' would climb
// one level instead of naming a provider.
test.each<[Operation, unknown[], string]>([
  ['getWorkoutDay', [undefined], 'ID_MISSING'],
  ['deleteNotes', [''], 'ID_MISSING'],
  ['deleteLibrary', [null], 'ID_MISSING'],
  ['getAthleteZones', [Number.NaN], 'ID_MISSING'],
  ['getCloudIntegrationAuthUrl', ['..', 3], 'ID_MISSING'],
  ['updateProfile', [{}, '12a'], 'USER_ID_MISSING'],
  ['updateSettingZone', [{}, 0], 'USER_ID_MISSING'],
  ['getGarminToken', [undefined], 'USER_ID_MISSING'],
])('%s(%j) sends nothing', async (operation, args, code) => {
  // The complaint has to arrive as a rejected promise. A synchronous throw would leave call()
  // before expect could receive anything.
  await expect(call(operation, args)).rejects.toMatchObject({ code });
  expect(send).not.toHaveBeenCalled();
});

test('sport types come with their Persian names, whatever the form of the answer', async () => {
  serverSays({ data: { total: 1, data: { sportTypes: [{ id: 2 }] } } });
  const { data } = await ApiService.getEventTypes();
  // The list lay one level deeper, yet it comes out beside total. The inner data object may
  // remain, since toMatchObject ignores additional keys.
  expect(data).toMatchObject({ total: 1, sportTypes: [{ id: 2, persian_name: 'شنا' }] });
  serverSays({});
  expect(await ApiService.getEventTypes()).toEqual({ data: { sportTypes: [] } });
});

test('a stored copy reaches the caller once, before the fresh answer', async () => {
  serverSays({ data: { workout: { id: 8, title: 'old' } } });
  await ApiService.getWorkoutDay(8);
  serverSays({ data: { workout: { id: 8, title: 'new' } } });
  const titles: unknown[] = [];
  const onCached = (copy: { data?: { workout?: { title?: string | null } } | null }) =>
    titles.push(copy.data?.workout?.title);
  // The first read left 'old' on the phone. Force sends this one to the server all the same, and
  // onCached receives the copy meanwhile.
  const fresh = await ApiService.getWorkoutDay(8, { force: true, onCached });
  // A second run of onCached would make this list three long.
  expect([...titles, fresh.data?.workout?.title]).toEqual(['old', 'new']);
});

test.each<[string, unknown]>([
  ['refuses', { success: false, message: 'Busy' }],
  ['refuses with a status of its own', { status: 404, message: 'Busy' }],
  ['holds nothing', { data: null }],
  ['is empty', ''],
])('what the phone knows outlives an answer that %s', async (_, odd) => {
  // One body serves four different reads, each of which looks for its own part in it.
  const known = { data: { user: { id: 3 }, athletes: [{ id: 4 }], workout: { id: 8 } } };
  const days = { data: [{ workouts: [] }] };
  // As a tuple it can be spread into the three leading parameters; a plain array would not
  // type-check there.
  const range = [3, '2025-03-01', '2025-03-31'] as const;
  const reads: [unknown, (force: boolean) => Promise<unknown>][] = [
    [known, (force) => ApiService.getMe({ force })],
    [known, (force) => ApiService.getAthletes({ force })],
    [known, (force) => ApiService.getAthleteHome(3, { force })],
    [known, (force) => ApiService.getWorkoutDay(8, { force })],
    [days, (force) => ApiService.getCalenderEvents(...range, { force })],
  ];
  for (const [body, read] of reads) {
    serverSays(body);
    await read(true);
    // Marks the copy as stale, so that the next unforced read turns to the server and meets the
    // odd answer instead of being served from the phone at once.
    invalidateReadFreshness();
    serverSays(odd);
    expect(await read(false)).toEqual(body);
    // A forced read does not fall back on the copy. The failure has status 502 although the HTTP
    // status was 200, even where the body names 404.
    await expect(read(true)).rejects.toMatchObject({ status: 502 });
  }
});

// Each name must equal the one the call uses for its stored copy, for example events:4:a:b for
// athlete 4 from 'a' to 'b'. Otherwise the planted copy would not be the one being read.
test.each<[string, () => Promise<unknown>, (() => unknown)?]>([
  ['me', () => ApiService.getMe()],
  ['athletes', () => ApiService.getAthletes()],
  ['home:4', () => ApiService.getAthleteHome(4), () => ApiService.keptAthleteHome(4)],
  ['workout:9', () => ApiService.getWorkoutDay(9), () => ApiService.keptWorkoutDay(9)],
  ['library', () => ApiService.getAllLibrary(), () => ApiService.keptLibrary()],
  ['events:4:a:b', () => ApiService.getUserEventsInRange(4, 'a', 'b')],
  ['calendar:4:a:b', () => ApiService.getCalenderEvents(4, 'a', 'b')],
])('a copy of %s without what was asked for is none', async (name, read, kept) => {
  // Plants an answer without the wanted part under that name. With the network gone afterwards,
  // this copy is all the phone could offer.
  await trainingRead(name, async () => ({ data: {} }), undefined, { force: true });
  noAnswer();
  await expect(read()).rejects.toMatchObject({ code: 'ERR_NETWORK' });
  expect(kept?.()).toBeUndefined();
});

// A list call turns a refusal into an error that carries the server's message. The search by
// mobile number hands the same body back, because the refusal is its result.
test('a refusal is an answer only to who asks whether somebody is there', async () => {
  serverSays({ success: false, message: 'Busy' });
  const busy = { message: 'Busy', status: 502 };
  await expect(ApiService.listComparisons(3)).rejects.toMatchObject(busy);
  await expect(ApiService.getRecommendedCoaches()).rejects.toMatchObject(busy);
  expect(await ApiService.searchAssistantCoachByMobile('0912')).toMatchObject({ message: 'Busy' });
});

// The second column is the least that counts as an answer. An empty list will do, and for the
// count of unread notices the number alone is enough.
test.each<[string, object, () => Promise<unknown>]>([
  ['charts', { data: [] }, () => ApiService.getCharts(3, {}, { force: true })],
  ['records', { data: { data: [] } }, () => ApiService.getRecordHistory(3, {}, { force: true })],
  ['templates', { data: { charts: {} } }, () => ApiService.getDefaultCharts()],
  ['comparisons', { data: { items: [] } }, () => ApiService.listComparisons(3)],
  ['folders', { data: [] }, () => ApiService.getAllLibrary()],
  ['days', { data: [] }, () => ApiService.getCalenderEvents(3, 'a', 'b', { copy: false })],
  ['values', { data: { metrics: [] } }, () => ApiService.getMetricDay(3, 'a')],
  ['notices', { data: { notifications: [], unread_count: 0 } }, () => ApiService.getNotification()],
  ['unread notices', { data: { unread_count: 0 } }, () => ApiService.getNotification(1, true)],
])('without a list nobody knows which %s there are', async (_, none, read) => {
  serverSays({ data: { total: 0 } });
  await expect(read()).rejects.toMatchObject({ status: 502 });
  serverSays(none);
  expect(await read()).toEqual(none);
});

// A status given as the word 'success' is no refusal, unlike the number 404 in an earlier table.
test('an athlete without assistants may have no list of them', async () => {
  serverSays({ status: 'success', data: {} });
  expect(await ApiService.getAthleteAssistantCoaches(3)).toMatchObject({ data: {} });
});

// Having no plan is a normal state, so a null, absent or empty atp counts. Text in its place, a
// refusal or a body that is no object does not.
test.each<[string, unknown, boolean]>([
  ['no plan', { data: { atp: null, weeks: [] } }, true],
  ['no plan, in fewer words', { data: { data: { weeks: [] } } }, true],
  ['an empty plan', { data: { atp: [], weeks: [] } }, true],
  ['a plan', { data: { atp: { id: 4 }, weeks: [] } }, true],
  ['nothing', { data: {} }, true],
  ['nothing at all', { data: null }, true],
  ['what is no plan', { data: { atp: 'none', weeks: [] } }, false],
  ['a refusal', { success: false, data: { atp: null } }, false],
  ['a web page', '<html>', false],
])('the answer about an annual plan that holds %s counts: %s %s', async (_, body, counts) => {
  serverSays(body);
  const plan = ApiService.getAtpForUser(3);
  // An accepted body comes back unchanged, so callers still meet each of these forms.
  if (counts) expect(await plan).toEqual(body);
  else await expect(plan).rejects.toMatchObject({ status: 502 });
});

test('the calls that link coaches leave what was read in place', async () => {
  await ApiService.getWorkoutDetails(9);
  // Counts by the end of the address, because the coach calls pass through the same spy.
  const reads = () => send.mock.calls.filter(([{ url }]) => url.endsWith('/9/details')).length;
  await ApiService.sendCoachRequest(3);
  await ApiService.getWorkoutDetails(9);
  // Sending a coach request left the copy fresh, so the second read made no request. Removing an
  // assistant makes it stale, and the count rises to 2.
  expect(reads()).toBe(1);
  await ApiService.removeAssistantCoach(8);
  await ApiService.getWorkoutDetails(9);
  expect(reads()).toBe(2);
});

// A 404 on a delete means the wanted state is already reached, so the call resolves. A 403 leaves
// the note in place and has to fail.
test('what is gone already can be deleted once more', async () => {
  const answer = (status: number) => {
    const request = { method: 'DELETE', url: '/' } as const;
    const response = { status, headers: {}, data: {} };
    send.mockRejectedValue(new HttpFailure('', 'ERR_BAD_REQUEST', request, response));
  };
  answer(404);
  await expect(ApiService.deleteNotes(7)).resolves.toBeDefined();
  answer(403);
  await expect(ApiService.deleteNotes(7)).rejects.toMatchObject({ status: 403 });
});

test('the calls that link coaches fail like others, and need a session', async () => {
  const response = { status: 409, headers: {}, data: { message: 'Has a coach' } };
  const request = { method: 'POST', url: '/' } as const;
  // The message in the response has to win over 'Request failed', the text of the failure itself.
  send.mockRejectedValue(new HttpFailure('Request failed', 'ERR_BAD_REQUEST', request, response));
  const hasCoach = { message: 'Has a coach' };
  await expect(ApiService.sendAthleteCoachRequest(5)).rejects.toMatchObject(hasCoach);
  // The same refusal under HTTP 200 must reject as well, while findCoachByMobile returns it for
  // the caller to read.
  serverSays({ success: false, ...hasCoach });
  await expect(ApiService.sendAthleteCoachRequest(5)).rejects.toMatchObject(hasCoach);
  expect(await ApiService.findCoachByMobile('0912')).toMatchObject(hasCoach);
  // Forgets the requests made so far, so the last check speaks of the time after the session
  // ended.
  send.mockClear();
  await clearAuthSession();
  await expect(ApiService.findCoachByMobile('0912')).rejects.toMatchObject({
    code: 'AUTH_SESSION_MISSING',
  });
  expect(send).not.toHaveBeenCalled();
});
