/*
 * Pins down the rules of the check-in's model: how typed numbers and readings are judged, which
 * steps remain, and how days, times and server records are read. Most cases start from two drafts,
 * one without answers and one with every question answered, and change a single thing in them.
 */
import { expect, test } from 'vitest';
import { randomUuid } from '#/platform/uuid';
import { checkinArtworkKey } from './artwork';
import {
  checkinQuestionSteps,
  firstCheckinStep,
  makeDraft,
  manualNumber,
  metricInputInvalid,
  metricText,
  validDraft,
} from './checkinModel';
import { readCheckinDay, readCheckinRecord } from './readCheckin';
import { clockInZone, dateInZone, hourInZone } from './zoneDay';

const answers = {
  sleep_quality: 4,
  energy: 3,
  muscle_soreness: 2,
  mental_stress: 1,
  illness_or_unusual_pain: false,
};
/**
 * With no check-in saved, makeDraft gives revision 0, no answers and blank readings.
 */
const empty = makeDraft({
  local_date: '2024-05-01',
  timezone: 'Asia/Tehran',
  checkin: null,
});
const answered = { ...empty, answers };

// A comma is a decimal mark, not a separator of thousands, so '1,500' becomes '1.500' and then
// 1.5. Blank text is null, which differs from NaN for text that is no number.
test.each([
  ['۴۵٫۵', 45.5],
  [' 52 ', 52],
  ['1,5', 1.5],
  ['1,500', 1.5],
  ['  ', null],
  ['-5', Number.NaN],
  ['5.', Number.NaN],
  ['.5', Number.NaN],
  ['1e3', Number.NaN],
])('%j is read as %s', (text, number) => expect(manualNumber(text)).toBe(number));

// The bounds themselves are allowed: 2000 for hrv, 20 and 250 for rhr. Blank passes, since a
// reading may be left out.
test.each([
  ['hrv', '0', true],
  ['hrv', '2000', false],
  ['hrv', '2000.1', true],
  ['hrv', 'x', true],
  ['rhr', '19.9', true],
  ['rhr', '20', false],
  ['rhr', '250', false],
  ['rhr', '250.5', true],
  ['rhr', '  ', false],
] as const)('%s of %j is refused: %s', (key, text, refused) => {
  expect(metricInputInvalid(key, text, manualNumber(text))).toBe(refused);
  // The rest of the draft is valid, so the result hangs on this one reading.
  expect(validDraft({ ...answered, [key]: text })).toBe(!refused);
});

// An answer must be a whole number from 1 to 5, and the question about illness needs a plain yes
// or no.
test.each([
  { energy: 0 },
  { energy: 6 },
  { energy: 2.5 },
  { energy: null },
  { illness_or_unusual_pain: null },
])('a check-in with %j can not be sent', (change) =>
  expect(validDraft({ ...answered, answers: { ...answers, ...change } })).toBe(false),
);

test('only the open questions are asked', () => {
  // energy is step 1, so 0, 2 and 3 stay open; step 4, the review, is there even when nothing is
  // open.
  const begun = { ...empty, answers: { energy: 4 } };
  expect([checkinQuestionSteps(begun), firstCheckinStep(begun)]).toEqual([[0, 2, 3, 4], 0]);
  expect([checkinQuestionSteps(answered), firstCheckinStep(answered)]).toEqual([[4], 4]);
});

test('readings are rounded before they are split or cut', () => {
  const metric = {
    value: 479.6,
    unit: 'min',
    source: 'garmin',
    measurement_type: null,
    quality_status: 'valid',
    observed_at: null,
  };
  // 479.6 is rounded to 480 before the split; split first, it would leave 7 hours and 59.6
  // minutes.
  expect(metricText(metric)).toBe('8:00');
  expect(metricText({ ...metric, value: 450 })).toBe('7:30');
  expect(metricText({ ...metric, value: 52.6666, unit: 'ms' })).toBe('52.7 ms');
  expect(metricText({ ...metric, value: null })).toBe('—');
});

test('the day is that of the zone, in the calendar of the server', () => {
  // In Tehran, three and a half hours ahead of UTC, this is already 00:30 of the next day; in Los
  // Angeles it is 14:00 of the same day.
  const evening = new Date('2024-03-20T21:00:00Z');
  expect(dateInZone('Asia/Tehran', evening)).toBe('2024-03-21');
  expect(dateInZone('America/Los_Angeles', evening)).toBe('2024-03-20');
  // 20:40 UTC is ten past midnight in Tehran, and that hour has to be 0, not 24.
  expect(hourInZone('Asia/Tehran', new Date('2024-03-20T20:40:00Z'))).toBe(0);
  expect(clockInZone('Asia/Tehran', '2024-03-20T20:40:00Z')).toBe('00:10');
  // An unknown zone must still yield a date instead of throwing; the pattern leaves open which day
  // it is.
  expect(dateInZone('Nowhere/Atall', evening)).toMatch(/^2024-03-2\d$/);
});

test('every request has a name of its own', () => {
  const ids = Array.from({ length: 50 }, randomUuid);
  for (const id of ids) {
    // The pattern is that of a version 4 UUID: a 4 opens the third group, and 8, 9, a or b the
    // fourth.
    expect(id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  }
  expect(new Set(ids).size).toBe(50);
});

test('records are read whatever the server writes for numbers and for nothing', () => {
  // 'constructor' is a name that plain objects inherit, so a careless lookup would take it for a
  // known status. Numbers come as strings here, and empty arrays stand where objects belong.
  const record = readCheckinRecord({
    id: '7',
    local_date: '2024-05-01T00:00:00Z',
    timezone: 'Asia/Tehran',
    revision: '2',
    status: 'constructor',
    reasons: null,
    answers: { sleep_quality: '4', energy: 9, illness_or_unusual_pain: 1 },
    manual_metrics: [],
    biometrics: [],
  });
  expect(record).toMatchObject({
    id: 7,
    local_date: '2024-05-01',
    revision: 2,
    status: null,
    reasons: [],
    answers: { sleep_quality: 4, illness_or_unusual_pain: true },
    manual_metrics: { hrv: null, rhr: null },
    biometrics: { hrv: null, sleep_duration: null },
  });
  // toMatchObject ignores extra keys, so the dropped 9, which is above 5, needs a check of its
  // own.
  expect(record?.answers.energy).toBeUndefined();
  expect(readCheckinRecord({ status: 'error' })).toBeNull();
  expect(readCheckinDay({ timezone: 'Asia/Tehran' })).toBeNull();
});

test('each sport has its pictures', () => {
  expect(checkinArtworkKey('running', 'energy')).toBe('running');
  // Without a question the calm picture is chosen; without a sport, the one for several.
  expect(checkinArtworkKey('cycling')).toBe('cycling-calm');
  expect(checkinArtworkKey('cycling', 'sleep_quality')).toBe('cycling');
  expect(checkinArtworkKey()).toBe('multisport');
});
