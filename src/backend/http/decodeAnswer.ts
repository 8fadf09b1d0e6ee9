import { isRecord, textOf } from '../api/readers';
import { readStructure } from '../api/readStructure';
import { writtenOut } from '../files/fileNames';

const fileNameFields = new Set([
  ...['filename', 'normalized_filename', 'file_name', 'original_filename'],
]);

/** What people write or read, and screens trim, search and shorten. */
const wordFields = new Set([
  ...['title', 'persian_title', 'suggested_title', 'chart_title', 'label', 'description', 'unit'],
  ...['name', 'full_name', 'first_name', 'last_name', 'athlete_name', 'device_name', 'lib_name'],
  'metric_type_name',
  ...['persian_name', 'english_name', 'arabic_name', 'fa_name', 'en_name', 'ar_name'],
  ...['note', 'content', 'result_text', 'athlete_feedback'],
  ...fileNameFields,
]);

/** Those under which the server also has records: a note of the calendar, the content of a survey's invitation. */
const recordFields = new Set(['note', 'content']);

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

/** Works on the answer itself, which may hold a whole day of samples. */
function settle(answer: object): void {
  if (Array.isArray(answer)) {
    if (areSamples(answer)) return;
    for (const item of answer) if (typeof item === 'object' && item !== null) settle(item);
    return;
  }
  const record = answer as Record<string, unknown>;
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
    else if (typeof value === 'string' && fileNameFields.has(key)) record[key] = writtenOut(value);
    // What is said about a refused field stands under the field's own name.
    else if (typeof value === 'object' && value !== null && key !== 'errors') settle(value);
  }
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
