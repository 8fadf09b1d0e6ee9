// @vitest-environment node
import { utimes } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { systemAlert } from '#/platform/alert';
import { type DownloadResult, download } from '#/platform/download';
import { files } from '#/platform/files';
import { pickImages, toJpeg } from '#/platform/imagePicker';
import type { openNodeFiles } from '#/platform/nodeFiles.fixture';
import { shareFile } from '#/platform/share';
import { pngDataUrl } from './page/messages';
import { connectSharePage } from './shareBridge';

// The device module stays real apart from its platform name, so code that branches on that name
// takes the Android way.
vi.mock('#/platform/device', async (load) => ({
  ...(await load<object>()),
  platformName: 'android',
}));
// The files are real ones on disk, which lets the tests list folders and change file times. The
// fixture is imported inside the factory because `vi.mock` is hoisted above the imports.
vi.mock('#/platform/files', async () => ({
  files: (await import('#/platform/nodeFiles.fixture')).openNodeFiles(),
}));
vi.mock('#/platform/alert');
vi.mock('#/platform/download');
vi.mock('#/platform/imagePicker');
vi.mock('#/platform/share');

const PNG = Buffer.from('iVBORw0KGgoAAAANSUhEUg==', 'base64');
const MAP = '/ArcGIS/rest/services/World_Street_Map/MapServer/export?bbox=1';
/**
 * The hosts in the order in which they are tried, whichever of them the page names.
 */
const [FIRST, SECOND] = ['https://server.arcgisonline.com', 'https://services.arcgisonline.com'];

let heard: [event: string, detail: unknown][];
let bridge: ReturnType<typeof connectSharePage>;
const close = vi.fn();
/**
 * A string goes out as it stands, so that text which isn't JSON can be sent too.
 */
const send = (message: unknown) =>
  bridge.receive(typeof message === 'string' ? message : JSON.stringify(message), close);

// The cache folder is emptied so that listings count this test's files alone. Clearing the mocks
// drops their calls but keeps an implementation set by `mockImplementation`, so a test that needs
// a certain download sets its own.
beforeEach(async () => {
  heard = [];
  vi.clearAllMocks();
  await files.remove(`${files.caches}`);
  await files.makeDirectory(`${files.caches}`);
  const page = new EventTarget();
  for (const event of ['xelto-photo', 'xelto-map', 'xelto-export-done', 'xelto-share-back']) {
    page.addEventListener(event, (raised) => {
      heard.push([event, (raised as CustomEvent).detail]);
    });
  }
  // The bridge's script is really run, with the event target standing in as `window`: a detail
  // that broke the script's syntax would fail here.
  bridge = connectSharePage((script) => new Function('window', script)(page));
});
afterAll(() => (files as ReturnType<typeof openNodeFiles>).dispose());

/** What each address answers: a picture, or a status without one. */
function serveMaps(answers: Record<string, Buffer | number>): void {
  // An unlisted address answers 404. A failed download leaves a body on disk as well, so there is
  // something to clean up.
  vi.mocked(download).mockImplementation(async (url, path): Promise<DownloadResult> => {
    const answer = answers[url] ?? 404;
    const body = typeof answer === 'number' ? Buffer.from('busy') : answer;
    await files.writeBytes(path, body);
    return { status: typeof answer === 'number' ? answer : 200, bytes: body.length };
  });
}

test('a map comes from the second host when the first has none', async () => {
  serveMaps({ [FIRST + MAP]: 500, [SECOND + MAP]: PNG });
  await send({ type: 'map', id: 'a', url: SECOND + MAP });
  const dataUrl = pngDataUrl(PNG.toString('base64'));
  expect(heard).toEqual([['xelto-map', { id: 'a', dataUrl }]]);
  expect(vi.mocked(download).mock.calls.map(([url]) => url)).toEqual([FIRST + MAP, SECOND + MAP]);
  // Neither the failed answer nor the map that was delivered leaves its file behind.
  expect(await files.list(`${files.caches}/user-files`)).toEqual(['parts']);
});

// Both are served with status 200, so the content has to be refused. The large one repeats the
// picture's bytes up to 10,485,761, one more than 10 MiB: it begins like the good picture and
// differs in size.
test.each([
  ['no picture', Buffer.from('<html>')],
  ['one that is too large', Buffer.alloc(10 * 1024 * 1024 + 1, PNG)],
])('%s is no map', async (_, answer) => {
  serveMaps({ [FIRST + MAP]: answer, [SECOND + MAP]: answer });
  await send({ type: 'map', id: 'a', url: FIRST + MAP });
  expect(heard).toEqual([['xelto-map', { id: 'a', error: true }]]);
  expect(systemAlert).not.toHaveBeenCalled();
});

test('whoever leaves stops the maps, and hears no more', async () => {
  // This download ends by its abort signal alone, so awaiting the request would hang if
  // `disconnect` didn't reach it. A single call shows that the second host isn't tried after that.
  vi.mocked(download).mockImplementation(
    (_url, _path, options) =>
      new Promise((_, reject) => options?.signal?.addEventListener('abort', reject)),
  );
  const request = send({ type: 'map', id: 'a', url: FIRST + MAP });
  bridge.disconnect();
  await request;
  expect(download).toHaveBeenCalledTimes(1);
  expect(heard).toEqual([]);
});

test('a picture is shared under a name of its own, one at a time', async () => {
  let endSharing = () => {};
  vi.mocked(shareFile).mockReturnValueOnce(
    new Promise((resolve) => {
      endSharing = resolve;
    }),
  );
  const picture = { type: 'png', data: pngDataUrl(PNG.toString('base64')) };
  const first = send(picture);
  // From here the picture is written and its sharing is pending. The second request comes back at
  // once, without an event of success or failure.
  await vi.waitFor(() => expect(shareFile).toHaveBeenCalled());
  await send(picture);
  expect(heard).toEqual([]);
  endSharing();
  await first;
  expect(heard).toEqual([['xelto-export-done', {}]]);
  const [shared] = vi.mocked(shareFile).mock.calls[0] ?? [];
  expect(shared).toMatchObject({
    type: 'image/png',
    name: expect.stringMatching(/^Xeltora-\d+\.png$/),
  });
  // The file outlives the sharing, since the receiving app may read it later.
  expect(Buffer.from(await files.readBytes(shared?.path ?? ''))).toEqual(PNG);
});

test('what cannot be saved is told to the page, and to the user unless the page is to blame', async () => {
  // A JPEG is refused before anything is written, and only the page hears of it. A failed share
  // below reaches the page and the user.
  await send({ type: 'png', data: 'data:image/jpeg;base64,/9j/' });
  expect(systemAlert).not.toHaveBeenCalled();
  vi.mocked(shareFile).mockRejectedValueOnce(new Error('no app'));
  await send({ type: 'png', data: pngDataUrl(PNG.toString('base64')) });
  expect(systemAlert).toHaveBeenCalledTimes(1);
  expect(heard).toEqual(Array(2).fill(['xelto-export-done', { error: true }]));
});

test('pictures of the day before make room for the next one', async () => {
  const folder = `${files.caches}/user-files/xelto-workout-shares`;
  // With a limit of one day, 25 hours is too old and 23 is not. The third is old too, but its "3a"
  // doesn't fit the pattern of digits, so it stays. Two kept and one new make three.
  for (const [name, hours] of [
    ['Xeltora-1.png', 25],
    ['Xeltora-2.png', 23],
    ['Xeltora-3a.png', 25],
  ] as const) {
    await files.writeBytes(`${folder}/${name}`, PNG);
    // `utimes` takes seconds, `Date.now()` gives milliseconds.
    const written = Date.now() / 1000 - hours * 3600;
    await utimes(fileURLToPath(`${folder}/${name}`), written, written);
  }
  await send({ type: 'png', data: pngDataUrl(PNG.toString('base64')) });
  const kept = await files.list(folder);
  expect(kept).toHaveLength(3);
  expect(kept).toEqual(expect.arrayContaining(['Xeltora-2.png', 'Xeltora-3a.png']));
});

const picked = { path: '', name: 'Lake.jpg', type: 'image/jpeg', size: 4 };
/**
 * The stated size stays 4 even for empty content, so the size doesn't give an empty photo away.
 */
async function pickContent(content: string): Promise<void> {
  const path = `${files.caches}/lake`;
  await files.writeText(path, content);
  vi.mocked(pickImages).mockResolvedValueOnce([{ ...picked, path: `${path}.original` }]);
  vi.mocked(toJpeg).mockResolvedValueOnce({ ...picked, path });
}

test('a photo goes to the page and stays nowhere else', async () => {
  await pickContent('lake');
  await send({ type: 'photo' });
  const dataUrl = `data:image/jpeg;base64,${btoa('lake')}`;
  expect(heard).toEqual([['xelto-photo', { dataUrl, name: 'Lake.jpg' }]]);
  expect(await files.exists(`${files.caches}/lake`)).toBe(false);
});

test('a choice that was given up is no failure, an empty photo is one', async () => {
  vi.mocked(pickImages).mockResolvedValueOnce([]);
  await send({ type: 'photo' });
  expect(systemAlert).not.toHaveBeenCalled();
  await pickContent('');
  await send({ type: 'photo' });
  expect(systemAlert).toHaveBeenCalledTimes(1);
  // Even the failed photo raises no event: the user gets an alert, the page hears nothing.
  expect(heard).toEqual([]);
});

// "constructor" is a name that plain objects inherit, so a lookup without an own-key check would
// find it. An id of 81 characters is one over the limit. The long message is valid JSON that would
// close the page, so its length alone stops it.
test.each([
  ['no JSON', 'close'],
  ['null', 'null'],
  ['another type', { type: 'constructor' }],
  ['a map of elsewhere', { type: 'map', id: 'a', url: `https://maps.example${MAP}` }],
  ['a map without a name', { type: 'map', id: 5, url: FIRST + MAP }],
  ['a map with a long name', { type: 'map', id: 'a'.repeat(81), url: FIRST + MAP }],
  ['too long a message', `{"type":"close"}${' '.repeat(24 * 1024 * 1024)}`],
])('%s gets no answer', async (_, message) => {
  await send(message);
  expect([heard, close.mock.calls, vi.mocked(download).mock.calls]).toEqual([[], [], []]);
});

test('the page closes itself, also when Back is to lead out of it', async () => {
  // Going back merely tells the page; `close` runs when the page itself asks for it.
  bridge.goBack();
  expect(heard).toEqual([['xelto-share-back', null]]);
  await send({ type: 'close' });
  expect(close).toHaveBeenCalledTimes(1);
});
