import { isRecord, listIn, recordsOf, textOf } from '#/backend/api/readers';
import type { AssistantBlock } from '#/backend/types';
import { axisDateFormat, chartTime } from '#/charts/render/kit/days';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';

type Row = Record<string, unknown>;

export interface Column {
  key: string;
  label: string;
  unit: string;
}

/** A block as it is drawn, whatever the model has put into it. */
export interface BlockData {
  columns: Column[];
  rows: Row[];
  /** None for a block that is only a table. */
  plot?: BlockPlot;
}

interface BlockPlot {
  labels: string[];
  series: { key: string; label: string; values: (number | null)[] }[];
  /** Where the rows stand on an axis of time; else they are spread evenly. */
  times?: { xValues: number[]; domain: readonly [number, number] };
}

const keysOf = (block: AssistantBlock): string[] => (listIn(block.value_keys) ?? []).map(textOf);

/** The blocks that say something new: a model likes to send the same data twice. */
export function uniqueAssistantBlocks(
  blocks: readonly AssistantBlock[] | null | undefined,
): AssistantBlock[] {
  const seen = new Set<string>();
  return recordsOf(blocks).filter((block) => {
    const { type, x_key, dataset } = block;
    const identity = JSON.stringify([
      type,
      x_key,
      keysOf(block).sort(),
      dataset?.athlete_id,
      dataset?.rows,
    ]);
    return !seen.has(identity) && seen.add(identity);
  });
}

/** Columns are named by the server: a row has them itself, or not at all. */
const valueIn = (row: Row, key: string): unknown =>
  Object.hasOwn(row, key) ? row[key] : undefined;

export function cellText(row: Row, { key }: Pick<Column, 'key'>): string {
  const value = valueIn(row, key);
  if (value === null || value === undefined) return MISSING;
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

const CLOCK = /^[T ](\d\d):(\d\d)(?::(\d\d(?:\.\d+)?))?\s*(?:Z|([+-])(\d\d):?(\d\d))?$/;

/**
 * A number as it is, a date or date-time as its milliseconds; NaN for anything else. Without a zone
 * it is taken for UTC: only the distances along the axis count.
 */
function placeOf(value: unknown): number {
  if (typeof value === 'number') return value;
  const text = textOf(value);
  const day = chartTime(text);
  if (text.length <= 10) return day;
  const [, hours, minutes, seconds = 0, sign, zoneHours, zoneMinutes] =
    CLOCK.exec(text.slice(10)) ?? [];
  const zone = sign ? Number(`${sign}1`) * (Number(zoneHours) * 60 + Number(zoneMinutes)) : 0;
  return day + ((Number(hours) * 60 + Number(minutes) - zone) * 60 + Number(seconds)) * 1000;
}

const TIMED = /^\d{4}-\d\d-\d\d[T ](\d\d:\d\d)/;

/** Days in the user's calendar; within one day, of which all would be the same, its times. */
function labelsOf(along: readonly unknown[]): string[] {
  const texts = along.map(textOf);
  const clocks = texts.map((text) => TIMED.exec(text)?.[1]);
  const oneDay = new Set(texts.map((text) => text.slice(0, 10))).size === 1;
  if (texts.length > 1 && oneDay && clocks.every((clock) => clock !== undefined)) return clocks;
  const times = along.map((value) => (typeof value === 'string' ? chartTime(value) : Number.NaN));
  const dateOf = axisDateFormat(times);
  return times.map((time, at) => (Number.isNaN(time) ? (texts[at] ?? '') : dateOf(time)));
}

function plotOf(block: AssistantBlock, columns: Column[], rows: Row[]): BlockPlot | undefined {
  const plotted = keysOf(block).flatMap(
    (key) => columns.find((column) => column.key === key) ?? [],
  );
  if (new Set(plotted.map(({ unit }) => unit)).size !== 1) return undefined;
  const series = plotted.map(({ key, label }) => ({
    key,
    label: label || key,
    values: rows.map((row) => serverNumber(valueIn(row, key))),
  }));
  if (!series.some(({ values }) => values.some((value) => value !== null))) return undefined;
  const along = rows.map((row) => valueIn(row, block.x_key ?? ''));
  const labels = labelsOf(along);
  if (block.type !== 'line') return { labels, series };
  const xValues = along.map(placeOf);
  const low = xValues.reduce((least, x) => Math.min(least, x), Number.POSITIVE_INFINITY);
  const high = xValues.reduce((most, x) => Math.max(most, x), Number.NEGATIVE_INFINITY);
  const isTime = xValues.every(Number.isFinite) && high > low;
  return { labels, series, ...(isTime && { times: { xValues, domain: [low, high] as const } }) };
}

/** Nothing for a block without data. */
export function readBlock(block: AssistantBlock): BlockData | undefined {
  const { columns: named, rows: listed } = isRecord(block.dataset) ? block.dataset : {};
  if (!listIn(named) || !listIn(listed)) return undefined;
  const columns = recordsOf<Row>(named).map(({ key, label, unit }) => ({
    key: textOf(key),
    label: textOf(label),
    unit: textOf(unit),
  }));
  const rows = recordsOf<Row>(listed);
  const plot = plotOf(block, columns, rows);
  return { columns, rows, ...(plot && { plot }) };
}

/** How much of what is stored the block shows. */
export function coverageText({ dataset }: AssistantBlock): string {
  const coverage = dataset?.coverage;
  if (!isRecord(coverage)) return '';
  const { complete, total_samples, included_samples, aggregation, source } = coverage;
  const counts = {
    total: textOf(total_samples) || MISSING,
    included: textOf(included_samples) || MISSING,
  };
  return [
    t(`assistant.coverage${complete === true ? 'Complete' : 'Partial'}`, counts),
    aggregation === 'sample_buckets' && t('assistant.coverageBuckets'),
    textOf(source),
  ]
    .filter(Boolean)
    .join(' · ');
}
