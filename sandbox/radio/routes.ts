import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import type { Env } from '../http/session.ts';
import { type Air, createAir } from './air.ts';
import type { Peer } from './peer.ts';
import { samplePeers } from './peers.ts';
import { createPlayedRide } from './playedRide.ts';

const KEEP_OPEN_MS = 15_000;

interface Page {
  report(listener: number, content: object): void;
  /** Ends of scans and subscriptions, by the number that the page gave each of them. */
  running: Map<number, () => void>;
  devices: Set<string>;
}

interface Call {
  id: string;
  listener: number;
  services: string[] | null;
  repeats: boolean;
  service: string;
  characteristic: string;
  bytes: string;
  withResponse: boolean;
  mtu?: number;
}

const base64 = (bytes: Uint8Array) => Buffer.from(bytes).toString('base64');
const told = (error: unknown) => {
  const { errorCode = 0, message } = error as Error & { errorCode?: number };
  return { failure: { errorCode, message } };
};

const calls: Record<string, (air: Air, page: Page, call: Call) => unknown> = {
  scan(air, { running, report }, { services, repeats, listener }) {
    const found = (value: object) => report(listener, { value });
    running.set(
      listener,
      air.scan(services, repeats, found, (error) => report(listener, told(error))),
    );
  },
  subscribe(air, { running, report }, { id, service, characteristic, listener }) {
    const received = (bytes: Uint8Array) => report(listener, { bytes: base64(bytes) });
    const failed = (error: Error) => report(listener, told(error));
    running.set(listener, air.subscribe(id, service, characteristic, received, failed));
  },
  stop(_, { running }, { listener }) {
    running.get(listener)?.();
    running.delete(listener);
  },
  async connect(air, { devices, report }, { id, mtu, listener }) {
    const isOurs = devices.has(id);
    devices.add(id);
    try {
      return await air.connect(id, mtu, () => {
        devices.delete(id);
        report(listener, {});
      });
    } catch (error) {
      if (!isOurs) devices.delete(id);
      throw error;
    }
  },
  // A page that was refused hangs up as well, and must leave the device to whoever has it.
  disconnect: (air, { devices }, { id }) => (devices.has(id) ? air.disconnect(id) : undefined),
  requestMtu: (air, _, { id, mtu = 0 }) => air.requestMtu(id, mtu),
  services: (air, _, { id }) => air.services(id),
  read: async (air, _, { id, service, characteristic }) =>
    base64(await air.read(id, service, characteristic)),
  write: (air, _, { id, service, characteristic, bytes, withResponse }) =>
    air.write(id, service, characteristic, Buffer.from(bytes, 'base64'), withResponse),
};

/** Lends the simulated devices to the web preview, which is a phone to them; the answer renews them. */
export function radioRoutes(app: Hono<Env>): () => void {
  let air: Air | null = null;
  let peers: Peer[] = [];
  let played = createPlayedRide();
  const pages = new Map<string, Page>();

  // Their rides take a while to make, and few tests need them.
  const around = () => {
    if (!air) {
      peers = samplePeers(played.ride);
      // Several pages share it: what one of them looks for must not keep the others waiting.
      air = createAir(peers, 'iphone');
    }
    return air;
  };
  const hangUp = ({ running, devices }: Page) => {
    for (const stop of running.values()) stop();
    running.clear();
    for (const id of devices) void air?.disconnect(id);
  };

  app.get('/sandbox/radio', () => {
    const phone = randomUUID();
    let leave = () => {};
    const events = new ReadableStream<Uint8Array>({
      start(stream) {
        const write = (text: string) => stream.enqueue(new TextEncoder().encode(text));
        const page: Page = {
          running: new Map(),
          devices: new Set(),
          report: (listener, content) =>
            pages.has(phone) && write(`data: ${JSON.stringify({ listener, ...content })}\n\n`),
        };
        pages.set(phone, page);
        write(`event: phone\ndata: ${phone}\n\n`);
        const timer = setInterval(() => write(':\n\n'), KEEP_OPEN_MS);
        leave = () => {
          clearInterval(timer);
          pages.delete(phone);
          hangUp(page);
        };
      },
      cancel: () => leave(),
    });
    return new Response(events, {
      headers: { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' },
    });
  });

  // Tests end a device's connection after so many more bytes.
  app.post('/sandbox/radio/break', async (c) => {
    const { id, bytes } = (await c.req.json()) as { id: string; bytes: number };
    around().breakAfter(id, bytes);
    return c.json({});
  });

  // They carry a device away, and bring it back.
  app.post('/sandbox/radio/away', async (c) => {
    const { id, away } = (await c.req.json()) as { id: string; away: boolean };
    const { disconnect } = around();
    const peer = peers.find((each) => each.id === id);
    if (peer) peer.away = away;
    if (away) await disconnect(id);
    return c.json({});
  });

  // The sensors play a ride from now on; the answer says where it leads, second by second.
  app.post('/sandbox/radio/ride', (c) => c.json(played.begin()));

  app.post('/sandbox/radio/:call', async (c) => {
    const { phone, ...call } = (await c.req.json()) as Call & { phone: string };
    const page = pages.get(phone);
    const run = calls[c.req.param('call')];
    if (!page || !run) return c.json({ failure: { errorCode: 0, message: 'Unknown call' } });
    try {
      return c.json({ result: (await run(around(), page, call)) ?? null });
    } catch (error) {
      return c.json(told(error));
    }
  });

  return () => {
    for (const page of pages.values()) hangUp(page);
    air = null;
    played = createPlayedRide();
  };
}
