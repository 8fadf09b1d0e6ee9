import FitParser from 'fit-file-parser';
import { beforeAll, expect, it, vi } from 'vitest';
import { loadAppTexts } from '#/locale/translate';
import type { LocalFile } from '#/platform/localFile';
import type { RecordingExportInput, RecordingLap, RecordingSample } from '../types';
import { encodeFit } from './encodeFit';
import { encodeGpx } from './encodeGpx';
import { saveRecordingFile } from './saveRecordingFile';

const saved = vi.hoisted(() => ({ files: [] as LocalFile[] }));
vi.mock('#/platform/share', () => ({
  saveFile: async (file: LocalFile) => void saved.files.push(file),
}));
beforeAll(loadAppTexts);

const START = Date.parse('2024-03-05T06:07:08.090Z');

const sample = (t: number, fields: Partial<RecordingSample> = {}): RecordingSample => ({
  t,
  ts: START + t * 1000,
  clock: 1,
  distance: t * 10,
  movingTime: t,
  lat: 35.7 + t / 10_000,
  lng: 51.4,
  ...fields,
});
const recording = (
  samples: RecordingSample[],
  fields: Partial<RecordingExportInput> = {},
): RecordingExportInput => ({
  sessionId: `${START}_7`,
  startedAt: new Date(START).toISOString(),
  sportType: 'cycling',
  samples,
  laps: [],
  ...fields,
});
const lap = (startT: number, endT: number) => ({ startT, endT }) as RecordingLap;

async function readFit(bytes: Uint8Array) {
  const parser = new FitParser({
    force: false,
    strict: true,
    mode: 'list',
    lengthUnit: 'm',
    speedUnit: 'm/s',
  });
  // biome-ignore lint/suspicious/noExplicitAny: the file says what is in it.
  return (await parser.parseAsync(bytes.buffer as ArrayBuffer)) as any;
}

it('writes a ride that other programs read', async () => {
  const full = { alt: 1203.4, hr: 150, cadence: 90, speed: 36, power: 250 };
  const samples = [sample(1, full), sample(2, { lat: undefined, hr: 255, alt: -501 }), sample(3)];
  // Five minutes of rest, and a clock that was set back on the way.
  samples.push(sample(4, { ts: START + 304_000 }), sample(5, { ts: START }));
  const bytes = encodeFit(recording(samples, { laps: [lap(0, 2), lap(2, 4)] }));
  expect(bytes).toHaveLength(242 + 25 * 5 + 14 + 24 * 3);
  const fit = await readFit(bytes);
  expect(fit.file_ids[0]).toMatchObject({ type: 'activity', manufacturer: 'development' });
  expect(fit.records).toHaveLength(5);
  expect(fit.records[0]).toMatchObject({
    timestamp: new Date('2024-03-05T06:07:09.000Z'),
    position_lat: expect.closeTo(35.7001, 6),
    position_long: expect.closeTo(51.4, 6),
    altitude: 1203.4,
    heart_rate: 150,
    cadence: 90,
    distance: 10,
    speed: 10,
    power: 250,
  });
  for (const missing of ['position_lat', 'position_long', 'heart_rate', 'altitude', 'power']) {
    expect(fit.records[1][missing]).toBeUndefined();
  }
  expect(fit.events.map(({ event_type }: { event_type: string }) => event_type)).toEqual([
    'start',
    'stop_all',
    'start',
    'stop_all',
  ]);
  expect(fit.events[2].timestamp).toEqual(new Date('2024-03-05T06:12:11.000Z'));
  expect(
    fit.laps.map((each: Record<string, unknown>) => [
      each.total_timer_time,
      each.total_elapsed_time,
      each.total_distance,
    ]),
  ).toEqual([
    [2, 2, 20],
    [2, 302, 20],
    [1, 1, 10],
  ]);
  expect(fit.sessions[0]).toMatchObject({
    sport: 'cycling',
    num_laps: 3,
    total_timer_time: 5,
    total_elapsed_time: 304,
    total_distance: 50,
  });
  expect(fit.activity).toMatchObject({ num_sessions: 1, total_timer_time: 5 });
});

it('adds up the way from speeds where a sample has none', async () => {
  const without = { distance: undefined as never, speed: 36 };
  const fit = await readFit(encodeFit(recording([sample(1, without), sample(3, without)])));
  expect(fit.records.map(({ distance }: { distance: number }) => distance)).toEqual([10, 30]);
});

it('writes the track of each unbroken stretch', () => {
  const samples = [
    sample(1, { hr: 149.5, cadence: 90, alt: 1203.4, lat: 35.7001 }),
    sample(2, { cadence: 89.4, lat: 0.0000001 }),
    sample(3, { lat: undefined }),
    sample(4),
    // A second late is no pause, a millisecond more is one.
    sample(5, { ts: START + 7000 }),
    sample(6, { ts: START + 10_001 }),
  ];
  const gpx = encodeGpx(recording(samples, { sportType: 'running' }));
  const page = new DOMParser().parseFromString(gpx, 'application/xml');
  const segments = [...page.getElementsByTagName('trkseg')];
  expect(segments.map((segment) => segment.getElementsByTagName('trkpt').length)).toEqual([
    2, 2, 1,
  ]);
  expect(page.getElementsByTagName('name')[0]?.textContent).toBe('XELTO Running');
  expect(gpx).toContain(
    '<trkpt lat="35.7001" lon="51.4"><ele>1203.4</ele><time>2024-03-05T06:07:09.090Z</time>' +
      '<extensions><gpxtpx:TrackPointExtension><gpxtpx:hr>150</gpxtpx:hr>' +
      '<gpxtpx:cad>90</gpxtpx:cad></gpxtpx:TrackPointExtension></extensions></trkpt>' +
      '<trkpt lat="0.0000001" lon="51.4">',
  );
});

it.each([
  ['no sample', recording([]), 'No valid recorded samples'],
  ['no start', recording([sample(1)], { startedAt: 'x' }), 'No valid recorded samples'],
  ['falling time', recording([sample(2), sample(1)]), 'Invalid recording timeline'],
])('makes no file of a recording with %s', (_, input, message) => {
  expect(() => encodeFit(input)).toThrow(message);
  expect(() => encodeGpx(input)).toThrow(message);
});

it('saves a file under the time of the start, and says when there is no route', async () => {
  await saveRecordingFile(recording([sample(1)]), 'gpx');
  expect(saved.files[0]).toMatchObject({
    name: 'XELTO-2024-03-05T06-07-08-090-.gpx',
    type: 'application/gpx+xml',
  });
  const indoors = recording([sample(1, { lat: undefined, lng: undefined })]);
  await expect(saveRecordingFile(indoors, 'gpx')).rejects.toThrow('خروجی FIT را انتخاب کنید');
  await saveRecordingFile(indoors, 'fit');
  expect(saved.files).toHaveLength(2);
});
