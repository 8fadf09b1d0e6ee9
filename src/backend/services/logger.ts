import { type HttpFailure, onHttpFailure, SETUP_FAILED } from '#/backend/http/client';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { platformName } from '#/platform/device';
import { watchUncaughtErrors } from '#/platform/runtimeErrors';
import {
  consoleMessage,
  errorDetails,
  failureSummary,
  textForm,
  truncate,
  urlForLogs,
} from './logText';

/** The levels that are kept; progress notes and warnings are not. */
export type LogLevel = 'error' | 'http-err';

export interface LogEntry {
  id: number;
  /** UTC, to the millisecond. */
  ts: string;
  level: LogLevel;
  tag: string;
  message: string;
  data?: string;
}

/** An entry as the server gets it. */
interface FrontendErrorReport extends Omit<LogEntry, 'id' | 'ts'> {
  client_ts: string;
  platform: 'ios' | 'android';
  app_env: 'production';
}

const MOST_ENTRIES = 100;
const LONGEST_MESSAGE = 20_000;
const REPORT_TIMEOUT_MS = 15_000;
/** An error in every frame must not keep the network busy: further ones are only kept. */
const MOST_REPORTS_UNDER_WAY = 10;

let ring: LogEntry[] = [];
let lastId = 0;
let endpoint = '';
let recording: object | null = null;
let watching = false;
let reportsUnderWay = 0;

function keep(level: LogLevel, tag: string, message: string, data?: unknown, report = true): void {
  lastId += 1;
  const entry: LogEntry = {
    id: lastId,
    ts: new Date().toISOString(),
    level,
    tag,
    message: textForm(message, LONGEST_MESSAGE),
  };
  if (data !== undefined) entry.data = textForm(data);
  ring.push(entry);
  if (ring.length > MOST_ENTRIES) ring.shift();
  if (report) void send(entry);
}

async function send(entry: LogEntry): Promise<void> {
  if (!endpoint || reportsUnderWay >= MOST_REPORTS_UNDER_WAY) return;
  const { level, tag, message, data, ts } = entry;
  const report: FrontendErrorReport = {
    level,
    tag,
    message: truncate(message, 1000),
    data: recording ? textForm({ recording, detail: data }, 5000) : data,
    client_ts: ts,
    platform: platformName === 'ios' ? 'ios' : 'android',
    app_env: 'production',
  };
  const timeout = new AbortController();
  const timer = setTimeout(() => timeout.abort(), REPORT_TIMEOUT_MS);
  reportsUnderWay += 1;
  try {
    // Not through the app's HTTP client: its failures are logged, and this one would log itself.
    const response = await fetch(endpoint, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
      body: JSON.stringify(report),
      signal: timeout.signal,
    });
    if (!response.ok) reportFailed(`Failed to report frontend error: ${response.status}`);
  } catch (error) {
    reportFailed('Failed to report frontend error', {
      message: error instanceof Error ? error.message : textForm(error),
    });
  } finally {
    clearTimeout(timer);
    reportsUnderWay -= 1;
  }
}

const reportFailed = (message: string, data?: object) =>
  keep('error', 'DebugLogger', message, data, false);

const messageOf = (error: unknown): string =>
  (error instanceof Error && error.message) || 'Unhandled exception';

function watchConsole(): void {
  const print = console.error;
  let inside = false;
  console.error = (...args: unknown[]) => {
    print.apply(console, args);
    if (inside) return;
    inside = true;
    try {
      keep('error', 'console', consoleMessage(args));
    } catch {
      // Whoever writes to the console must not fail for it.
    } finally {
      inside = false;
    }
  };
}

function keepHttpFailure(failure: HttpFailure): void {
  const message =
    failure.code === SETUP_FAILED
      ? 'Request setup error'
      : `${failure.status ?? 'ERR'} ${urlForLogs(failure.url)}`;
  keep('http-err', 'HttpClient', message, failureSummary(failure));
}

/**
 * The app's diagnostics: the latest errors in memory, each also reported to the server.
 * Nothing here ever fails its caller.
 */
export const DebugLogger = {
  /** What every later report tells about the recording under way; an empty value ends it. */
  setRecordingContext(context: object | null | undefined): void {
    recording = context && Object.keys(context).length > 0 ? context : null;
  },
  log(_tag: string, _message: string, _data?: unknown): void {},
  warn(_tag: string, _message: string, _data?: unknown): void {},
  error(tag: string, message: string, data?: unknown): void {
    keep('error', tag, message, data);
  },
  /** Kept for the log viewer, never sent. */
  localError(tag: string, message: string, data?: unknown): void {
    keep('error', tag, message, data, false);
  },
  exception(tag: string, error: unknown, extra?: object): void {
    keep('error', tag, messageOf(error), { ...extra, error: errorDetails(error) });
  },
  /** Newest first. */
  getLogs: (): LogEntry[] => [...ring].reverse(),
  clearLogs(): void {
    ring = [];
  },
  exportLogsText: (): string =>
    ring
      .map(({ ts, level, tag, message, data }) => {
        const head = `[${ts}] [${level.toUpperCase()}] [${tag}] ${message}`;
        return data === undefined ? head : `${head}\n  ${data.replaceAll('\n', '\n  ')}`;
      })
      .join('\n\n'),
  configure({ reportEndpoint }: { reportEndpoint: string }): void {
    endpoint = reportEndpoint;
  },
  init(): void {
    if (watching) return;
    watching = true;
    watchUncaughtErrors((error, isFatal) =>
      keep('error', 'GlobalErrorHandler', messageOf(error), {
        isFatal,
        error: errorDetails(error),
      }),
    );
    watchConsole();
    onHttpFailure(keepHttpFailure);
  },
};

// Failed addresses say whose records were asked for.
registerSignOutStep('analytics', DebugLogger.clearLogs);
