/*
 * Times the change to another metric in a comparison of two long rides, as a share of JSON.parse
 * on one ride's answer. Both streams are sampled once beforehand, so only comparisonLines falls
 * within the measured time.
 */
import { rideSamples } from '#/workout/analysis/samples/recordings.fixture';
import { sampledWorkout } from '#/workout/analysis/samples/sampledWorkout';
import { comparisonLines } from '#/workout/comparison/lines';
import { METRIC_TABS } from '#/workout/comparison/session';
import { type Figure, fastest } from './figure';

const SIX_HOURS = 21_600;

export async function bench(): Promise<Figure[]> {
  const answer = JSON.stringify({ data: rideSamples(SIX_HOURS) });
  const read = fastest(() => JSON.parse(answer));
  const streamA = sampledWorkout(rideSamples(SIX_HOURS)).points;
  const streamB = sampledWorkout(rideSamples(SIX_HOURS - 600)).points;
  const plot = { left: 8, right: 320, top: 8, bottom: 212 };
  let turn = 0;
  // Steps to the next tab before drawing, so the first call takes index 1 and the count wraps back
  // to 0 after the last.
  const change = () => {
    const metric = METRIC_TABS[(turn += 1) % METRIC_TABS.length]?.id ?? 'power';
    return comparisonLines({ streamA, streamB, metric, alignment: 'distance' }, plot);
  };
  // Goes through all the tabs four times untimed, so first-call costs stay out of the figure.
  for (let warmUp = 0; warmUp < 4 * METRIC_TABS.length; warmUp += 1) change();
  return [
    {
      name: 'another metric of two rides of six hours over their distance / JSON.parse of the answer with one',
      ratio: fastest(change) / read,
      aim: 'at most 0.05',
    },
  ];
}
