import { existsSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { strToU8, zipSync } from 'fflate';
import { vi } from 'vitest';
import type { Download } from '#/platform/download';
import type { FileSystem } from '#/platform/files';
import { openNodeFiles } from '#/platform/nodeFiles.fixture';
import { createOtaEngine, type OtaFacilities } from './otaEngine';
import type { OtaStore } from './otaInstallation';

/** How many times faster the waits pass that a test has no patience for. */
const SPEED = 50;

export interface Answer {
  status?: number;
  body?: string | Uint8Array;
  /** Sends the beginning and then nothing more. */
  stalls?: boolean;
  /** Where it sends the phone on to. */
  location?: string;
}

export const bundleArchive = (script: string, more: Record<string, string> = {}): Uint8Array =>
  zipSync(
    Object.fromEntries(
      Object.entries({ 'app.bundle': script, 'drawable-mdpi/a.png': script, ...more }).map(
        ([path, text]) => [path, strToU8(text)],
      ),
    ),
  );

/** A phone with real files and a server beside it, on which the engine can be started anew. */
export async function openBench() {
  const files = openNodeFiles();
  const values = new Map<string, unknown>();
  const answers: Record<string, Answer> = {};
  const requests: string[] = [];
  const server = createServer((request, response) => {
    const path = (request.url ?? '').split('?', 1)[0] ?? '';
    if (request.method !== 'HEAD') requests.push(path);
    const { status = 200, body = '', stalls, location } = answers[path] ?? { status: 404 };
    response.writeHead(status, {
      ...(stalls && { 'Content-Length': 1e6 }),
      ...(location && { Location: location }),
    });
    if (stalls && request.method !== 'HEAD') response.write('begins');
    else response.end(body);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const host = `127.0.0.1:${(server.address() as AddressInfo).port}`;
  const origin = `http://${host}`;

  const store: OtaStore = {
    addToStorage: async ({ key, value }) => void values.set(key, value),
    removeFromStorage: async ({ key }) => void values.delete(key),
    getFromStorage: async <T>({ key }: { key: string }) => (values.get(key) as T) ?? null,
    getStorageCopies: async ({ key }) =>
      values.has(key) ? [{ source: 'sync', value: values.get(key) }] : [],
  };
  const download: Download = async (url, path, { headers, signal, onProgress } = {}) => {
    const response = await fetch(url, { headers, signal });
    const total = Number(response.headers.get('content-length'));
    await files.writeBytes(path, new Uint8Array());
    let received = 0;
    for await (const piece of response.body ?? []) {
      await files.appendBytes(path, piece);
      received += piece.length;
      onProgress?.(received, total);
    }
    return { status: response.status, bytes: received };
  };

  const log = { log: vi.fn(), error: vi.fn(), exception: vi.fn() };
  const restart = vi.fn(async () => undefined);
  const appListeners = new Set<(active: boolean) => void>();
  const networkListeners = new Set<Parameters<OtaFacilities['subscribeNetwork']>[0]>();
  const subscribeTo =
    <Listener>(listeners: Set<Listener>) =>
    (listener: Listener) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    };
  const bench = {
    host,
    answers,
    files,
    values,
    store,
    log,
    restart,
    requests,
    clock: Date.parse('2027-01-01'),
    active: true,
    /** Without one the package's own script runs, whatever is installed. */
    hasLauncher: true,
    /** Waits of the engine that pass quickly, in milliseconds; the others take their time. */
    shortened: new Set([500, 1500]),
    /** What the server offers; a text is the whole reply. */
    offer(version: unknown, archive: Answer | Uint8Array, more: object = {}) {
      answers['/bundle.zip'] = archive instanceof Uint8Array ? { body: archive } : archive;
      const reply = { bundle_version: version, url: `${origin}/bundle.zip`, mandatory: 0, ...more };
      answers['/ota'] = { body: JSON.stringify(reply) };
    },
    answerCheck: (answer: Answer) => void (answers['/ota'] = answer),
    downloads: () => requests.filter((path) => path === '/bundle.zip').length,
    checks: () => requests.filter((path) => path === '/ota').length,
    bundle: async () => {
      const path = `${files.documents}/ota/app.bundle`;
      return (await files.exists(path)) ? files.readText(path) : null;
    },
    write: (path: string, text: string) => files.writeText(`${files.documents}/${path}`, text),
    exists: (path: string) => files.exists(`${files.documents}/${path}`),
    setActive(active: boolean) {
      bench.active = active;
      for (const listener of [...appListeners]) listener(active);
    },
    reportNetwork(connected: boolean, reachable: boolean | null = null) {
      for (const listener of [...networkListeners]) listener({ connected, reachable });
    },
    /** A new process over the same files and stored values. */
    start(changes: Partial<OtaFacilities> = {}) {
      const bundle = fileURLToPath(`${files.documents}/ota/app.bundle`);
      const startsBundle = bench.hasLauncher && existsSync(bundle);
      return createOtaEngine({
        android: true,
        address: `${origin}/ota`,
        files,
        store,
        log,
        trust: { hosts: [host], plainHttp: true },
        download,
        restart,
        runsPackageScript: () => !startsBundle,
        now: () => bench.clock,
        after(ms, run) {
          const timer = setTimeout(run, bench.shortened.has(ms) ? ms / SPEED : ms);
          return () => clearTimeout(timer);
        },
        isActive: () => bench.active,
        subscribeActive: subscribeTo(appListeners),
        subscribeNetwork: subscribeTo(networkListeners),
        ...changes,
      });
    },
    /** Installs 3.14.77 and starts the app anew, as after its restart. */
    async startWithBundle() {
      bench.offer(31477, bundleArchive('script 77'));
      await bench.start().checkForUpdates();
      const engine = bench.start();
      await engine.checkOtaUpdateStatus();
      restart.mockClear();
      return engine;
    },
    close() {
      server.closeAllConnections();
      server.close();
      files.dispose();
    },
  };
  return bench;
}

export type Bench = Awaited<ReturnType<typeof openBench>>;

/** Files and store of a phone that dies at the given change: nothing is changed after that. */
export function dyingPhone(
  files: FileSystem,
  store: OtaStore,
  changesLeft: number,
): { files: FileSystem; store: OtaStore; died(): boolean } {
  let left = changesLeft;
  const orDie = <Args extends unknown[], Result>(change: (...args: Args) => Promise<Result>) =>
    (async (...args: Args) => {
      left -= 1;
      if (left < 0) throw new Error('The phone is off');
      return change(...args);
    }) as (...args: Args) => Promise<Result>;
  return {
    died: () => left < 0,
    files: {
      ...files,
      writeText: orDie(files.writeText),
      writeBytes: orDie(files.writeBytes),
      appendBytes: orDie(files.appendBytes),
      makeDirectory: orDie(files.makeDirectory),
      move: orDie(files.move),
      async remove(path) {
        left -= 1;
        if (left >= 0) return files.remove(path);
        // Cut short in the middle: of a folder, just the bundle happens to be left.
        const isBundleFolder = await files.exists(`${path}/app.bundle`);
        for (const name of left === -1 && isBundleFolder ? await files.list(path) : []) {
          if (name !== 'app.bundle') await files.remove(`${path}/${name}`);
        }
        throw new Error('The phone is off');
      },
    },
    store: {
      ...store,
      addToStorage: orDie(store.addToStorage),
      removeFromStorage: orDie(store.removeFromStorage),
    },
  };
}
