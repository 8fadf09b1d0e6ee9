import { setTimeout as wait } from 'node:timers/promises';
import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { Context, MiddlewareHandler } from 'hono';
import { type Fields, number, record, text } from './fields.ts';
import { demand } from './problem.ts';

/** A fault to play: calls that match are slowed, held back, answered with `status`, or cut off. */
export interface Fault {
  match: string;
  delay?: number;
  /** The call stands still until it is let go. */
  hold?: boolean;
  status?: number;
  headers?: Record<string, string>;
  body?: unknown;
  drop?: boolean;
  /** Does what is asked and loses the answer on the way back. */
  lose?: boolean;
  /** How many more calls it meets; without it, every one. */
  times?: number;
}

interface ReceivedRequest {
  method: string;
  path: string;
  query: Record<string, string | undefined>;
  headers: Record<string, string>;
  body: unknown;
}

const KEPT_REQUESTS = 500;

function readFault(value: unknown): Fault {
  const fields = record(value);
  const match = text(fields.match);
  demand({
    match: match !== null || 'The match needs a path, such as "GET /api/v1/me" or "/api/*".',
  });
  const fault: Fault = {
    match: match ?? '',
    hold: fields.hold === true,
    drop: fields.drop === true,
    lose: fields.lose === true,
    body: fields.body,
  };
  const delay = number(fields.delay);
  const status = number(fields.status);
  const times = number(fields.times);
  if (delay !== null) fault.delay = delay;
  if (status !== null) fault.status = status;
  if (times !== null) fault.times = times;
  fault.headers = Object.fromEntries(
    Object.entries(record(fields.headers)).map(([name, header]) => [name, String(header)]),
  );
  return fault;
}

/** Stars stand for anything. Each part is looked for once: no pattern takes long. */
function fits(pattern: string, path: string): boolean {
  const [first = '', ...parts] = pattern.split('*');
  const last = parts.pop();
  if (last === undefined) return path === pattern;
  if (!path.startsWith(first) || !path.endsWith(last)) return false;
  let at = first.length;
  for (const part of parts) {
    const found = path.indexOf(part, at);
    if (found < 0) return false;
    at = found + part.length;
  }
  return at <= path.length - last.length;
}

function matches(fault: Fault, method: string, path: string): boolean {
  const [, verb, pattern = ''] = /^(?:([A-Z]+)\s+)?(.*)$/.exec(fault.match) ?? [];
  return (!verb || verb === method) && fits(pattern, path);
}

function loggable(value: unknown): unknown {
  if (value instanceof File) return { file: value.name, type: value.type, size: value.size };
  if (Array.isArray(value)) return value.map(loggable);
  if (typeof value !== 'object' || value === null) return value;
  const items = Object.entries(value).map(([key, item]) => [
    key,
    /password/i.test(key) ? '…' : loggable(item),
  ]);
  return Object.fromEntries(items);
}

/** What tests see and steer: the requests as they arrived, and the faults played on them. */
export class Switchboard {
  readonly requests: ReceivedRequest[] = [];
  #faults: Fault[] = [];
  #held: (() => void)[] = [];

  add(value: unknown): Fault {
    const fault = readFault(value);
    this.#faults.push(fault);
    return fault;
  }

  recover(): void {
    this.#faults = [];
    this.letGo();
  }

  /** Nothing is held back any more; all else that the faults do stays. */
  letGo(): void {
    for (const fault of this.#faults) fault.hold = false;
    for (const goOn of this.#held.splice(0)) goOn();
  }

  note(c: Context, body: Fields | unknown): void {
    const headers = Object.fromEntries(c.req.raw.headers);
    if (headers.authorization) headers.authorization = 'Bearer …';
    const { method, path } = c.req;
    this.requests.push({ method, path, query: c.req.query(), headers, body: loggable(body) });
    if (this.requests.length > KEPT_REQUESTS) this.requests.shift();
  }

  readonly play: MiddlewareHandler<{ Bindings: HttpBindings }> = async (c, next) => {
    const fault = this.#faults.find((each) => matches(each, c.req.method, c.req.path));
    if (!fault) return next();
    if (fault.times !== undefined && --fault.times <= 0) {
      this.#faults = this.#faults.filter((each) => each !== fault);
    }
    if (fault.delay) await wait(fault.delay);
    if (fault.hold) await new Promise<void>((goOn) => void this.#held.push(goOn));
    if (fault.lose) {
      await next();
      // Browsers send again what was never answered; an answer that breaks off is lost.
      const answer = new ReadableStream({
        start: (stream) => stream.enqueue(new TextEncoder().encode('{')),
        async pull() {
          await wait(50);
          c.env.incoming.socket.destroy();
        },
      });
      c.res = new Response(answer, { headers: { 'Content-Type': 'application/json' } });
      return undefined;
    }
    if (fault.drop) {
      c.env.incoming.socket.destroy();
      return RESPONSE_ALREADY_SENT;
    }
    if (!fault.status) return next();
    const body = fault.body ?? { message: `Fault played by the sandbox (${fault.status}).` };
    return new Response(typeof body === 'string' ? body : JSON.stringify(body), {
      status: fault.status,
      headers: { 'Content-Type': 'application/json', ...fault.headers },
    });
  };
}
