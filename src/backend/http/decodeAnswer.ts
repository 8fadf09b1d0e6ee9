import { isRecord, textOf } from '../api/readers';
import { readStructure } from '../api/readStructure';

/** What people write or read, and screens trim, search and shorten. */
const wordFields = new Set([
  ...['title', 'persian_title', 'suggested_title', 'chart_title', 'label', 'description', 'unit'],
  ...['name', 'full_name', 'first_name', 'last_name', 'athlete_name', 'device_name', 'lib_name'],
  'metric_type_name',
  ...['persian_name', 'english_name', 'arabic_name', 'fa_name', 'en_name', 'ar_name'],
  ...['note', 'content', 'result_text', 'athlete_feedback'],
  ...['filename', 'file_name', 'original_filename'],
]);

/** Those under which the server also has records: a note of the calendar, the content of a survey's invitation. */
const recordFields = new Set(['note', 'content']);

/** The best efforts of a workout, which some answers have under their seconds. */
const effortTables = new Set(['pw_peak', 'hr_peak', 'sd_peak', 'cd_peak', 'eg_peak']);

/** Longer than any list of things with names. */
const MANY = 1000;

/** The samples of a workout are alike, and none of them holds a word: the first one tells. */
function areSamples(list: readonly unknown[]): boolean {
  const [first] = list;
  if (list.length <= MANY || typeof first !== 'object' || first === null) return false;
  return Object.entries(first).every(
    ([key, value]) => !wordFields.has(key) && (typeof value !== 'object' || value === null),
  );
}

const PLACE = /^\d+$/;

/**
 * Works on the answer itself, which may hold a whole day of samples. Gives the records of a list that
 * arrived as a record with their places for names: PHP writes it so where some were taken out.
 */
function settle(answer: object): object[] | undefined {
  if (Array.isArray(answer)) {
    if (areSamples(answer)) return undefined;
    for (const item of answer) if (typeof item === 'object' && item !== null) settle(item);
    return undefined;
  }
  const record = answer as Record<string, unknown>;
  let isList = true;
  for (const key in record) {
    const value = record[key];
    const isNoText =
      typeof value === 'number' ||
      Array.isArray(value) ||
      (isRecord(value) && !recordFields.has(key));
    if (key === 'structure') record[key] = readStructure(value);
    // PHP writes an empty record as a list, and a report that is there counts as one.
    else if (key === 'athlete_outcome' && Array.isArray(value)) record[key] = null;
    else if (isNoText && wordFields.has(key)) record[key] = textOf(value) || null;
    // What is said about a refused field stands under the field's own name.
    else if (typeof value === 'object' && value !== null && key !== 'errors') {
      const list = settle(value);
      if (list && !effortTables.has(key)) record[key] = list;
    }
    isList &&= PLACE.test(key) && isRecord(record[key]);
  }
  const items = isList ? (Object.values(record) as object[]) : [];
  return items.length > 0 ? items : undefined;
}

/**
 * Decodes what the server sent. Words are texts, also where they came as numbers, such as the title
 * of a note called "1405", and the steps of workouts are as `readStructure` gives them.
 */
export function decodeAnswer(text: string): unknown {
  const answer: unknown = JSON.parse(text);
  if (typeof answer === 'object' && answer !== null) settle(answer);
  return answer;
}
