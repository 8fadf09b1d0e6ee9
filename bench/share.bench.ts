/*
 * Measures two costs of the share page: building its HTML for a long ride, and testing a picture
 * that arrives from it as a message. Each is divided by a JSON step on data of similar size, so
 * the figures depend less on the speed of the machine.
 */
import { buildShareHtml } from '#/workout/detail/share/page/buildShareHtml';
import { isPngDataUrl, LONGEST_MESSAGE } from '#/workout/detail/share/page/messages';
import { type Figure, fastest } from './figure';

const SIX_HOURS = 21_600;

export async function bench(): Promise<Figure[]> {
  const samples = Array.from({ length: SIX_HOURS }, (_, at) => ({
    elapsed_time: at,
    timestamp: 1_700_000_000 + at,
    power: 180 + (at % 90),
    heart_rate: 130 + (at % 40),
    speed: 28 + (at % 70) / 10,
    position_lat: 35.7 + at / 1e6,
    position_long: 51.4 + at / 1e6,
  }));
  const points = samples.map((sample) => ({
    timeSeconds: sample.elapsed_time,
    power: sample.power,
    positionLat: sample.position_lat,
    positionLong: sample.position_long,
  }));
  const page = (stream: object[]) => () =>
    buildShareHtml({ id: 1 }, stream as Record<string, unknown>[], 'en', true);
  // The page without samples is taken off, which leaves only what the ride itself adds.
  const ride = fastest(page(samples)) - fastest(page([]));

  // Encoders give four letters for three bytes.
  const content = 'iVBORw0KGgo'.padEnd(LONGEST_MESSAGE - 100, 'AbC3+/x9');
  const data = `data:image/png;base64,${content}`;
  // The wrapping and the data prefix take 46 of the 100 characters left free, so the message stays
  // 54 below LONGEST_MESSAGE.
  const message = JSON.stringify({ type: 'png', data });
  const { data: received } = JSON.parse(message);
  return [
    {
      name: 'a ride of six hours in the share page / JSON.stringify of its points',
      ratio: ride / fastest(() => JSON.stringify(points)),
      aim: 'at most 10',
    },
    {
      name: 'test of the largest picture from the share page / JSON.parse of its message',
      ratio: fastest(() => isPngDataUrl(received)) / fastest(() => JSON.parse(message)),
      aim: 'at most 0.3',
    },
  ];
}
