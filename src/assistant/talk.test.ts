// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { GET_PROFILE, RESET_HEADER } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { type Sandbox, startSandbox } from '../../sandbox/server';
import { type Send, signedInAs } from '../../sandbox/testClient';
import { createTalk, type Talk } from './talk';

vi.mock('#/shell/requests/endedSession', () => ({ leaveEndedSession: async () => false }));

let sandbox: Sandbox;
let send: Send;
let talk: Talk;
/** Loses the line for the next request, after the server has done its work. */
let loseAnswer = false;
const front = { active: true, tell: (_active: boolean): void => undefined };

beforeAll(async () => {
  sandbox = await startSandbox({ port: 0, today: '2025-03-20' });
  send = await signedInAs(sandbox, 'coach');
});
afterAll(() => sandbox.close());

async function ask(method: string, path: string, body?: object) {
  const { status, body: data } = await send(method, `/mobile/ai/assistant${path}`, body);
  if (loseAnswer) {
    loseAnswer = false;
    throw new Error('Network Error');
  }
  if (status >= 400) throw Object.assign(new Error(), { response: { status, data } });
  return data;
}

const calls = {
  assistantBootstrap: () => ask('GET', ''),
  assistantConversation: (id: unknown) => ask('GET', `/conversations/${id}`),
  assistantChat: (request: object) => ask('POST', '/chat', request),
};

async function begin(own: Parameters<typeof createTalk>[0] = calls): Promise<void> {
  talk = createTalk(own, {
    isActive: () => front.active,
    subscribe(listener) {
      front.tell = listener;
      return () => undefined;
    },
  });
  await talk.load();
}
beforeEach(() => begin());

const now = () => talk.state.get();
const said = () => now().conversation?.messages?.map(({ role, content }) => [role, content]) ?? [];
const questions = () => said().flatMap(([role, content]) => (role === 'user' ? [content] : []));
const listed = () => now().bootstrap?.conversations?.map(({ id }) => id) ?? [];

test('athletes without a name or of one name are told apart as in the coach’s list', async () => {
  const athletes = [
    { id: 102, full_name: 'Ali · 0011' },
    { id: 103, full_name: '', mobile: '09120000012' },
  ];
  dispatch({ type: GET_PROFILE, payload: { athletes } });
  await talk.load();
  const named = now().bootstrap?.athletes?.map(({ id, name }) => [id, name]);
  expect(named).toContainEqual([102, 'Ali · 0011']);
  expect(named).toContainEqual([103, '09120000012']);
  expect(named).toContainEqual([101, 'سارا محمدی']);
  dispatch({ type: RESET_HEADER });
});

test('a talk goes on with its athletes, and its messages stay the same records', async () => {
  talk.chooseAthletes([102]);
  talk.text.set('  How is he?  ');
  const first = talk.send('en');
  expect(now()).toMatchObject({ sending: true, pending: { message: 'How is he?', days: 28 } });
  expect(talk.text.get()).toBe('');
  // Neither a second question nor another conversation comes between.
  await talk.send('en', 'And she?');
  await talk.open({ id: 'long' });
  await first;
  const { conversation } = now();
  talk.chooseAthletes([]);
  talk.choosePeriod(7);
  talk.text.set('typed');
  await talk.send('en', 'And now?');
  expect(questions()).toEqual(['How is he?', 'And now?']);
  expect(now()).toMatchObject({ sending: false, conversation: { athlete_ids: [102] } });
  expect(now().conversation?.messages?.[1]).toBe(conversation?.messages?.[1]);
  expect(talk.text.get()).toBe('typed');
  expect(listed().filter((id) => id === conversation?.id)).toHaveLength(1);
  expect(listed()[0]).toBe(conversation?.id);
});

test('a question whose answer was lost is asked once, however often it is sent', async () => {
  loseAnswer = true;
  await talk.send('en', 'Anything new?');
  expect(now()).toMatchObject({ trouble: { code: 'answerFailed' }, sending: false });
  const { pending } = now();
  talk.choosePeriod(365);
  await talk.send('en', 'Something else');
  expect(now().pending).toBe(pending);
  await talk.retry();
  expect(questions()).toEqual(['Anything new?']);
  expect(now().pending).toBeUndefined();
});

test('an app that was left meanwhile asks again by itself once it is back', async () => {
  loseAnswer = true;
  const asked = talk.send('en', 'Another question');
  front.active = false;
  front.tell(false);
  await vi.waitFor(() => expect(loseAnswer).toBe(false), 20_000);
  expect(now().sending).toBe(true);
  front.active = true;
  await vi.waitFor(() => {
    front.tell(true);
    expect(now().sending).toBe(false);
  }, 20_000);
  await asked;
  expect(questions()).toEqual(['Another question']);
  expect(now().trouble).toBeUndefined();
});

test('a refused question is given back by a new conversation', async () => {
  talk.chooseAthletes([999]);
  await talk.send('fa', 'Who is that?');
  expect(now().trouble).toEqual({ code: 'refused', reason: 'ورزشکار پیدا نشد.' });
  talk.text.set('typed');
  void talk.reset();
  expect(now()).toMatchObject({ athleteIds: [999], pending: undefined, trouble: undefined });
  expect(talk.text.get()).toBe('Who is that?\ntyped');
  // The list doesn't have who has left meanwhile: another choice takes his place.
  talk.toggleAthlete(102);
  talk.toggleAthlete(101);
  expect(now().athleteIds).toEqual([102, 101]);
});

test('a stored conversation that cannot be read closes none', async () => {
  await talk.open({ id: 'long' });
  expect(said().length).toBeGreaterThan(50);
  const { conversation } = now();
  await talk.open({ id: 'old' });
  expect(now()).toMatchObject({
    conversation,
    trouble: { code: 'expired', opening: { id: 'old' } },
  });
  loseAnswer = true;
  await talk.open({ id: 'old' });
  expect(now()).toMatchObject({ conversation, trouble: { code: 'loadFailed' }, loading: false });
});

test('an odd answer keeps its words and its athletes, and what changes in it shows', async () => {
  const answers = (messages: object[]) => async () =>
    ({ data: { id: 5, athlete_ids: '102', messages } }) as never;
  const assistantChat = vi.fn(answers([{ content: 'a' }, null as never, { content: 'b' }]));
  await begin({ ...calls, assistantChat });
  await talk.send('en', 'First');
  const [kept] = now().conversation?.messages ?? [];
  assistantChat.mockImplementation(answers([{ content: 'a' }, { content: 'more' }]));
  await talk.send('en', 'Second');
  expect(assistantChat).toHaveBeenLastCalledWith(expect.objectContaining({ athlete_ids: [102] }));
  expect(now().conversation?.messages).toEqual([{ content: 'a' }, { content: 'more' }]);
  expect(now().conversation?.messages[0]).toBe(kept);
});

test('a coach without the assistant is told so, and may ask for it again', async () => {
  send = await signedInAs(sandbox, 'athlete');
  await begin();
  expect(now().trouble).toEqual({ code: 'forbidden' });
  send = await signedInAs(sandbox, 'coach');
  await talk.reset();
  expect(now()).toMatchObject({ trouble: undefined, bootstrap: { available: true } });
});
