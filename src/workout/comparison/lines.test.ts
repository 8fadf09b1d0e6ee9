/*
 * Checks which metric is drawn when the usual one, power here, may be missing from either workout.
 */
import { expect, it } from 'vitest';
import type { Stream } from '#/workout-model/streams/points';
import { sharedMetric } from './lines';

/**
 * One sample is enough, as only the presence of a metric counts; 140 is an arbitrary finite value.
 */
const stream = (...metrics: string[]) =>
  [Object.fromEntries(metrics.map((metric) => [metric, 140]))] as unknown as Stream;

it.each([
  [stream('power', 'heartRate'), stream('heartRate'), 'power'],
  [stream('heartRate', 'speed'), stream('speed', 'altitude'), 'speed'],
  [stream('heartRate'), stream('altitude'), 'power'],
  // The other one isn't chosen yet.
  [stream('heartRate'), [], 'heart_rate'],
])('draws %j beside %j by %s', (streamA, streamB, metric) => {
  expect(sharedMetric('power', { streamA, streamB })).toBe(metric);
});
