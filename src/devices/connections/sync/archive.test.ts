// @vitest-environment node
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import { runSignOutStep } from '#/backend/session/signOutSteps';
import { GET_ME, GET_PROFILE } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { SyncedFitFile } from '#/backend/types';
import { fitFile } from '#/devices/protocols/fit/fit.fixture';
import { fitTimeText } from '#/devices/protocols/fit/fitTime';
import { t } from '#/locale/translate';
import { textHex } from '#/platform/hash';
import type { openNodeFiles } from '#/platform/nodeFiles.fixture';
import { stored } from '#/platform/recordingStore.fixture';
import { fileRides, rideId, sendFile } from '#/rides/fileRides';
import { outbox } from '#/rides/outbox';
import { whenSettled } from '#/rides/settled';
import { moveArchive } from './archive';

// Real files on the computer's disk stand in for the phone's, so the tests can lay out folders and
// see what is left of them.
vi.mock('#/platform/files', async () => ({
  files: { ...(await import('#/platform/nodeFiles.fixture')).openNodeFiles(), caches: null },
}));
// Its `stored` map holds what the app would keep in its database; `keys` reads it directly.
vi.mock('#/platform/recordingStore', () => import('#/platform/recordingStore.fixture'));

/**
 * The cast gives access to helpers such as `dispose`, which only the fixture has.
 */
const files = (await import('#/platform/files')).files as ReturnType<typeof openNodeFiles>;
const ATHLETE = 7;
const root = `${files.documents}/device-workouts`;
const keys = () => [...stored.keys()];

/**
 * The size serves as the id too, so files of different lengths get different rows unless `changes`
 * says otherwise.
 */
const rowOf = (name: string, size: number, changes: Partial<SyncedFitFile> = {}) =>
  ({ id: size, filename: name, file_size: size, ...changes }) as SyncedFitFile;
const DONE = { status: 'processed', workout_id: 5 };

afterAll(() => files.dispose());
const signIn = (user: object) => dispatch({ type: GET_ME, payload: { user } });
// The athlete is signed in anew because some tests sign in somebody else. The disk isn't emptied
// here: a test whose file stays must remove it, or a later check for an empty `root` fails.
beforeEach(() => {
  signIn({ id: ATHLETE, role: 'athlete' });
  outbox.clear();
  stored.clear();
});

test('files that former versions kept are sent if the server lacks them, and none stays', async () => {
  // One, two and three records give three sizes, by which the uploads are told apart below.
  const [there, missing, computer] = [1, 2, 3].map((length) =>
    fitFile(Array.from({ length }, () => 1)),
  ) as [Uint8Array, Uint8Array, Uint8Array];
  const place = (device: string, file: string) =>
    `${root}/${ATHLETE}/ble-${textHex(device)}/${file}`;
  await files.writeBytes(place('garmin/C0:01/garmin-1.fit', '0.fit'), there);
  await files.writeBytes(place('garmin/C0:01/garmin-2.fit', '0.fit'), missing);
  await files.writeBytes(place('C0:02', '1700000000.fit'), computer);
  // A broken-off download: it must be neither sent nor left lying.
  await files.writeBytes(place('C0:02', '1700000001.fit.partial'), computer.slice(3));

  const rows = [rowOf('garmin-1.fit', there.length, DONE)];
  // The first look at the server fails. Without the list nobody can tell which files are missing,
  // so all three folders have to stay.
  const list = vi.spyOn(ApiService, 'getSyncedFitFiles').mockRejectedValueOnce(new Error('away'));
  await moveArchive();
  expect(await files.list(`${root}/${ATHLETE}`)).toHaveLength(3);

  list.mockImplementation(async () => rows);
  const sent: number[] = [];
  vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockImplementation(async (form) => {
    const size = Number(form.get('fit_file_size'));
    const { name } = form.get('fit_file') as File;
    sent.push(size);
    // The new row joins the list, so later looks find it, and the answer holds just this newest
    // one.
    rows.push(rowOf(name, size, DONE));
    return { data: { imports: rows.slice(-1) } };
  });
  await moveArchive();
  await whenSettled([...outbox.rides.get().keys()]);
  expect(sent.sort()).toEqual([missing.length, computer.length]);
  // A Garmin file gets its name from the end of the decoded folder name; the other gets it from
  // its own file name with a prefix.
  expect(rows.map(({ filename }) => filename).sort()).toEqual([
    'garmin-1.fit',
    'garmin-2.fit',
    'igpsport-1700000000.fit',
  ]);
  expect(await files.list(root)).toEqual([]);
  // Nor is it fetched from its device once more.
  const known = { athleteId: ATHLETE, name: 'garmin-1.fit', size: there.length };
  expect(fileRides.read(rideId(known))?.stage).toBe('saved');
});

const WATCH = 'garmin-1100000000-3-7-16.fit';
const UUID = 'garmin-00112233445566778899aabbccddeeff.fit';
/**
 * The start that `WATCH` carries in its name, in milliseconds; `UUID` has no such number.
 */
const BEGAN = Date.parse(fitTimeText(1_100_000_000));

// All rows have the file's size. A start one day off makes it another ride, so the file is sent; 9
// seconds off is still the same ride. Where the name tells no start, the size is enough. The last
// row matches by name, and a processed import without a workout isn't repeated.
test.each([
  ['another ride of its size', WATCH, { ...DONE, start_time: BEGAN - 86_400_000 }, true],
  ['its ride, by another road', WATCH, { ...DONE, start_time: BEGAN + 9000 }, false],
  ['a ride of its size, where nothing tells its start', UUID, { ...DONE, start_time: 1 }, false],
  ['its import, whose workout was deleted', WATCH, { filename: WATCH, status: 'processed' }, false],
])('a file of a former version, while the server has %s', async (_, name, row, isSent) => {
  const bytes = fitFile([1, 2]);
  await files.writeBytes(`${root}/${ATHLETE}/ble-${textHex(`garmin/C0:01/${name}`)}/0.fit`, bytes);
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([
    rowOf('another.fit', bytes.length, row),
  ]);
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockResolvedValue({
    data: { imports: [rowOf(name, bytes.length, DONE)] },
  });
  upload.mockClear();
  await moveArchive();
  await whenSettled([...outbox.rides.get().keys()]);
  // `Number` turns the expected flag into a count: true is one upload, false is none.
  expect(upload).toHaveBeenCalledTimes(Number(isSent));
  expect(await files.list(root)).toEqual([]);
});

test('a file waits until the server has made a workout of it, and is sent again if it fails', async () => {
  const bytes = fitFile([1, 2]);
  const path = `${root}/${ATHLETE}/ble-${textHex(`garmin/C0:01/${WATCH}`)}/0.fit`;
  await files.writeBytes(path, bytes);
  const row = rowOf(WATCH, bytes.length, { status: 'processing' });
  // The same object is listed each time, so changing its status below changes what the second pass
  // sees.
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockImplementation(async () => [row]);
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockClear();
  upload.mockResolvedValue({ data: { imports: [rowOf(WATCH, bytes.length, DONE)] } });
  await moveArchive();
  expect(await files.exists(path)).toBe(true);
  row.status = 'failed';
  outbox.clear();
  await moveArchive();
  await whenSettled([...outbox.rides.get().keys()]);
  // Counts both passes: the first, with the import under way, sent nothing.
  expect(upload).toHaveBeenCalledTimes(1);
  expect(await files.list(root)).toEqual([]);
});

test('a file waits while somebody is signed in who may not add workouts for its athlete', async () => {
  const path = `${root}/${ATHLETE}/ble-${textHex('C0:02')}/1700000000.fit`;
  await files.writeBytes(path, fitFile([1]));
  // The server lacks the file, so the missing right is all that keeps it from being sent.
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([]);
  signIn({ id: 9, role: 'coach' });
  // He may look at all that she has.
  const watched = { coaching_relationship: 'assistant', assistant_permissions: { view: true } };
  // Viewing is the only permission given, and the athlete is in his list, so being able to see her
  // isn't enough to send.
  dispatch({ type: GET_PROFILE, payload: { athletes: [{ id: ATHLETE, ...watched }] } });
  await moveArchive();
  expect(keys()).toEqual([]);
  expect(await files.exists(path)).toBe(true);
  await files.remove(path);
});

test('a file that is read during a sign-out waits for its own athlete', async () => {
  const path = `${root}/${ATHLETE}/ble-${textHex('C0:02')}/1700000000.fit`;
  await files.writeBytes(path, fitFile([1]));
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([]);
  const read = vi.spyOn(files, 'readBytes').mockImplementationOnce(async () => {
    // The session ends between the start of the read and its result, so the bytes arrive when
    // their athlete is no longer signed in.
    invalidateAuthSessionScope();
    return fitFile([1]);
  });
  await moveArchive();
  // Shows that the pass got as far as reading; otherwise the empty store would prove nothing.
  expect(read).toHaveBeenCalled();
  expect(keys()).toEqual([]);
  expect(await files.exists(path)).toBe(true);
  await files.remove(path);
});

test('a file leaves the phone once it is a workout, or at the sign-out once the server has it', async () => {
  const bytes = fitFile([1, 2, 3]);
  const [first, second] = ['a.fit', 'b.fit'].map((name) => ({
    athleteId: ATHLETE,
    name,
    size: bytes.length,
  })) as [Parameters<typeof sendFile>[0], Parameters<typeof sendFile>[0]];
  const rows = [rowOf('a.fit', bytes.length, { id: 1, ...DONE })];
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockImplementation(async () => rows);
  const upload = vi
    .spyOn(ApiService, 'uploadWorkoutFromCalendar')
    .mockResolvedValue({ data: { imports: rows } });
  await whenSettled([await sendFile(first, bytes)]);
  // The content is gone, and only a small mark stays by which the file is known as done.
  expect(keys()).toEqual([`done/${rideId(first)}`]);

  const working = rowOf('b.fit', bytes.length, { id: 2, status: 'processing' });
  upload.mockResolvedValue({ data: { imports: [working] } });
  const id = await sendFile(second, bytes);
  // The import doesn't finish here, so the test waits for this stage instead of the end.
  await vi.waitFor(() => expect(fileRides.read(id)?.stage).toBe('processing'));
  expect(keys()).toContain(`piece/${id}/0`);
  // The server has the content by now, so the sign-out may drop the pieces; the ride itself must
  // still be known afterwards.
  await runSignOutStep('files', { expired: false });
  outbox.clear();
  expect(keys()).not.toContain(`piece/${id}/0`);

  // He is back, and the server has made a workout of it meanwhile.
  rows.push({ ...working, ...DONE });
  // Without its content the ride can't be sent again: it has to find its workout in the list, and
  // the count of two uploads, one per file, shows that it does.
  await outbox.resume(fileRides);
  await whenSettled([id]);
  expect(fileRides.read(id)?.stage).toBe('saved');
  expect(upload).toHaveBeenCalledTimes(2);
});

test('a file that finds no room leaves nothing behind, unless it was there already', async () => {
  // Large enough to take more than one write, so the store can fill up halfway.
  const file = { athleteId: ATHLETE, name: 'long.fit', size: 400_000 };
  const bytes = new Uint8Array(file.size);
  const fillUp = () => {
    const set = vi.spyOn(stored, 'set');
    set.mockImplementation((key, text) => {
      // The current call is counted already: the first write passes and the second fails.
      if (set.mock.calls.length > 1) throw new Error('database or disk is full');
      // Calling `stored.set` here would run the mock again without end.
      return Map.prototype.set.call(stored, key, text);
    });
    return set;
  };
  const full = fillUp();
  await expect(sendFile(file, bytes)).rejects.toThrow(t('nearby.error.storageFull'));
  // The piece that did get written has been taken back.
  expect(keys()).toEqual([]);
  // Room again, so that the next call can store the whole file.
  full.mockRestore();

  vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockRejectedValue(new Error('away'));
  await whenSettled([await sendFile(file, bytes)]);
  const kept = keys();
  fillUp();
  await expect(sendFile(file, bytes)).rejects.toThrow(t('nearby.error.storageFull'));
  // The failed second attempt must not clear away pieces of the first, which still wait to be
  // sent.
  expect(keys()).toEqual(kept);
});
