/*
 * Pins the bytes that the workout functions write and what they make of the device's answers.
 * Expected frames are spelled out in hex or built by the frame fixtures, so a change of layout
 * fails here at once. The cases follow a transfer: the question about abilities, the workout in
 * one frame or in blocks, then the acknowledgement.
 */
import { expect, it } from 'vitest';
import { fitFile, typedFit } from '../fit/fit.fixture';
import { ackFrame, bytesAt, dataFrame, hex } from './frames.fixture';
import {
  igp520WorkoutBlock,
  igp520WorkoutResult,
  igpTrainingCapability,
  igpTrainingProbe,
  igpWorkoutPacket,
  igpWorkoutResult,
} from './workoutPackets';

const WORKOUT = 5;
/**
 * The second argument pads the file, so the bare file's length is taken off first and the result
 * has exactly the length asked for.
 */
const ofLength = (length: number) => typedFit(WORKOUT, length - typedFit(WORKOUT).length);

it('asks whether the device takes workouts', () => {
  expect(igpTrainingProbe()).toEqual(
    hex('01 0F FF FF 02 FF FF 00 06 E0 01 FF FF FF FF FF FF FF FF D7 08 0F 10 02 18 11'),
  );
});

/**
 * Fields 1, 2 and 3 carry the command 15, the step 2 and the question 17; the abilities are nested
 * in field 13.
 */
const answer = (...abilities: number[]) =>
  dataFrame(15, 2, [8, 15, 16, 2, 24, 17, ...bytesAt(13, abilities)]);

// Abilities come packed in one bytes field or as a single number. An acknowledgement with status 3
// refuses, while one with status 0 leaves the question open.
it.each([
  ['many abilities', answer(...bytesAt(1, [1, 33, 5])), true],
  ['this ability alone', answer(8, 33), true],
  ['another ability', answer(8, 32), false],
  ['a refusal', ackFrame(15, 2, 3), false],
  ['only that it has heard', ackFrame(15, 2), undefined],
  ['something else', dataFrame(6, 2, []), undefined],
])('reads %s', (_, frame, expected) => {
  expect(igpTrainingCapability(frame)).toBe(expected);
});

it('refuses an answer that says nothing', () => {
  const frame = dataFrame(15, 2, [8, 15, 16, 2, 24, 17]);
  expect(() => igpTrainingCapability(frame)).toThrow('IGP_WORKOUT_RESPONSE');
});

it('packs a workout into one frame', () => {
  const file = ofLength(300);
  const { packet, fileOffset } = igpWorkoutPacket(file, 1234, 'Tempo');
  // The four bytes 00 00 00 18 count the 24 bytes of the second line. In there AC 02 is the file
  // length 300, and D2 09 the id 1234.
  expect(packet.slice(0, fileOffset)).toEqual(
    hex(`01 15 FF AA 03 FF FF 00 00 00 01 FF FF FF FF FF FF FF FF 57 00 00 00 18
      08 15 10 03 18 01 20 AC 02 28 D2 09 32 05 54 65 6D 70 6F 3A 03 66 69 74`),
  );
  expect(packet.slice(fileOffset)).toEqual(file);
});

it.each([
  ['  Tempo/Intervals\n  ', 'Tempo Intervals'],
  [' \t\n', 'XELTO-9'],
  ['x'.repeat(60), 'x'.repeat(48)],
  [`${'x'.repeat(47)}🚴`, 'x'.repeat(47)],
])('names a workout %j', (name, expected) => {
  const { packet, fileOffset } = igpWorkoutPacket(ofLength(300), 9, name);
  // The header and the length take 24 bytes and the fields before the name 13. After the name come
  // 5 more bytes for "fit".
  const start = 24 + 13;
  expect(new TextDecoder().decode(packet.slice(start, fileOffset - 5))).toBe(expected);
});

it('refuses what is no workout', () => {
  expect(() => igpWorkoutPacket(fitFile([]), 1, '')).toThrow('IGP_WORKOUT_FIT');
  expect(() => igpWorkoutPacket(ofLength(300), 0, '')).toThrow('IGP_WORKOUT_ID');
  expect(() => igpWorkoutPacket(ofLength(300), 2 ** 32, '')).toThrow('IGP_WORKOUT_ID');
});

it('cuts a workout into blocks', () => {
  const file = ofLength(10_000);
  const blocks = [0, 4096, 8192].map((offset) => igp520WorkoutBlock(file, 7, 'a', offset));
  // Byte 10 is 2 while more blocks follow and 3 on the last one.
  expect(blocks.map(({ packet, next }) => [packet[10], next])).toEqual([
    [2, 4096],
    [2, 8192],
    [3, 10_000],
  ]);
  const block = [
    ...hex('08 07 12 01 61 18 03 20 00 28 01 38 00'),
    ...bytesAt(13, file.slice(8192)),
  ];
  const payload = [...hex('08 0F 10 03 18 21'), ...bytesAt(4, block)];
  expect(blocks[2]?.packet).toEqual(dataFrame(15, 3, payload, { sequence: 3 }));
  // A file that fills its block exactly needs no empty block after it.
  expect(igp520WorkoutBlock(ofLength(4096), 7, 'a', 0).packet[10]).toBe(3);
  expect(() => igp520WorkoutBlock(file, 7, 'a', 100)).toThrow('IGP_WORKOUT_ID');
});

it('hears whether a workout was taken', () => {
  const long = Uint8Array.from([...ackFrame(21, 3), 0, 0, 0, 0]);
  expect(igpWorkoutResult(ackFrame(21, 3))).toBe(true);
  // An acknowledgement of the other command is passed over, not treated as an error.
  expect(igpWorkoutResult(ackFrame(15, 3, 0, 33))).toBeUndefined();
  expect(() => igpWorkoutResult(ackFrame(21, 3, 1))).toThrow('IGP_WORKOUT_REJECTED');
  expect(() => igpWorkoutResult(long)).toThrow('IGP_WORKOUT_RESPONSE');
  expect(igp520WorkoutResult(ackFrame(15, 3, 0, 33))).toBe(true);
  expect(igp520WorkoutResult(ackFrame(15, 3))).toBeUndefined();
  expect(() => igp520WorkoutResult(ackFrame(15, 2, 0, 33))).toThrow('IGP_WORKOUT_RESPONSE');
});
