// @vitest-environment node
import { utimes } from 'node:fs/promises';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { extractApiErrorMessage } from '#/backend/http/failureTexts';
import { clearAuthSession, persistAuthToken } from '#/backend/session/authSession';
import { t } from '#/locale/translate';
import { files } from '#/platform/files';
import type { openNodeFiles } from '#/platform/nodeFiles.fixture';
import { usbStorage } from '#/platform/usbStorage';
import { fetchFile, removeOldCopies, type ServerFile } from './serverFiles';

const server = vi.hoisted(() => ({ url: '' }));
vi.mock('#/backend/config', async (load) => ({
  ...(await load<object>()),
  get BASE_HOST() {
    return server.url;
  },
}));
vi.mock('#/platform/files', async () => ({
  files: (await import('#/platform/nodeFiles.fixture')).openNodeFiles(),
}));
// As phones do it: whatever comes is written to the path.
vi.mock('#/platform/download', async () => {
  const { download } = await import('#/platform/download.web');
  const { files } = await import('#/platform/files');
  return {
    download: async (...[url, path, options]: Parameters<typeof download>) => {
      const { content, ...answer } = await download(url, path, options);
      await files.writeBytes(path, new Uint8Array(await (content as Blob).arrayBuffer()));
      return answer;
    },
  };
});

const TOKEN = `1|${'a'.repeat(40)}`;
const requests: IncomingMessage[] = [];
let answer: (response: ServerResponse, path: string) => void;
const host = createServer((request, response) => {
  requests.push(request);
  answer(response, request.url ?? '');
});

beforeEach(async () => {
  if (!host.listening) {
    await new Promise<void>((resolve) => host.listen(0, '127.0.0.1', resolve));
    server.url = `http://127.0.0.1:${(host.address() as AddressInfo).port}`;
  }
  await persistAuthToken(TOKEN);
  await files.remove(`${files.caches}/user-files`);
  requests.length = 0;
  answer = (response, path) => response.end(`content of ${path}`);
});
afterAll(() => {
  host.close();
  (files as ReturnType<typeof openNodeFiles>).dispose();
});

const attachment = (over: Partial<ServerFile> = {}): ServerFile => ({
  record: 'note',
  recordId: 3,
  id: 7,
  name: 'plan.pdf',
  url: `${server.url}/storage/7`,
  ...over,
});
const refused = { code: 'FILE_REFUSED' };
const content = async (file: ServerFile) => files.readText((await fetchFile(file)).path);

test('files of one name stay apart, and each is fetched once', async () => {
  const other = attachment({ recordId: 4, id: 8, url: `${server.url}/storage/8` });
  const [first, again] = await Promise.all([fetchFile(attachment()), fetchFile(attachment())]);
  expect(again).toEqual(first);
  expect(await content(other)).toBe('content of /storage/8');
  expect(await content(attachment())).toBe('content of /storage/7');
  expect(requests).toHaveLength(2);
});

test('a copy leaves the phone after a month, a newer one stays', async () => {
  const older = attachment({ name: 'هفته #2, 50%.pdf' });
  const newer = attachment({ record: 'workout', id: 8 });
  for (const [file, days] of [
    [older, 31],
    [newer, 29],
  ] as const) {
    const written = Date.now() / 1000 - days * 86_400;
    await utimes(fileURLToPath((await fetchFile(file)).path), written, written);
  }
  await removeOldCopies();
  await Promise.all([older, newer].map((file) => fetchFile(file)));
  expect(requests).toHaveLength(3);
  expect(requests[2]?.url).toBe('/storage/7');
});

test('a refusal is no file, and leaves the copy that was there', async () => {
  await fetchFile(attachment());
  answer = (response) => response.writeHead(404).end('{"message":"فایل پیدا نشد"}');
  const missing = { status: 404, message: 'فایل پیدا نشد' };
  await expect(fetchFile(attachment({ id: 9 }))).rejects.toMatchObject(missing);
  await expect(fetchFile(attachment({ fresh: true }))).rejects.toMatchObject(missing);
  expect(await content(attachment())).toBe('content of /storage/7');
  answer = (response) => response.end('here again');
  expect(await content(attachment({ id: 9 }))).toBe('here again');
});

test('a broken line is told as such, in the words for it', async () => {
  answer = (response) =>
    response.writeHead(200, { 'Content-Length': 100 }).write('begins', () => response.destroy());
  const failure = await fetchFile(attachment()).catch((error) => error);
  expect(failure.code).toBe('ERR_NETWORK');
  expect(extractApiErrorMessage(failure, '')).toBe(t('uiStates.connectionBody'));
  answer = (response) => response.end('whole');
  expect(await content(attachment())).toBe('whole');
});

test('the token goes to the own server only, and only where it is asked for', async () => {
  await fetchFile(attachment());
  await fetchFile(attachment({ id: 8, withToken: true }));
  expect(requests.map(({ headers }) => headers.authorization)).toEqual([
    undefined,
    `Bearer ${TOKEN}`,
  ]);
  const foreign = vi.spyOn(globalThis, 'fetch');
  for (const [url, withToken] of [
    ['https://elsewhere.example/7', true],
    [`${server.url}.elsewhere.example/7`, true],
    ['http://elsewhere.example/7', false],
    ['file:///data/session.json', false],
  ] as const) {
    await expect(fetchFile(attachment({ id: 10, url, withToken }))).rejects.toMatchObject(refused);
  }
  expect(foreign).not.toHaveBeenCalled();
});

test('nothing stays after a sign-out, not even what arrives later', async () => {
  const { path } = await fetchFile(attachment());
  const picked = `${files.caches}/DocumentPicker/report.pdf`;
  await files.writeText(picked, 'blood test');
  const upload = `${files.caches}/xelto-upload-1-1.json.gz`;
  await files.writeText(upload, 'route');
  const asked = new Promise<() => void>((resolve) => {
    answer = (response) => resolve(() => response.end('late'));
  });
  const late = fetchFile(attachment({ id: 8 }));
  const send = await asked;
  await clearAuthSession();
  const left = await Promise.all([path, picked, upload].map(files.exists));
  expect(left).toEqual([false, false, false]);
  send();
  await expect(late).rejects.toThrow();
  expect(await files.exists(`${files.caches}/user-files/note-3/8/plan.pdf`)).toBe(false);
});

test('a file that would fill the phone is refused before it has come', async () => {
  answer = (response) => response.writeHead(200, { 'Content-Length': 2 ** 30 }).write('begins');
  await expect(fetchFile(attachment())).rejects.toMatchObject(refused);
});

test('the folder of a watch is closed with the session', async () => {
  vi.stubGlobal('showDirectoryPicker', async () => ({ name: 'Activity' }));
  await usbStorage()?.requestSmartActivitiesAccess(null);
  expect(await usbStorage()?.getPersistedTreeUri()).toBe('Activity');
  await clearAuthSession();
  expect(await usbStorage()?.getPersistedTreeUri()).toBeNull();
  vi.unstubAllGlobals();
});

test('whoever leaves ends the download, unless somebody else waits for it', async () => {
  const closed = new Promise((resolve) => {
    answer = (response) => response.on('close', resolve).write('begins');
  });
  const [leaving, staying] = [new AbortController(), new AbortController()];
  const first = fetchFile(attachment(), leaving.signal);
  const second = fetchFile(attachment(), staying.signal);
  await vi.waitFor(() => expect(requests).toHaveLength(1));
  leaving.abort();
  await expect(first).rejects.toMatchObject({ code: 'ERR_CANCELED' });
  staying.abort();
  await expect(second).rejects.toMatchObject({ code: 'ERR_CANCELED' });
  await closed;
});

test('an id from outside leads to no other folder', () =>
  expect(fetchFile(attachment({ id: '../../sessions' }))).rejects.toMatchObject(refused));
