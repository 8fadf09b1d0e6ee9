import { parseJson } from '#/platform/parseJson';
import type { WorkoutStructure } from '../types';
import { isRecord, textOf } from './readers';

type Fields = Record<string, unknown>;

const texts = ['type', 'name', 'description', 'intensityClass', 'intensity', 'unit'];

const opened = (stored: unknown): unknown =>
  typeof stored === 'string' ? parseJson(stored) : stored;

/** Whether it is a list, which may have become a record with its places for names. */
const isList = (value: unknown): value is object =>
  Array.isArray(value) ||
  (isRecord(value) && Object.keys(value).every((name) => /^\d+$/.test(name)));

/** The records of a list, or the one that stands in its place. */
function recordsIn(value: unknown): Fields[] {
  const records = (isList(value) ? Object.values(value) : [value]).filter(isRecord);
  for (const record of records) settleTexts(record);
  return records;
}

function settleTexts(record: Fields): void {
  for (const name of texts) {
    const value = record[name];
    if (value != null && typeof value !== 'string') record[name] = textOf(value) || null;
  }
}

const readSteps = (stored: unknown): Fields[] =>
  recordsIn(stored).filter((step) => {
    if (isRecord(step.length)) settleTexts(step.length);
    if (step.targets != null) step.targets = recordsIn(opened(step.targets));
    if (step.steps == null) return true;
    const held = opened(step.steps);
    const steps = readSteps(held);
    step.steps = steps;
    // A block that held nothing readable is no step itself.
    return steps.length > 0 || (isList(held) && Object.keys(held).length === 0);
  });

/**
 * The steps of a workout, however they were stored: as a text, as a bare list, with records where
 * lists belong or with holes. All lists in it hold records only, which keep what nobody here knows.
 */
export function readStructure(stored: unknown): WorkoutStructure | null {
  const value = opened(stored);
  if (typeof value !== 'object' || value === null) return null;
  const { structure, ...settings } = isList(value) ? { structure: value } : (value as Fields);
  return { ...settings, structure: readSteps(opened(structure)) };
}
