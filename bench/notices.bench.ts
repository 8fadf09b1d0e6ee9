import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { ApiService } from '#/backend/api/apiService';
import type { StreamRaw } from '#/backend/types';
import { loadLine } from '#/notifications/cards/cardData';
import { readWorkoutLine } from '#/notifications/chart/workoutLine';
import { rideSamples } from '#/workout/analysis/samples/recordings.fixture';
import { type Figure, fastest } from './figure';

const SIX_HOURS = 21_600;

setFlagsFromString('--expose-gc');
const collectGarbage: () => void = runInNewContext('gc');

export async function bench(): Promise<Figure[]> {
  const answer = JSON.stringify({ data: rideSamples(SIX_HOURS) });
  const { data } = JSON.parse(answer);

  const ride = JSON.stringify(rideSamples(3600));
  // A spy would remember every answer itself.
  const { getWorkoutData } = ApiService;
  ApiService.getWorkoutData = async () => ({ data: JSON.parse(ride) as StreamRaw });
  const { signal } = new AbortController();
  /** Bytes that are in use once so many cards have drawn an hour each. */
  const after = async (cards: number) => {
    for (let id = 1; id <= cards; id += 1) await loadLine({ id, total_time: 3600 }, signal);
    collectGarbage();
    return process.memoryUsage().heapUsed;
  };
  const few = await after(20);
  const many = await after(200);
  ApiService.getWorkoutData = getWorkoutData;

  return [
    {
      name: "six hours of samples to the line of a notice's card / JSON.parse of the answer",
      ratio: fastest(() => readWorkoutLine(data, SIX_HOURS)) / fastest(() => JSON.parse(answer)),
      aim: 'at most 2.5',
    },
    {
      name: `memory after 200 such cards / after 20, ${((many - few) / 1e6).toFixed(1)} MB more`,
      ratio: many / few,
      aim: 'at most 1.5',
    },
  ];
}
