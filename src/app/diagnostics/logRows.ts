import type { LogEntry } from '#/backend/services/logger';

export interface LevelLook {
  label: string;
  row: string;
  text: string;
}

export const levelLooks: Record<string, LevelLook> = {
  'http-req': { label: '→ REQ', row: '#bbdefb', text: '#0d47a1' },
  'http-res': { label: '← RES', row: '#e1bee7', text: '#6a1b9a' },
  'http-err': { label: '✕ ERR', row: '#ff8a65', text: '#bf360c' },
  error: { label: 'ERR', row: '#ffcdd2', text: '#b71c1c' },
  warn: { label: 'WARN', row: '#fff9c4', text: '#f57f17' },
  log: { label: 'LOG', row: '#c8e6c9', text: '#2e7d32' },
};

export const lookOf = (level: string): LevelLook =>
  levelLooks[level] ?? { label: level, row: '#eee', text: '#333' };

export const ALL_LEVELS = 'all';

export function filterLogs(entries: LogEntry[], level: string, search: string): LogEntry[] {
  const wanted = search.trim().toLowerCase();
  return entries.filter(
    (entry) =>
      (level === ALL_LEVELS || entry.level === level) &&
      [entry.message, entry.tag, entry.data].some((text) => text?.toLowerCase().includes(wanted)),
  );
}

/** Local time to the millisecond; a text that is no time stays as it is. */
export function shortTs(ts: string): string {
  const time = new Date(ts);
  if (Number.isNaN(time.getTime())) return ts;
  const pad = (value: number, length = 2) => String(value).padStart(length, '0');
  const clock = [time.getHours(), time.getMinutes(), time.getSeconds()].map((part) => pad(part));
  return `${clock.join(':')}.${pad(time.getMilliseconds(), 3)}`;
}
