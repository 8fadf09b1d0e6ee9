/*
 * Runs the file access against a scripted watch that answers each protobuf request with the next
 * prepared content. The helpers encode messages by hand and wrap them in the same envelope as the
 * watch does, so the tests can compare whole questions byte by byte. They cover listing,
 * downloading, answers in pieces, the presence question and the timeout. The pipe is a mock that
 * delivers one compressed ride, whatever transfer number it is given.
 */
import { deflateSync } from 'node:zlib';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { DeviceWorkoutItem } from '../deviceWorkout';
import { typedFit, u16, u32 } from '../fit/fit.fixture';
import { GarminFileAccess } from './fileAccess';
import { scriptedWatch } from './watch.fixture';
import { validGarminWorkout } from './workoutItem';

/** Written by hand for fields up to 15 and short contents, so that both sides share no mistake. */
const varint = (value: number): number[] =>
  value < 128 ? [value] : [(value % 128) + 128, ...varint(Math.floor(value / 128))];
/**
 * A field starts with its number times 8 plus the wire type, which is 0 for a number and 2 for
 * bytes.
 */
const number = (field: number, value: number) => [...varint(field * 8), ...varint(value)];
const bytes = (field: number, content: number[]) => [
  ...varint(field * 8 + 2),
  ...varint(content.length),
  ...content,
];
const text = (field: number, content: string) => bytes(field, [...Buffer.from(content)]);

const ride = typedFit(4, 500);
const fileId = (digit: number) => [
  ...bytes(1, Array(8).fill(digit)),
  ...bytes(2, [1, 2, 3, 4, 5, 6, 7, 8]),
];
/**
 * The file id as text: for 2 it is 02 eight times, followed by the fixed half 0102030405060708.
 */
const uuid = (digit: number) => `${`0${digit}`.repeat(8)}0102030405060708`;
/**
 * Gives both the name and the number of the type, in lower case, whereas the download request
 * writes it in capitals.
 */
const NAMED = [...text(2, 'fit_type_4'), ...number(3, 4)];
const entry = (digit: number, type: number[] = NAMED, size = ride.length) =>
  bytes(4, [
    ...bytes(1, fileId(digit)),
    ...bytes(2, type),
    ...number(3, size),
    ...number(7, 1_000_000_000),
  ]);

const ACCEPTED = number(1, 0);
const next = (token: number) => number(2, token);
/**
 * A header of 14 bytes goes first: request, offset, length of the whole message and length of this
 * piece. With offset and end it cuts one piece out of a longer message.
 */
const envelope = (request: number, message: number[], offset = 0, end = message.length) =>
  Uint8Array.from([
    ...[...u16(request), ...u32(offset), ...u32(message.length), ...u32(end - offset)],
    ...message.slice(offset, end),
  ]);

/** Answers each question with the next of these contents of the file service. */
function watchAnswering(...answers: number[][]) {
  const questions: number[][] = [];
  const pipe = vi.fn(async () => new Uint8Array(deflateSync(ride)));
  const watch = scriptedWatch(({ id, body }) => {
    // Looked up before the question is recorded, so the first question gets answers[0]. When the
    // answers run out, the question stays open.
    const answer = id === 5043 && answers[questions.length];
    if (id === 5043) questions.push(body);
    const request = (body[0] ?? 0) + (body[1] ?? 0) * 256;
    // The access is created further down, but this runs only when it sends something. The answer
    // is not awaited, as it arrives while the sending is still going on.
    if (answer) void access.message(5044, envelope(request, bytes(43, answer)));
  });
  const access = new GarminFileAccess(watch.send, pipe);
  return { access, questions, pipe, told: watch.told };
}
const listing = (...pages: number[][]) => watchAnswering(...pages.map((page) => bytes(10, page)));
const namesOf = (items: DeviceWorkoutItem[]) => items.map((item) => [item.timestamp, item.uuid]);

beforeEach(() => {
  // The clock also moves on with real time, so work that waits on a timer doesn't stall. Tests can
  // still skip ahead.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
});
afterEach(() => void vi.useRealTimers());

// Entry 1 gives only a type number before any entry has paired it with a name, and is left out;
// entry 3 does the same after entry 2 has named it, and is kept. The repeated 2, the other type of
// 4 and the 13 bytes of 5 drop out. All entries share one time, so the timestamps 1 to 3 show the
// order in which they were found.
it('lists activities over several pages, each once', async () => {
  const numbered = number(3, 4);
  const { access, questions } = listing(
    [...ACCEPTED, ...next(77), ...entry(1, numbered), ...entry(2), ...entry(3, numbered)],
    [
      ...ACCEPTED,
      ...entry(2),
      ...entry(4, text(2, 'FIT_TYPE_5')),
      ...entry(5, NAMED, 13),
      ...entry(6),
    ],
  );
  const items = await access.list();
  expect(namesOf(items)).toEqual([
    [1, uuid(2)],
    [2, uuid(3)],
    [3, uuid(6)],
  ]);
  expect(items[0]).toMatchObject({
    size: ride.length,
    startedAt: '2021-09-08T01:46:40.000Z',
    filename: `garmin-${uuid(2)}.fit`,
  });
  expect(items.every(validGarminWorkout)).toBe(true);
  // The second question hands back the token 77 of the first page and asks for 100 entries again.
  expect(questions).toEqual([
    [...envelope(1, bytes(43, bytes(9, number(3, 100))))],
    [...envelope(2, bytes(43, bytes(9, [...number(1, 77), ...number(3, 100)])))],
  ]);
});

it.each([
  ['a refusal', [number(1, 1)], 'GARMIN_FILE_LIST_REJECTED'],
  ['no word of acceptance', [entry(1)], 'GARMIN_FILE_LIST_REJECTED'],
  [
    'an entry without a name',
    [[...ACCEPTED, ...bytes(4, bytes(2, NAMED))]],
    'GARMIN_FILE_REFERENCE',
  ],
  [
    'the same page for ever',
    Array(9).fill([...ACCEPTED, ...next(5), ...entry(1)]),
    'GARMIN_FILE_LIST_LOOP',
  ],
])('fails to list at %s', async (_, pages, code) => {
  // The repeated page already fails at its second delivery: token 5 was asked for and nothing new
  // was found. The other seven copies are spare.
  await expect(listing(...pages).access.list()).rejects.toThrow(code);
});

it('fetches a file by its entry in the list', async () => {
  const page = bytes(10, [...ACCEPTED, ...entry(1)]);
  const granted = bytes(2, [...ACCEPTED, ...number(3, 300)]);
  // A page, a grant of transfer 300 and a refusal with status 6, in the order of the questions.
  const { access, questions, pipe } = watchAnswering(page, granted, bytes(2, number(1, 6)));
  const [item] = (await access.list()) as [DeviceWorkoutItem];
  expect(await access.download(item)).toEqual(ride);
  expect(pipe.mock.lastCall).toMatchObject([300, undefined, expect.any(Function)]);
  const wish = [
    ...bytes(1, [
      ...bytes(1, fileId(1)),
      ...bytes(2, text(2, 'FIT_TYPE_4')),
      ...number(3, ride.length),
    ]),
    ...[...number(2, 24), ...number(3, 0), ...number(4, 0), ...number(5, 15)],
  ];
  expect(questions[1]).toEqual([...envelope(2, bytes(43, bytes(1, wish)))]);
  await expect(access.download(item)).rejects.toThrow('GARMIN_PULL_REJECTED_6');
  // Fails before anything is sent, as the reference belongs to another uuid. No answer is left for
  // a fourth question.
  await expect(access.download({ ...item, uuid: uuid(2) })).rejects.toThrow(
    'GARMIN_FILE_REFERENCE',
  );
});

it('fails when the file has another size than listed', async () => {
  const page = bytes(10, [...ACCEPTED, ...entry(1, NAMED, 99)]);
  // The grant has no status, which counts as accepted, so only the listed size of 99 is wrong.
  const { access } = watchAnswering(page, bytes(2, number(3, 1)));
  const [item] = (await access.list()) as [DeviceWorkoutItem];
  await expect(access.download(item)).rejects.toThrow('GARMIN_FILE_SIZE');
});

it('puts an answer together that comes in pieces, also when the watch begins anew', async () => {
  const { access, told } = watchAnswering();
  const list = access.list();
  const answer = bytes(43, bytes(10, [...ACCEPTED, ...entry(1)]));
  // The second piece starts at 0 again and replaces the first five bytes. The rest follows on from
  // 9 without a gap.
  for (const [from, to] of [
    [0, 5],
    [0, 9],
    [9, 20],
    [20, answer.length],
  ]) {
    expect(await access.message(5044, envelope(1, answer, from, to))).toBe(true);
  }
  expect(namesOf(await list)).toEqual([[1, uuid(1)]]);
  // Each piece is acknowledged with its own offset, also the one that was given up. The first
  // message sent is the list question and is skipped.
  expect(told.slice(1).map(({ body }) => body)).toEqual(
    [0, 0, 9, 20].map((offset) => [...u16(5044), 0, ...u16(1), ...u32(offset), 0, 0]),
  );
  await access.message(5044, envelope(2, answer, 0, 5));
  // Only bytes 0 to 5 are there, so a piece from 6 leaves a gap.
  await expect(access.message(5044, envelope(2, answer, 6, 9))).rejects.toThrow(
    'GARMIN_PROTOBUF_OFFSET',
  );
  await expect(access.message(5044, envelope(3, [], 0, 0))).rejects.toThrow('GARMIN_PROTOBUF_SIZE');
  // One byte short of the header.
  await expect(access.message(5044, new Uint8Array(13))).rejects.toThrow(
    'GARMIN_PROTOBUF_TRUNCATED',
  );
});

it('tells a watch that asks that the phone is there', async () => {
  const { access, told } = watchAnswering();
  await access.message(5043, envelope(900, bytes(43, bytes(5, []))));
  // The receipt for the question went out first.
  expect(told[1]).toEqual({
    id: 5044,
    body: [...envelope(900, bytes(43, bytes(21, number(1, 1))))],
  });
  expect(await access.message(5024, new Uint8Array())).toBe(false);
});

it('gives up after half a minute, whatever else arrives', async () => {
  const { access } = watchAnswering();
  // The expectation is attached before the clock moves, so the rejection finds a handler.
  const late = expect(access.list()).rejects.toThrow('GARMIN_PROTOBUF_TIMEOUT');
  await expect(access.list()).rejects.toThrow('GARMIN_TRANSFER_BUSY');
  await vi.advanceTimersByTimeAsync(20_000);
  // Request 7 is not the pending one. It neither answers the list nor starts the half minute
  // again.
  await access.message(5044, envelope(7, bytes(43, bytes(10, ACCEPTED))));
  await vi.advanceTimersByTimeAsync(10_000);
  await late;
});
