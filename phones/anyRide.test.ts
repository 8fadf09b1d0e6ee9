import { expect, it } from 'vitest';
import { chanceOf } from './device/chance.ts';
import { now } from './device/clock.ts';
import { systems } from './device/system.ts';
import { MINUTE_MS, pressStart, rider, secondsOf } from './rider.ts';

/** The same seed gives the same rides. */
const SEED = Number(process.env.SEED ?? 1);
const RIDES = Number(process.env.RIDES ?? 4);
/** On a busy machine. */
const timeout = 30_000 * Math.max(RIDES, 4);
/** What an app that is ended hasn't written yet, and the second that the last press falls into. */
const LOST_S = 7;

it.each(systems)('sends each ride once and whole on %s', { timeout }, async (system) => {
  const chance = chanceOf(SEED);
  const one = <Item>(...items: Item[]) => items[Math.floor(chance() * items.length)] as Item;
  const user = await rider(system);
  const { phone, press, button, answer, wait, switchLine, sensors } = user;
  const { line, air, settings, questions } = phone;
  const ridden: number[] = [];

  const events = [
    () => switchLine(!line.on),
    () => void (line.mood = one('well', 'fails', 'loses')),
    () => void (line.answerMs = one(150, 3000)),
    () => void (settings.dateOffMs = one(0, 30, -30) * MINUTE_MS),
    () => air.drop(sensors.hr.id),
  ];
  async function ride(): Promise<void> {
    await pressStart(user);
    let begun = now();
    let seconds = 0;
    const stop = () => {
      seconds += (now() - begun) / 1000;
    };
    for (let left = one(1, 3, 6); left > 0; left -= 1) {
      one(...events)();
      user.lock();
      await wait(one(2000, 20_000, 4 * MINUTE_MS));
      if (chance() < 0.1) {
        stop();
        ridden.push(seconds);
        return;
      }
      user.unlock();
      await press('recorder.pause');
      stop();
      await wait(one(1000, MINUTE_MS));
      if (left > 1) await press('recorder.resume');
      begun = now();
    }
    ridden.push(seconds);
    await press('recorder.finish');
    await press('recorder.end.save');
    await wait(one(100, 2000, MINUTE_MS));
  }
  async function openRecorder(): Promise<void> {
    phone.restart();
    await press('tabs.record');
    await wait(2000);
  }

  for (let rides = 0; rides < RIDES; rides += 1) {
    one(...events)();
    await openRecorder();
    if (questions.open.length > 0) {
      await answer('recorder.unfinished.title', 'recorder.unfinished.later');
    }
    await ride();
  }
  Object.assign(line, { mood: 'well', answerMs: 150 });
  settings.dateOffMs = 0;
  switchLine(true);
  for (await openRecorder(); questions.open.length > 0; await openRecorder()) {
    await answer('recorder.unfinished.title', 'recorder.unfinished.review');
    await wait(1000);
    if (!button('recordSummary.save')) await press('recordSummary.local');
    await press('recordSummary.save');
    await wait(MINUTE_MS);
  }
  await wait(60 * MINUTE_MS);

  const received = line.sent.filter(
    ({ what, isReceived }) => isReceived && what.endsWith('/from-recording'),
  );
  const lengths = await Promise.all(received.map(async (sent) => (await secondsOf(sent)).length));
  const inOrder = (all: number[]) => all.sort((a, b) => a - b);
  expect(lengths, `Ridden: ${ridden}`).toHaveLength(RIDES);
  inOrder(ridden).forEach((seconds, at) => {
    const missing = seconds - (inOrder(lengths)[at] ?? 0);
    expect(missing, `Of ${seconds} s`).toBeLessThan(LOST_S);
    expect(missing).toBeGreaterThan(-2);
  });
});
