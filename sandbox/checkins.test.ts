// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from './server.ts';
import { type Send, signedInAs } from './testClient.ts';

let sandbox: Sandbox;
let send: Send;
beforeAll(async () => {
  sandbox = await startSandbox({ port: 0 });
  send = await signedInAs(sandbox, 'athlete');
});
afterAll(() => sandbox.close());

const asked = async (zone: string) =>
  (await send('GET', `/mobile/me/daily-checkin/today?timezone=${encodeURIComponent(zone)}`)).body
    .data;

const complete = {
  owner_id: 101,
  request_id: 'first',
  expected_revision: 0,
  timezone: 'Asia/Tehran',
  answers: {
    sleep_quality: 4,
    energy: 3,
    muscle_soreness: 2,
    mental_stress: 1,
    illness_or_unusual_pain: false,
  },
  manual_metrics: { hrv: 60, rhr: null },
};

test('the day is that of the zone asked for, and putting it off ends with it', async () => {
  await send('POST', '/sandbox/clock', { time: '2030-05-04T05:00:00Z' });
  expect(await asked('Asia/Tehran')).toMatchObject({ local_date: '2030-05-04', prompt_due: true });
  expect((await asked('America/Los_Angeles')).local_date).toBe('2030-05-03');

  const putOff = { dismiss: true, timezone: 'Asia/Tehran' };
  await send('PUT', '/mobile/me/daily-checkin/preferences', putOff);
  expect((await asked('Asia/Tehran')).prompt_due).toBe(false);
  await send('POST', '/sandbox/clock', { time: '2030-05-05T05:00:00Z' });
  expect((await asked('Asia/Tehran')).prompt_due).toBe(true);
});

test.each([
  [200, {}],
  [409, { request_id: 'second' }],
  [403, { owner_id: 102 }],
  [422, { answers: { ...complete.answers, illness_or_unusual_pain: null } }],
  [422, { manual_metrics: { hrv: 1900 } }],
  [422, { timezone: 'Nowhere' }],
])('%i for %j', async (status, change) => {
  await send('POST', '/sandbox/clock', { time: '2030-05-05T05:00:00Z' });
  const save = (body: object) => send('PUT', '/mobile/me/daily-checkins/2030-05-05', body);
  await save(complete);
  const request_id = status === 422 ? 'next' : 'first';
  const again = { ...complete, request_id, expected_revision: status === 422 ? 1 : 0, ...change };
  expect((await save(again)).status).toBe(status);
});
