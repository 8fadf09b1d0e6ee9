import type { Said } from './texts.ts';

/** What people read, or a note to developers. */
type Message = Said | `The ${string}`;

export type FieldErrors = Record<string, string[]>;

/** An answer that refuses a request, thrown from anywhere below a route. */
export class Problem extends Error {
  readonly status: number;
  readonly errors: FieldErrors | undefined;
  readonly headers: Record<string, string>;

  constructor(
    status: number,
    message: Message,
    extra: { errors?: FieldErrors; headers?: Record<string, string> } = {},
  ) {
    super(message);
    this.status = status;
    this.errors = extra.errors;
    this.headers = extra.headers ?? {};
  }
}

export const notFound = () => new Problem(404, 'موردی پیدا نشد.');
export const forbidden = () => new Problem(403, 'به این بخش دسترسی ندارید.');
export const unauthorized = () => new Problem(401, 'برای ادامه دوباره وارد شوید.');

export function tooMany(seconds: number): Problem {
  return new Problem(429, 'تعداد درخواست‌ها زیاد است. کمی صبر کنید.', {
    headers: { 'Retry-After': String(Math.ceil(seconds)) },
  });
}

/** Refuses with every field whose check gave a text instead of passing. */
export function demand(checks: Record<string, true | Message>): void {
  const failed = Object.entries(checks).filter(
    (entry): entry is [string, Message] => entry[1] !== true,
  );
  const first = failed[0];
  if (!first) return;
  throw new Problem(422, first[1], {
    errors: Object.fromEntries(failed.map(([field, message]) => [field, [message]])),
  });
}
