import { expect, it } from 'vitest';
import { fullName, type Person, samplePeople } from '../sandbox/data/people.ts';
import { systems } from './device/system.ts';
import { arrived, endRide, MINUTE_MS, rider, startRide } from './rider.ts';
import { signedIn } from './user.ts';

it.each(systems)('records half an hour behind the locked screen of %s', async (system) => {
  const user = await rider(system);
  const { lock, unlock, wait, phone, sensors } = user;
  await startRide(user);
  lock();
  await wait(10 * MINUTE_MS);
  phone.air.drop(sensors.power.id);
  await wait(10 * MINUTE_MS);
  sensors.hr.away = true;
  phone.air.drop(sensors.hr.id);
  await wait(40_000);
  sensors.hr.away = false;
  await wait(10 * MINUTE_MS);
  unlock();
  await endRide(user);

  const seconds = await arrived(user);
  expect(seconds.length).toBeGreaterThan(1835);
  expect(seconds.map(({ t }) => t)).toEqual(seconds.map((_, at) => at + 1));
  const missing = (value: 'hr' | 'power' | 'lat') =>
    seconds.filter((second) => second[value] === undefined).length;
  expect(missing('lat')).toBeLessThan(3);
  expect(missing('power')).toBeLessThan(30);
  expect(missing('hr')).toBeLessThan(40 + 30);
});

it.each(systems)('offers a ride that %s has ended with the app', async (system) => {
  const user = await rider(system);
  const { press, answer, lock, wait, phone } = user;
  await startRide(user);
  lock();
  await wait(MINUTE_MS);
  phone.restart();
  await press('tabs.record');
  await answer('recorder.unfinished.title', 'recorder.unfinished.review');
  await press('recordSummary.save');
  expect((await arrived(user)).length).toBeGreaterThan(50);
});

it.each(systems)('finds the sensors after a restart of %s', async (system) => {
  const user = await rider(system);
  const { lock, unlock, wait, phone } = user;
  phone.air.heard.clear();
  await startRide(user);
  lock();
  await wait(3 * MINUTE_MS);
  unlock();
  await endRide(user);
  expect((await arrived(user)).at(-1)).toMatchObject({ hr: 142, power: 215 });
});

it.each(systems)('records also for whoever locks %s as the countdown ends', async (system) => {
  const user = await rider(system);
  const { lock, unlock, wait } = user;
  await startRide(user);
  await wait(200);
  lock();
  await wait(5 * MINUTE_MS);
  unlock();
  await endRide(user);
  expect((await arrived(user)).length).toBeGreaterThan(290);
});

it.each(systems)('sends a ride from %s, locked as soon as it is saved', async (system) => {
  const user = await rider(system);
  await startRide(user);
  await user.wait(MINUTE_MS);
  user.phone.line.answerMs = 3000;
  await endRide(user);
  user.lock();
  await arrived(user);
});

it.each(['yes', 'no'])('offers on Android to switch location on: %s', async (answer) => {
  const user = await rider('android');
  const { lock, unlock, wait, phone } = user;
  phone.sky.on = false;
  await startRide(user);
  await user.answer('switch location on', answer);
  await wait(5000);
  lock();
  await wait(3 * MINUTE_MS);
  unlock();
  await endRide(user);
  const seconds = await arrived(user);
  expect(seconds.length).toBeGreaterThan(180);
  expect(seconds.at(-1)?.hr).toBe(142);
  expect(seconds.at(-1)?.lat !== undefined).toBe(answer === 'yes');
});

it.each(systems)('counts each second on %s while the date is set', async (system) => {
  const user = await rider(system);
  await startRide(user);
  for (const offMinutes of [0, 30, -30]) {
    user.phone.settings.dateOffMs = offMinutes * MINUTE_MS;
    await user.wait(MINUTE_MS);
  }
  await endRide(user);
  const seconds = await arrived(user);
  expect(seconds.map(({ t }) => t)).toEqual(seconds.map((_, at) => at + 1));
  expect(seconds.length).toBeGreaterThan(175);
  expect(seconds.filter(({ lat }) => lat === undefined).length).toBeLessThan(10);
});

it('records on every new iPhone that a backup is put on', async () => {
  const user = await rider('ios');
  for (const rides of [1, 2, 3, 4]) {
    await startRide(user);
    await user.wait(MINUTE_MS);
    await endRide(user);
    await arrived(user, rides);
    // The files come along, their key stays behind.
    user.phone.kept.secrets.clear();
    user.phone.restart();
    await user.signIn();
  }
});

it.each(systems)('begins none on %s while an older one opens', async (system) => {
  const user = await rider(system);
  const { press, answer, wait, phone, button } = user;
  await startRide(user);
  await wait(MINUTE_MS);
  phone.restart();
  await press('tabs.record');
  await press('recorder.start');
  await answer('recorder.unfinished.title', 'recorder.unfinished.review');
  await press('recordSummary.save');
  expect((await arrived(user)).length).toBeGreaterThan(50);
  await user.back();
  await user.shown('The recorder', () => button('recorder.start'));
});

it('offers a coach what was cut off for an athlete, and saves it for that one', async () => {
  const user = await signedIn('android', { role: 'coach' });
  const { press, answer, shown, phone } = user;
  const [first, other] = samplePeople().filter(({ role }) => role === 'athlete') as [
    Person,
    Person,
  ];
  await press('tabs.record');
  await press(fullName(first));
  await press(fullName(other));
  await press('recorder.start');
  await user.wait(MINUTE_MS);
  phone.restart();
  await press('tabs.record');
  await answer('recorder.unfinished.title', 'recorder.unfinished.review');
  await press('recordSummary.save');
  const isRide = ({ what }: { what: string }) => what.endsWith('/from-recording');
  const { body } = await shown('The ride', () => phone.line.sent.find(isRide));
  expect((body as FormData).get('user_id')).toBe(String(other.id));
});
