// @vitest-environment node
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createCentral } from '../../src/platform/bluetoothCentral';
import { sandboxRadio } from '../../src/platform/sandboxRadio';
import { type Sandbox, startSandbox } from '../server.ts';

/** What a page has and Node lacks: it reads the events of a response as they come. */
class Events extends EventTarget {
  private readonly ended = new AbortController();

  constructor(url: string) {
    super();
    void this.read(url).catch(() => this.dispatchEvent(new Event('error')));
  }

  private async read(url: string): Promise<void> {
    const { body } = await fetch(url, { signal: this.ended.signal });
    let text = '';
    for await (const part of body as unknown as AsyncIterable<Uint8Array>) {
      text += new TextDecoder().decode(part);
      const events = text.split('\n\n');
      text = events.pop() ?? '';
      for (const each of events) {
        const type = /^event: (.*)$/m.exec(each)?.[1] ?? 'message';
        const data = /^data: (.*)$/m.exec(each)?.[1];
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
  const page = globalThis.fetch;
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

it('lends its devices to one page at a time, and has them back when the page closes', async () => {
  const central = createCentral(sandboxRadio());
  expect(await central.state()).toBe('on');
  const id = await new Promise<string>((resolve) => {
    const stop = central.scan({ services: ['0000180d-0000-1000-8000-00805f9b34fb'] }, (device) => {
      stop();
      resolve(device.id);
    });
  });

  async function readPulse() {
    const link = await createCentral(sandboxRadio()).connect(id, { timeoutMs: 3000 });
    const [service] = await link.services();
    const [characteristic] = service?.characteristics ?? [];
    return new Promise<Uint8Array>((resolve, reject) =>
      link.subscribe(service?.uuid ?? '', characteristic?.uuid ?? '', resolve, reject),
    );
  }
  expect((await readPulse())[1]).toBeGreaterThan(100);
  await expect(readPulse()).rejects.toMatchObject({ errorCode: 203 });
  for (const page of opened) page.close();
  await vi.waitFor(async () => expect((await readPulse())[1]).toBeGreaterThan(100), 5000);
});
