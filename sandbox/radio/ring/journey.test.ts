/*
 * Reads a simulated ring through the app's own transport and compares the history with what the
 * ring has in its memory. One test reads an undisturbed week, one loses a packet, and one merges
 * what is left of broken connections. The clock is faked, because both the days in the ring and
 * how much of today is over depend on it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { SportDetail } from '../../../src/devices/protocols/ring/activity';
import type { HeartRateLog } from '../../../src/devices/protocols/ring/heartRate';
import type { RingHistory } from '../../../src/devices/protocols/ring/history';
import type { HrvLog } from '../../../src/devices/protocols/ring/hrv';
import { mergeRingHistory } from '../../../src/devices/protocols/ring/mergeHistory';
import type { Spo2History } from '../../../src/devices/protocols/ring/oxygen';
import { isRingCandidate } from '../../../src/devices/protocols/ring/recognition';
import type { SleepHistory } from '../../../src/devices/protocols/ring/sleep';
import type { StressHistory } from '../../../src/devices/protocols/ring/stress';
import type { TemperatureHistory } from '../../../src/devices/protocols/ring/temperature';
import { createRingTransport } from '../../../src/devices/protocols/ring/transport';
import { plugRadio } from '../../../src/platform/radio.fixture';
import { createAir } from '../air.ts';
import { ended } from '../ended.ts';
import { type Ring, ring } from './ring.ts';
import { blankDay, measured, ringClock } from './week.ts';

/**
 * By 10:20 today has 20 full half-hours, and its night is over: the longest possible one ends
 * before minute 433, and this is minute 620.
 */
const MORNING = new Date(2026, 4, 12, 10, 20);

beforeEach(() => {
  vi.useFakeTimers();
  vi.setSystemTime(MORNING);
});
afterEach(() => void vi.useRealTimers());

/**
 * Disposes of the transport even if connecting or reading fails, so that the next attempt starts
 * with a new one.
 */
async function read({ id }: Ring) {
  const transport = createRingTransport();
  try {
    const link = await transport.connect(id, () => undefined);
    const battery = await link.readBattery();
    return { battery, history: await link.readHistory(() => undefined) };
  } finally {
    await transport.dispose();
  }
}

/**
 * Day numbers already follow the clock on the wall, so they are written out as UTC without another
 * shift.
 */
const dateOf = (day: number) => new Date(day * 86_400_000).toISOString().slice(0, 10);
const dataOf = ({ records }: RingHistory): Record<string, unknown> =>
  Object.fromEntries(records.map(({ key, data }) => [key, data]));

it.each(['R02_1A2B', 'COLMI R20'])('reads the week of %s', async (name) => {
  const worn = ring(name);
  plugRadio(createAir([worn]));
  expect(isRingCandidate(name, null)).toBe(true);
  const { battery, history } = await ended(read(worn));
  expect(battery).toEqual({ level: 64, charging: false });
  expect(history.failures).toEqual([]);
  // Seven days with four kinds each make 28, and sleep, oxygen and temperature add one record each
  // for the whole week.
  expect(history.records).toHaveLength(31);

  const data = dataOf(history);
  for (const [day, held] of worn.memory.days) {
    const at = (kind: string) => data[`${kind}:${dateOf(day)}`];
    // Pairs of slot and value, without the empty slots and those of today that aren't over yet.
    const filled = (values: number[]) =>
      [...measured(values, day).entries()].filter(([, value]) => value > 0);
    const { heartRates } = at('heart_rate') as HeartRateLog;
    expect([...heartRates.entries()].filter(([, value]) => value > 0)).toEqual(filled(held.pulse));
    const walked = at('activity') as SportDetail[];
    expect(walked.map(({ timeIndex, steps }) => [timeIndex, steps])).toEqual(filled(held.steps));
    const { values, slots } = at('hrv_proxy') as HrvLog;
    expect(slots.map((slot, index) => [slot, values[index]]).filter(([, value]) => value)).toEqual(
      filled(held.variability),
    );
    const { samples } = at('stress') as StressHistory;
    expect(samples.map(({ slot, value }) => [slot, value])).toEqual(filled(held.stress));
  }

  const days = [...worn.memory.days.values()];
  const { nights } = data.sleep as SleepHistory;
  // The ring's days begin with today, so the index is also the number of days ago.
  expect(
    nights.map(({ daysAgo, sleepStartMin, sleepEndMin }) => [daysAgo, sleepStartMin, sleepEndMin]),
  ).toEqual(days.map(({ night }, ago) => [ago, night?.start, night?.end]));
  const { samples: breaths } = data.spo2 as Spo2History;
  // Oxygen is measured only in the hours that begin before waking, which are all over by now, so
  // today needs no cutting.
  expect(breaths.flatMap(({ spo2Max, spo2Min }) => [spo2Max, spo2Min])).toEqual(
    days.flatMap(({ oxygen }) => oxygen.filter((value) => value > 0)),
  );
  const { samples: warm } = data.temperature as TemperatureHistory;
  // Each past day has half an hour on the table.
  expect(warm).toHaveLength(6 * 47 + 20);
  // On the finger it is 35.8 °C or more, on the table 24.5 °C, so this shows that the table was
  // left out.
  expect(Math.min(...warm.map(({ celsius }) => celsius))).toBeGreaterThan(35);
});

it('keeps everything in its place when a packet is lost', async () => {
  const worn = ring();
  const air = createAir([worn]);
  plugRadio(air);
  air.lose(worn.id, ([command, part]) => command === 21 && part === 9);
  const { history } = await ended(read(worn));
  const yesterday = ringClock().day - 1;
  const { heartRates } = dataOf(history)[`heart_rate:${dateOf(yesterday)}`] as HeartRateLog;
  // The first packet spends 4 of its 13 bytes on the time and holds 9 values; the next seven hold
  // 13 each. Packet 9 therefore begins at slot 100 and ends with slot 112.
  const lost = 9 + 13 * 7;
  expect(heartRates).toEqual(
    worn.memory.days
      .get(yesterday)
      ?.pulse.map((value, slot) => (slot >= lost && slot < lost + 13 ? 0 : value)),
  );
});

it('has the whole week after links that broke anywhere and a flat battery', async () => {
  const worn = ring();
  const air = createAir([worn]);
  plugRadio(air);
  const { history: whole } = await ended(read(worn));
  let kept: RingHistory | null = null;
  // Each round lets 101 more bytes through. As that is no multiple of the 16 bytes of a short
  // packet, the break falls at different places within them.
  for (let bytes = 0; ; bytes += 101) {
    // Reading takes time on the faked clock too. Without going back, more slots of today could be
    // over than in the history to compare with.
    vi.setSystemTime(MORNING);
    air.breakAfter(worn.id, bytes);
    const part = await ended(
      read(worn).then(
        ({ history }) => history,
        () => null,
      ),
    );
    // Partial histories are merged as well; a read that threw gives null, which adds nothing and
    // doesn't end the loop.
    if (part) kept = mergeRingHistory(kept, part);
    if (part?.failures.length === 0) break;
  }
  expect(dataOf(kept as RingHistory)).toEqual(dataOf(whole));
  expect(kept?.records).toHaveLength(31);

  // The days stay in the ring but hold only zeros, and these must not replace what was read
  // before.
  for (const day of worn.memory.days.keys()) worn.memory.days.set(day, blankDay());
  const { history: blank } = await ended(read(worn));
  expect(dataOf(mergeRingHistory(kept, blank))).toEqual(dataOf(whole));
});
