/*
 * Feeds the validator whole FIT files, sound and broken, and expects either no exception or the
 * error code of the row.
 */
import { expect, it } from 'vitest';
import { workoutFile } from '../../../../sandbox/data/fit';
import { fitFile, typedFit } from '../fit/fit.fixture';
import { validateGarminWorkoutFit } from './workoutFit';

const LARGEST = 2 * 1024 * 1024;
/**
 * Bytes that `typedFit` adds around its filling: 2,097,127 of filling make a file of exactly
 * 2,097,152, the largest accepted.
 */
const ENVELOPE = 25;
/** Describes messages that say what the file is, with one more field before that. */
const bigEndian = [0x41, 0, 1, 0, 0, 2, 4, 4, 0x86, 0, 1, 0];
/**
 * 0x60 announces developer fields: no ordinary field, then one of 3 bytes. Its message, 0 7 7 7,
 * has to be skipped in full, or the next description would be read from the wrong place.
 */
const withOwnField = [0x60, 0, 0, 0, 20, 0, 1, 0, 3, 0];

it.each([
  ['a planned workout', workoutFile('5 × 4', { structure: [] } as never, 250, 2), null],
  ['the largest file', typedFit(5, LARGEST - ENVELOPE), null],
  ['a larger one', typedFit(5, LARGEST - ENVELOPE + 1), 'GARMIN_WORKOUT_SIZE'],
  ['numbers written the other way round', fitFile([...bigEndian, 1, 9, 9, 9, 9, 5]), null],
  [
    'fields of a maker before it',
    fitFile([...withOwnField, 0, 7, 7, 7, ...bigEndian, 1, 9, 9, 9, 9, 5]),
    null,
  ],
  ['an activity', typedFit(4), 'GARMIN_WORKOUT_TYPE'],
  ['a type that is not set', typedFit(0xff), 'GARMIN_WORKOUT_TYPE'],
  [
    'a type of two bytes',
    fitFile([0x40, 0, 0, 0, 0, 1, 0, 2, 0x84, 0, 5, 0]),
    'GARMIN_WORKOUT_FIT',
  ],
  ['a message that nothing describes', fitFile([1, 5]), 'GARMIN_WORKOUT_FIT'],
  ['a description that is cut off', fitFile([0x40, 0, 0, 0, 0, 9, 0]), 'GARMIN_WORKOUT_FIT'],
  ['a damaged file', typedFit(5).fill(1, 15, 16), 'IGP_FIT_CRC'],
])('judges %s', (_, file, code) => {
  const judge = () => validateGarminWorkoutFit(file);
  if (code) expect(judge).toThrow(code);
  else judge();
});
