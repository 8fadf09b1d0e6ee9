// @vitest-environment node
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createCentral } from '../../src/platform/bluetoothCentral';
import { sandboxRadio } from '../../src/platform/sandboxRadio';
import { type Sandbox, startSandbox } from '../server.ts';

/** What a page has and Node lacks: it reads the events of a response as they come. */
class Events extends EventTarget {
  /**
   * Aborting it ends the fetch, which is how the server learns that the page has gone.
   */
  private readonly ended = new AbortController();

  constructor(url: string) {
    super();
    // A constructor can't wait, so the reading runs on by itself. A failed fetch ends in an error
    // event, and so does the abort by close().
    void this.read(url).catch(() => this.dispatchEvent(new Event('error')));
  }

  private async read(url: string): Promise<void> {
    const { body } = await fetch(url, { signal: this.ended.signal });
    let text = '';
    for await (const part of body as unknown as AsyncIterable<Uint8Array>) {
      text += new TextDecoder().decode(part);
      const events = text.split('\n\n');
      // The last piece has no blank line behind it yet, so it waits for the next part: 'data:
      // 1\n\nda' gives one event and keeps 'da'.
      text = events.pop() ?? '';
      for (const each of events) {
        const type = /^event: (.*)$/m.exec(each)?.[1] ?? 'message';
        const data = /^data: (.*)$/m.exec(each)?.[1];
        // The lines that only keep the stream open, ':' and a blank line, have no data and end
        // here.
        if (data) this.dispatchEvent(new MessageEvent(type, { data }));
      }
    }
  }

  close(): void {
    this.ended.abort();
  }
}

let sandbox: Sandbox;
const opened: Events[] = [];

beforeEach(async () => {
  sandbox = await startSandbox({ port: 0 });
  // Taken before the stub replaces it, or the stub would call itself.
  const page = globalThis.fetch;
  // A page asks for paths without a host, which Node's own fetch refuses.
  vi.stubGlobal('fetch', (path: string, init?: RequestInit) =>
    page(new URL(path, sandbox.url), init),
  );
  vi.stubGlobal(
    'EventSource',
    class extends Events {
      constructor(url: string) {
        super(url);
        opened.push(this);
      }
    },
  );
});
afterEach(async () => {
  vi.unstubAllGlobals();
  await sandbox.close();
});

const UART = '-b5a3-f393-e0a9-e50e24dcca7e';
const LIST = '01 06 FF 55 01 FF FF 00 04 7F 01 FF FF FF FF FF FF FF FF 91 08 06 10 01';

/** Asks the bike computer for its rides, as a page just opened. */
async function listRides(id: string): Promise<Uint8Array> {
  const link = await createCentral(sandboxRadio()).connect(id, { mtu: 247, timeoutMs: 3000 });
  // Listens before the request goes out, so that no answer can come too early.
  const answer = new Promise<Uint8Array>((resolve, reject) =>
    link.subscribe(`6e400001${UART}`, `6e400003${UART}`, resolve, reject),
  );
  const request = Uint8Array.from(LIST.split(' ').map((each) => parseInt(each, 16)));
  await link.write(`6e400001${UART}`, `6e400002${UART}`, request, true);
  return answer;
}

it('lends its devices to one page at a time, and has them back when the page closes', async () => {
  const central = createCentral(sandboxRadio());
  expect(await central.state()).toBe('on');
  const id = await new Promise<string>((resolve) => {
    const stop = central.scan({}, (device) => {
      if (!device.name?.startsWith('BSC')) return;
      stop();
      resolve(device.id);
    });
  });
  const list = [1, 6, 0xff, 0xff, 2];
  expect([...(await listRides(id)).subarray(0, 5)]).toEqual(list);
  // Had the first attempt taken it from the other page, the second would succeed.
  for (const _ of [1, 2]) {
    await expect(central.connect(id)).rejects.toMatchObject({ errorCode: 203 });
  }
  // This ends the streams, and the server then hangs up each page's devices. That takes a moment,
  // so the next step tries again for up to 5 seconds.
  for (const page of opened) page.close();
  await vi.waitFor(
    async () => expect([...(await listRides(id)).subarray(0, 5)]).toEqual(list),
    5000,
  );
});
