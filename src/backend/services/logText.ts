/** The longest text that is looked at: whatever is kept or sent is far shorter. */
const LONGEST = 20_000;
/** Values of a logged record that are turned into text; the rest would be cut off anyway. */
const MOST_VALUES = 2_000;

const HIDDEN = '[hidden]';
const SECRET_NAME = /authorization|cookie|password|passwd|token|secret|^otp/i;
/** Mobile numbers in any digits, also grouped as people write them: 0912 345 67 89. */
const MOBILE =
  /(?<!\p{Nd}\.?)(?:\+\p{Nd}{9,14}|[0۰٠]{2}\p{Nd}{9,13}|(?:(?:\+|[0۰٠]{2})\p{Nd}{2}[ -]?)?[0۰٠]?[9۹٩]\p{Nd}{2}[ -]?\p{Nd}{3}[ -]?\p{Nd}{2}[ -]?\p{Nd}{2})(?!\.?\p{Nd})/gu;
const SECRETS: [RegExp, string][] = [
  [/\bBearer\s+[^\s"',}]+/gi, `Bearer ${HIDDEN}`],
  // Also within JSON that was made a text again, with its quotes escaped.
  [/((?:password|token|secret|otp)[\\"']*\s*[:=]\s*[\\"']*)[^\s\\"',}&]+/gi, `$1${HIDDEN}`],
  [MOBILE, HIDDEN],
];

const secrets = new Map<string, string>();

/** Keeps a text out of everything that is logged from now on; null lifts that. */
export function hideFromLogs(name: string, secret: string | null): void {
  if (secret) secrets.set(name, secret);
  else secrets.delete(name);
}

function maskSecrets(text: string): string {
  let masked = text;
  for (const secret of secrets.values()) masked = masked.replaceAll(secret, HIDDEN);
  for (const [pattern, replacement] of SECRETS) masked = masked.replace(pattern, replacement);
  return masked;
}

/** The text without its secrets, cut to the limit with a note of what is missing. */
export const truncate = (text: string, limit: number): string =>
  cut(maskSecrets(text.slice(0, LONGEST)), limit, text.length - LONGEST);

function cut(text: string, limit: number, unseen = 0): string {
  const length = text.length + Math.max(0, unseen);
  if (length <= limit) return text;
  return `${text.slice(0, limit)}... [truncated ${length - limit} chars]`;
}

/** JSON without secrets; of endless lists and records only the beginning. */
function json(value: unknown, indent?: number): string | undefined {
  let room = MOST_VALUES;
  const withoutSecrets = (name: string, item: unknown) => {
    if (SECRET_NAME.test(name) && item && item !== true) return HIDDEN;
    if (typeof item === 'string') return maskSecrets(item.slice(0, LONGEST));
    if (typeof item !== 'object' || item === null) return item;
    const left = room;
    room = Math.max(0, room - (Array.isArray(item) ? item.length : Object.keys(item).length));
    if (room > 0) return item;
    return Array.isArray(item)
      ? item.slice(0, left)
      : Object.fromEntries(Object.entries(item).slice(0, left));
  };
  return JSON.stringify(value, withoutSecrets, indent);
}

export function textForm(value: unknown, limit = 800): string {
  if (value === null) return 'null';
  if (value === undefined) return 'undefined';
  if (typeof value === 'string') return truncate(value, limit);
  try {
    const text =
      value instanceof Error ? json({ name: value.name, message: value.message }) : json(value, 2);
    if (text !== undefined) return cut(text, limit);
  } catch {
    // A cycle, a big integer or a getter that throws: its plain text must do.
  }
  try {
    return truncate(String(value), limit);
  } catch {
    return `[${typeof value}]`;
  }
}

export function errorDetails(error: unknown): Record<string, unknown> {
  if (!(error instanceof Error)) return { type: typeof error, value: textForm(error, 1000) };
  return {
    name: error.name,
    message: error.message,
    stack: error.stack ? truncate(error.stack, 3000) : undefined,
  };
}

export const urlForLogs = (url: string | undefined): string =>
  url ? truncate(url.split('?', 1)[0] ?? '', 180) : '?';

interface Failure {
  message?: unknown;
  code?: unknown;
  status?: number;
  url?: string;
  method?: string;
  response?: { status?: number };
}

const isFailure = (value: object): value is Failure => 'response' in value || 'config' in value;

/** What a failed request looks like in the log: never its headers or bodies. */
export function failureSummary(failure: Failure): Record<string, unknown> {
  return {
    status: failure.response?.status ?? failure.status,
    method: failure.method?.toUpperCase(),
    url: urlForLogs(failure.url),
    code: failure.code,
    message: truncate(String(failure.message || 'Unknown HTTP client error'), 240),
  };
}

/** One message out of what was written to the error console. */
export const consoleMessage = (args: unknown[]): string =>
  args.map((arg) => textForm(consoleSummary(arg))).join(' ');

function consoleSummary(arg: unknown): unknown {
  if (typeof arg === 'string') return truncate(arg, 240);
  if (typeof arg !== 'object' || arg === null) return arg;
  if (arg instanceof Error) return { name: arg.name, message: truncate(arg.message, 240) };
  if (isFailure(arg)) return failureSummary(arg);
  const keys = Array.isArray(arg) ? arg.slice(0, 12) : arg;
  return { type: Array.isArray(arg) ? 'array' : 'object', keys: Object.keys(keys).slice(0, 12) };
}
