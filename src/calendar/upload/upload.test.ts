import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import type { LocalFile } from '#/platform/localFile';
import { outbox } from '#/rides/outbox';
import { sendHealthDocument } from '../documents/analysis';
import { classifyCalendarPickFile } from './fileKinds';
import { uploadedDay, uploadMessages } from './uploadMessages';
import { uploadCalendarFiles } from './uploadRun';

await loadAllTexts();

test.each([
  ['Ride.FIT', '', 'fit'],
  ['plan.wse', '', 'wse'],
  ['REPORT.PDF ', '', 'health_document'],
  ['scan', 'image/jpeg', 'health_document'],
  ['notes.txt', 'text/plain', 'unsupported'],
  [undefined, undefined, 'unsupported'],
])('%s of the type "%s" is taken as %s', (name, type, kind) => {
  expect(classifyCalendarPickFile(name, type)).toBe(kind);
});

const file = (name: string): LocalFile => ({
  path: 'blob:x',
  name,
  type: '',
  size: 1,
  blob: new Blob(['x']),
});
const imported = (id: number, start_time: number) => ({
  data: {
    imports: [{ id, filename: `${id}.fit`, status: 'processed', workout_id: id, start_time }],
  },
});
const analysed = (status: string, more = {}) => ({ data: { id: 3, status, ...more } });

let current = true;
const send = (...names: string[]) =>
  uploadCalendarFiles(names.map(file), {
    athleteId: 7,
    dateKey: '1405/2/20',
    isCurrent: () => current,
    onProgress: () => undefined,
  });

const zone = process.env.TZ;
beforeEach(() => {
  process.env.TZ = 'Asia/Tehran';
  setRuntimeLocale('en');
  current = true;
  vi.useFakeTimers();
  vi.spyOn(ApiService, 'analyzeHealthDocument').mockResolvedValue({ data: { id: 3 } } as never);
});
afterEach(() => {
  process.env.TZ = zone;
  outbox.clear();
  vi.useRealTimers();
});

const said = (report: Awaited<ReturnType<typeof send>>) =>
  uploadMessages(report).map(({ type, text2 }) => `${type}: ${text2}`);

test('several files: each kind goes its way, and the newest workout is shown', async () => {
  const upload = vi
    .spyOn(ApiService, 'uploadWorkoutFromCalendar')
    .mockResolvedValueOnce(imported(1, 1_778_000_000) as never)
    .mockResolvedValueOnce(imported(2, 1_700_000_000) as never)
    .mockRejectedValueOnce(new Error('broken file'));
  const report = await send('a.fit', 'b.wse', 'c.fit', 'd.doc');
  expect(upload.mock.calls.map(([form]) => form.get('user_id'))).toEqual(['7', '7', '7']);
  expect(said(report)).toEqual([
    'success: 2 workout(s) processed.',
    'error: broken file',
    'info: Files ignored: 1.',
  ]);
  expect(uploadedDay(report)).toBe('1405/2/15');
});

test('a document survives a read that fails, and shows its day even without metrics', async () => {
  vi.spyOn(ApiService, 'getHealthDocument')
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValueOnce(analysed('Processing') as never)
    .mockResolvedValue(analysed('Completed', { test_date: '2026-05-01' }) as never);
  const sending = send('blood.pdf');
  await vi.runAllTimersAsync();
  const report = await sending;
  expect(report).toMatchObject({ documents: 1, metrics: 0, failedDocuments: 0 });
  expect(uploadedDay(report)).toBe('1405/2/11');
  expect(said(report)).toHaveLength(1);
});

test.each([
  ['scan', 'application/pdf', 'scan.pdf'],
  ['scan.jfif', 'image/jpeg', 'scan.jfif.jpeg'],
  ['Blood.PDF', 'application/pdf', 'Blood.PDF'],
])(
  'the report %s (%s) is sent by a name under which it can be opened',
  async (name, type, sent) => {
    const append = vi.spyOn(FormData.prototype, 'append');
    await sendHealthDocument({ athleteId: 7, file: { ...file(name), type } });
    expect(append).toHaveBeenCalledWith('file', expect.anything(), sent);
  },
);

test('a report that got another day after it was lost is sent with that day', async () => {
  const silence = new ApiError('', '', {});
  const analyze = vi.spyOn(ApiService, 'analyzeHealthDocument').mockRejectedValueOnce(silence);
  analyze.mockClear();
  const read = vi.spyOn(ApiService, 'getCalenderEvents').mockResolvedValueOnce({ data: [{}] });
  read.mockRejectedValueOnce(silence);
  const report = { athleteId: 7, file: file('late.pdf') };
  await expect(sendHealthDocument({ ...report, testDay: '2026-05-01' })).rejects.toBe(silence);
  const healthDocuments = [{ id: 4, original_filename: 'late.pdf' }];
  read.mockResolvedValue({ data: [{ healthDocuments }] });
  await sendHealthDocument({ ...report, testDay: '2026-05-02' });
  expect(analyze).toHaveBeenCalledTimes(2);
});

test.each([
  ['is still being read after three minutes', 'processing', 'info'],
  ['can’t be read', 'FAILED', 'error'],
])('a document that %s is said to be so', async (_, status, type) => {
  vi.spyOn(ApiService, 'getHealthDocument').mockResolvedValue(analysed(status) as never);
  const sending = send('blood.pdf');
  await vi.runAllTimersAsync();
  expect(uploadMessages(await sending).map((message) => message.type)).toEqual([type]);
});

test('workouts arrive also when another athlete is selected meanwhile', async () => {
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockImplementation(async () => {
    current = false;
    return imported(1, 1) as never;
  });
  await send('a.fit', 'b.fit');
  await vi.waitFor(() => expect(upload).toHaveBeenCalledTimes(2));
});

test('a workout that meets no line is kept for later, and that is said', async () => {
  const cutOff = Object.assign(new ApiError('', '/', {}), { code: 'ERR_NETWORK' });
  vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockRejectedValue(cutOff);
  expect(said(await send('a.fit'))).toEqual([expect.stringMatching(/^info: .*safe on this phone/)]);
  expect([...outbox.rides.get().values()]).toMatchObject([{ stage: 'waiting' }]);
});
