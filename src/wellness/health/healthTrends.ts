import { isRecord, listIn, recordsOf, textOf } from '#/backend/api/readers';
import { SERVER_URL } from '#/backend/config';
import { sendHttp } from '#/backend/http/client';
import { getStoredAuthToken } from '#/backend/session/authSession';
import { type ServerDay, serverDay } from '#/locale/serverDay';
import { serverNumber } from '#/workout-model/numbers';

/** Both days belong to it. */
export interface HealthWindow {
  from: ServerDay;
  to: ServerDay;
}

export interface HealthPoint {
  date: ServerDay;
  /** In the unit of the series; null on a day without a reading. */
  value: number | null;
  /** What the server would have expected of the day; null while it knows too few others. */
  baseline: number | null;
  /** From the baseline to the value. */
  delta: number | null;
  /** How many raw readings the value was made of. */
  sample_count: number;
}

/** What one source has measured of one thing, by days. */
export interface HealthSeries {
  id: string;
  metric: string;
  provider: string;
  /** When it was measured, such as "sleep". */
  context: string;
  method: string;
  /** How a day's readings became one value, such as "mean". */
  aggregation: string;
  unit: string;
  /** "unverified" for a method whose baseline isn't reckoned. */
  quality: string;
  /** In order, one a day. */
  points: HealthPoint[];
}

export interface HealthTrendsReply extends HealthWindow {
  schema_version: 1;
  series: HealthSeries[];
}

const TIMEOUT_MS = 30_000;

function readPoints(points: readonly unknown[]): HealthPoint[] {
  const days = new Map<ServerDay, HealthPoint>();
  for (const point of recordsOf(points as Record<string, unknown>[])) {
    const date = serverDay(point.date);
    if (!date) continue;
    days.set(date, {
      date,
      value: serverNumber(point.value),
      baseline: serverNumber(point.baseline),
      delta: serverNumber(point.delta),
      sample_count: serverNumber(point.sample_count) ?? 0,
    });
  }
  return [...days.values()].sort((one, other) => (one.date < other.date ? -1 : 1));
}

function readSeries(sent: Record<string, unknown>): HealthSeries[] {
  const id = textOf(sent.id);
  const points = listIn(sent.points);
  if (!id || !points) return [];
  return [
    {
      id,
      metric: textOf(sent.metric),
      provider: textOf(sent.provider),
      context: textOf(sent.context),
      method: textOf(sent.method),
      aggregation: textOf(sent.aggregation),
      unit: textOf(sent.unit),
      quality: textOf(sent.quality),
      points: readPoints(points),
    },
  ];
}

/** The health trends of a window; null for an answer that isn't about it. */
export function readHealthTrends(
  answer: unknown,
  { from, to }: HealthWindow,
): HealthTrendsReply | null {
  const sent = isRecord(answer) ? answer.data : undefined;
  if (!isRecord(sent) || sent.schema_version !== 1) return null;
  const series = listIn<Record<string, unknown>>(sent.series);
  if (!series || sent.from !== from || sent.to !== to) return null;
  return { schema_version: 1, from, to, series: recordsOf(series).flatMap(readSeries) };
}

/** What all sources of the signed-in user have measured in some days. */
export async function fetchHealthTrends(
  from: ServerDay,
  to: ServerDay,
  signal: AbortSignal,
): Promise<HealthTrendsReply> {
  const token = await getStoredAuthToken();
  if (!token) throw new Error('AUTH_REQUIRED');
  const { data } = await sendHttp({
    method: 'GET',
    url: `${SERVER_URL}/health/trends?${new URLSearchParams({ from, to })}`,
    headers: { Authorization: `Bearer ${token}` },
    timeout: TIMEOUT_MS,
    signal,
  });
  if (signal.aborted || (await getStoredAuthToken()) !== token) throw new Error('ACCOUNT_CHANGED');
  const reply = readHealthTrends(data, { from, to });
  if (!reply) throw new Error('INVALID_HEALTH_RESPONSE');
  return reply;
}
