import { RING_DAY, ringClockTime, ringDate, ringMidnight } from '#/devices/protocols/ring/clock';
import { changedRecords, digestDays } from '#/devices/protocols/ring/healthChanges';
import { ringHealthRecords } from '#/devices/protocols/ring/healthRecords';
import type { RingHistory } from '#/devices/protocols/ring/history';
import { ringHistory, ringRecord } from '#/devices/protocols/ring/records.fixture';
import { ringTrends } from '#/devices/protocols/ring/trends';
import { type Figure, fastest, fastestAsync } from './figure';

const DAYS = 30;
const CARDS = 5;

const slots = <Value>(count: number, value: (slot: number) => Value) =>
  Array.from({ length: count }, (_, slot) => value(slot));

/** What the phone keeps of a ring that is worn day and night. */
function month(pulseToday: number): RingHistory {
  const today = ringMidnight(ringClockTime());
  const week = <Value>(
    count: number,
    sample: (about: { daysAgo: number; slot: number }) => Value,
  ) => slots(7, (daysAgo) => slots(count, (slot) => sample({ daysAgo, slot }))).flat();
  const records = slots(DAYS, (back) => {
    const time = new Date(today - back * RING_DAY);
    const date = ringDate(time.getTime());
    const about = { anchorDay: date, packets: [] };
    const archive = (kind: string) => (back === 0 ? kind : `${kind}:archive:${date}`);
    const [year, monthOfYear, day] = date.split('-').map(Number);
    return [
      ringRecord(
        `heart_rate:${date}`,
        { heartRates: slots(288, (slot) => (back ? 50 + (slot % 40) : pulseToday)) },
        about,
      ),
      ringRecord(
        `activity:${date}`,
        slots(60, (timeIndex) => ({
          year,
          month: monthOfYear,
          day,
          timeIndex,
          steps: 100,
          distance: 70,
          calories: 4,
        })),
        about,
      ),
      ringRecord(
        `hrv_proxy:${date}`,
        { values: slots(48, (slot) => 30 + slot), range: 30, encoding: 'uint8' },
        about,
      ),
      ringRecord(
        `stress:${date}`,
        { intervalMinutes: 30, samples: slots(48, (slot) => ({ slot, value: 30 })) },
        about,
      ),
      ringRecord(
        archive('spo2'),
        { samples: week(24, (sample) => ({ ...sample, spo2Min: 95, spo2Max: 98 })) },
        about,
      ),
      ringRecord(
        archive('temperature'),
        {
          samples: week(48, (sample) => ({
            ...sample,
            intervalMinutes: 30,
            raw: 160,
            celsius: 36,
            timestamp: time.toISOString(),
          })),
        },
        about,
      ),
    ];
  }).flat();
  return ringHistory(new Date().toISOString(), records);
}

export async function bench(): Promise<Figure[]> {
  const history = month(60);
  const text = JSON.stringify(history);
  const parse = fastest(() => JSON.parse(text));
  const build = await fastestAsync(() => ringHealthRecords({ ...history }));
  const draw = fastest(() => {
    const fresh = { ...history };
    for (let card = 0; card < CARDS; card += 1) ringTrends(fresh, undefined, DAYS);
  });
  const trends = fastest(() => ringTrends({ ...history }, undefined, DAYS));
  const first = await ringHealthRecords(history);
  const second = await changedRecords(await ringHealthRecords(month(61)), await digestDays(first));
  return [
    {
      name: `ring: what the second sync of a month sends, against the first`,
      ratio: JSON.stringify(second).length / JSON.stringify(first).length,
      aim: '≤ 0.05',
    },
    {
      name: 'ring: health records of a month with the pauses for others, against parsing its history',
      ratio: build / parse,
      aim: '≤ 8',
    },
    {
      name: 'ring: a month of trends, against parsing its history',
      ratio: trends / parse,
      aim: '≤ 2',
    },
    {
      name: `ring: a month for ${CARDS} cards, against parsing its history`,
      ratio: draw / parse,
      aim: '≤ 3',
    },
  ];
}
