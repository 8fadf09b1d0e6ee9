import { answered, now } from './clock.ts';
import type { Modules } from './nativeObjects.ts';
import type { Presence } from './presence.ts';
import type { Fail, System, Tell } from './system.ts';

export type Ask = (path: string, init: RequestInit) => Promise<Response>;

/** What the server makes of requests; "loses" means that it does what it is asked and nobody hears of it. */
export type Mood = 'well' | 'fails' | 'loses' | 'refuses the session';

interface Request {
  method: string;
  url: string;
  headers: Record<string, string>;
  data: { string?: string; formData?: Part[] };
}
interface Part {
  fieldName: string;
  /** Android takes them as a list. */
  headers: Record<string, string> | [name: string, text: string][];
  string?: string;
  uri?: string;
}
interface Sent {
  at: number;
  what: string;
  body: FormData | string | null;
  /** The same as a text that tells one request from another. */
  told: string;
  /** The server has got it, whatever becomes of the answer. */
  isReceived?: true;
  status?: number;
}
export type Line = ReturnType<typeof createLine>;

const SLOW_MS = 5000;
const OPEN_TO_ALL = /login|check-mobile|version/;

/** The way to the server. Requests go to the sandbox, whatever server the build has. */
export function createLine(ask: Ask) {
  return {
    ask,
    on: true,
    /** So long an answer takes, or less where `spread` says so. */
    answerMs: 150,
    spread: () => 1,
    mood: 'well' as Mood,
    sent: [] as Sent[],
    /** Nothing is to be put down to it. */
    isWell() {
      return this.on && this.mood === 'well' && this.answerMs < SLOW_MS;
    },
    state() {
      const type = this.on ? 'wifi' : 'none';
      return { type, isConnected: this.on, isInternetReachable: this.on, details: {} };
    },
  };
}

function bodyOf({ string, formData }: Request['data'], files: Map<string, Uint8Array>) {
  if (!formData) return string ?? null;
  const form = new FormData();
  for (const { fieldName, headers, string: text, uri = '' } of formData) {
    const told = new Map(Array.isArray(headers) ? headers : Object.entries(headers));
    const [, name = ''] = /filename="(.*)"$/.exec(told.get('content-disposition') ?? '') ?? [];
    form.append(fieldName, text ?? new File([files.get(uri) as BlobPart], name));
  }
  return form;
}

/** The module of expo-file-system that the app downloads with. */
export const downloads = (line: Line, files: Map<string, Uint8Array>): Modules => ({
  ExponentFileSystem: {
    documentDirectory: 'file:///files/',
    cacheDirectory: 'file:///cache/',
    bundleDirectory: '',
    networkTaskCancelAsync: async () => {},
    async downloadResumableStartAsync(
      ...[url, uri, , { headers }]: [string, string, string, { headers: Record<string, string> }]
    ) {
      await new Promise((go) => void setTimeout(go, line.answerMs * line.spread()));
      if (!line.on || line.mood !== 'well') throw new Error('The download failed');
      const { pathname, search } = new URL(url);
      const [status, bytes] = await answered(
        line
          .ask(pathname + search, { headers })
          .then(async (given) => [given.status, await given.bytes()] as const),
      );
      files.set(uri, bytes);
      return { uri, status, headers: {}, md5: null };
    },
  },
});

interface Network {
  system: System;
  presence: Presence;
  fail: Fail;
  tell: Tell;
}

/** React Native's module for requests, as each system calls it. */
export function networking(
  { system, presence, fail, tell }: Network,
  line: Line,
  files: Map<string, Uint8Array>,
) {
  const aborted = new Set<number>();

  async function answer(id: number, { method, url, headers, data }: Request) {
    const { pathname, search } = new URL(url);
    const body = bodyOf(data ?? {}, files);
    const told = typeof body === 'string' ? body : JSON.stringify(data?.formData ?? '');
    const entry: Sent = { at: now(), what: `${method} ${pathname}`, body, told };
    line.sent.push(entry);
    // A phone that sleeps sends nothing.
    await new Promise<void>((go) => {
      setTimeout(() => presence.whenAwake(go), line.answerMs * line.spread());
    });
    if (aborted.has(id)) return;
    const end = (fault: string | null) => tell('didCompleteNetworkResponse', [id, fault, false]);
    const hear = (status: number, answered: Headers | object, text: string) => {
      entry.status = status;
      const all = answered instanceof Headers ? Object.fromEntries(answered) : answered;
      tell('didReceiveNetworkResponse', [id, status, all, url]);
      tell('didReceiveNetworkData', [id, text]);
      end(null);
    };
    if (!line.on) return end('The Internet connection appears to be offline.');
    const { mood } = line;
    if (mood === 'fails') return hear(503, {}, '{"message":"played"}');
    if (mood === 'refuses the session' && !OPEN_TO_ALL.test(pathname)) {
      return hear(401, {}, '{"message":"Unauthenticated."}');
    }
    entry.isReceived = true;
    const [response, text] = await answered(
      line
        .ask(pathname + search, { method, headers, body })
        .then(async (given) => [given, await given.text()] as const),
    );
    if (aborted.has(id)) return;
    if (mood === 'loses') return end('The network connection was lost.');
    hear(response.status, response.headers, text);
  }
  const send = (id: number, request: Request) =>
    void answer(id, request).catch((error) => fail(String(error?.stack ?? error)));

  const abortRequest = (id: number) => void aborted.add(id);
  if (system === 'android') {
    type Given = [string, string, number, [string, string][], Request['data']];
    return {
      abortRequest,
      sendRequest: (...[method, url, id, headers, data]: Given) =>
        send(id, { method, url, headers: Object.fromEntries(headers), data }),
    };
  }
  let last = 0;
  return {
    abortRequest,
    sendRequest(request: Request, started: (id: number) => void) {
      last += 1;
      started(last);
      send(last, request);
    },
  };
}
