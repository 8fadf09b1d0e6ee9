import { expect, it } from 'vitest';
import type { RecordingSample, RecordingSession } from '../types';
import { createDisk } from './store.fixture';

const ID = '1700000000000_7';

const session = (fields: Partial<RecordingSession> = {}): RecordingSession => ({
  id: ID,
  userId: 7,
  startedAt: '2023-11-14T22:13:20.000Z',
  sportType: 'running',
  status: 'recording',
  ...fields,
});
const samples = (from: number, to: number): RecordingSample[] =>
  Array.from({ length: to - from + 1 }, (_, at) => ({
    t: from + at,
    ts: 1_700_000_000_000 + (from + at) * 1000,
    clock: 1,
    distance: (from + at) * 3,
    movingTime: from + at,
    hr: 100 + from + at,
  }));
const times = (read: RecordingSample[]) => read.map(({ t }) => t);

function begun() {
  const disk = createDisk();
  const storage = disk.storage();
  storage.createSession(session());
  expect(storage.appendSampleChunk(ID, samples(1, 5))).toBe(0);
  expect(storage.appendSampleChunk(ID, samples(6, 9))).toBe(1);
  return { ...disk, disk, storage };
}

it('finds the chunk that was written last, also when the app ended before it was counted', () => {
  const { texts, storage } = begun();
  texts.set(`samples_${ID}_2`, JSON.stringify(samples(10, 12)));
  for (let reading = 0; reading < 2; reading += 1)
    expect(times(storage.getSamples(ID))).toHaveLength(12);
  expect(storage.appendSampleChunk(ID, samples(13, 14))).toBe(3);
  texts.delete(`chunk_count_${ID}`);
  expect(storage.getSamples(ID)).toHaveLength(14);
});

it('writes over the one chunk that its writer names', () => {
  const { texts, storage } = begun();
  texts.delete(`chunk_count_${ID}`);
  expect(storage.appendSampleChunk(ID, samples(10, 12), 2)).toBe(2);
  expect(storage.getSamples(ID)).toHaveLength(12);
});

it.each([
  ['a count that is none', `chunk_count_${ID}`, 'x', 'Recording chunks are damaged', 9],
  ['a count too high', `chunk_count_${ID}`, '1000001', 'Recording chunks are damaged', 9],
  ['an empty chunk', `samples_${ID}_0`, '', 'A recording chunk is missing', 4],
  ['a chunk of another kind', `samples_${ID}_0`, '{}', 'A recording chunk is damaged', 4],
  ['half a chunk', `samples_${ID}_1`, '[{"t":6', '', 5],
  // Only what goes back in time is dropped.
  ['time that falls', `samples_${ID}_1`, '[{"t":4},{"t":7},null]', 'Recording timeline', 6],
])('says that %s is damaged, and keeps the rest', async (_, key, text, message, left) => {
  const { texts, storage } = begun();
  texts.set(key, text);
  expect(() => storage.getSamples(ID)).toThrow(message);
  const recording = await storage.readRecording(ID);
  expect(recording.samples).toHaveLength(left);
  expect(recording.incomplete).toBe(true);
});

it('closes the last lap of a recording that was cut off', async () => {
  const { storage } = begun();
  const statistics = { hr: { average: 102, maximum: 103 } } as never;
  const first = { index: 1, startT: 0, endT: 3, trigger: 'manual' as const };
  storage.replaceLaps(ID, [{ ...first, summary: { distance: 9, statistics } }]);
  const recording = await storage.readRecording(ID);
  expect(recording.laps[1]).toMatchObject({
    index: 2,
    startT: 3,
    endT: 9,
    summary: { distance: 18, statistics: { hr: { average: 106.5, maximum: 109 } } },
  });
  expect(recording.summary).toEqual({ elapsedTime: 9, movingTime: 9, distance: 27 });
  expect(recording.incomplete).toBeUndefined();
});

it.each([
  ['with the index before it', '[', true],
  ['when the index before it is damaged as well', '{}', false],
])('replaces a damaged index: %s', (_, damage, hasBefore) => {
  const { texts, storage } = begun();
  storage.saveSummary(ID, { elapsedTime: 9, movingTime: 8, distance: 27 });
  storage.createSession(
    session({ id: '1700000099999_8', userId: 8, startedAt: '2023-11-14T22:15:00.000Z' }),
  );
  storage.finishSession('1700000099999_8');
  texts.set('recording_sessions', damage);
  if (!hasBefore) texts.set('recording_sessions_before', damage);
  expect(storage.getAllSessions()).toMatchObject([
    { id: ID, userId: 7, sportType: 'running', status: 'recording', summary: { distance: 27 } },
    { id: '1700000099999_8', userId: 8 },
  ]);
  expect(texts.get('recording_sessions_damaged')).toBe(damage);
  storage.createSession(session({ id: '1800000000000_7' }));
  expect(storage.getAllSessions()).toHaveLength(3);
});

it('offers what was cut off or refused, but nothing that is recorded or on its way', async () => {
  const { disk, storage } = begun();
  expect(storage.getUnfinishedSession(7)?.id).toBe(ID);
  expect(storage.getUnfinishedSession(8)).toBeNull();
  expect(storage.getOfferedSessions(7)).toEqual([]);
  expect(storage.getStoredRecordings()).toEqual([]);

  const nextStart = disk.storage();
  expect(nextStart.getOfferedSessions(7)).toMatchObject([{ id: ID }]);
  const otherTab = disk.storage({ isLockedElsewhere: async () => true });
  await otherTab.prepare();
  expect(otherTab.getOfferedSessions(7)).toEqual([]);
  expect(otherTab.getStoredRecordings()).toEqual([]);

  disk.full = true;
  nextStart.reviewSession(ID);
  disk.full = false;
  expect(nextStart.getOfferedSessions(7)).toMatchObject([{ id: ID }]);
  nextStart.reviewSession(ID);
  expect(nextStart.getOfferedSessions(7)).toEqual([]);
  nextStart.finishSession(ID);
  expect(nextStart.getUnfinishedSession(7)).toBeNull();
  expect(nextStart.getOfferedSessions(7)).toEqual([]);
  nextStart.finishSession(ID, { refusals: 1 });
  // One that can't be sent hides no other.
  const newer = '1800000000000_7';
  nextStart.createSession(session({ id: newer }));
  nextStart.finishSession(newer, { refusals: 2 });
  nextStart.release();
  expect(nextStart.getOfferedSessions(7)).toMatchObject([{ id: newer }, { id: ID }]);
  // Whoever has seen why is asked again only after another refusal.
  nextStart.reviewSession(newer);
  expect(nextStart.getOfferedSessions(7)).toMatchObject([{ id: ID }]);
  nextStart.finishSession(newer, { refusals: 3 });
  expect(nextStart.getOfferedSessions(7)).toMatchObject([{ id: newer }, { id: ID }]);
  nextStart.saveUploadResult(newer, {});
  nextStart.saveUploadResult(ID, { uploadJobId: 'job' });
  expect(nextStart.getOfferedSessions(7)).toEqual([]);
  expect(nextStart.getSession(ID)).toEqual(session({ status: 'uploaded', uploadJobId: 'job' }));
});

it('lists no recording that ended before its first samples were kept', () => {
  const { disk, storage } = begun();
  storage.createSession(session({ id: '1800000000000_7' }));
  expect(disk.storage().getStoredRecordings()).toMatchObject([{ id: ID }]);
});

it('answers without a store, and tries to open it again', async () => {
  const disk = createDisk();
  disk.broken = true;
  const storage = disk.storage();
  expect(storage.getAllSessions()).toEqual([]);
  expect(storage.getUnfinishedSession()).toBeNull();
  expect(storage.appendSampleChunk(ID, samples(1, 2))).toBe(-1);
  expect(() => storage.getSamples(ID)).toThrow('Local recording storage is unavailable');
  expect(() => storage.createSession(session())).toThrow('Local recording storage is unavailable');
  expect(() => storage.saveSummary(ID, { elapsedTime: 1, movingTime: 1, distance: 1 })).toThrow(
    'Recording session not found',
  );
  disk.broken = false;
  await storage.prepare();
  storage.createSession(session());
  storage.updateSessionStatus('none', 'finished');
  expect(storage.getAllSessions()).toHaveLength(1);
});
