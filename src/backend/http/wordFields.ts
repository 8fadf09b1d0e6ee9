/** What people write or read, and screens trim, search and shorten. */
const wordFields = new Set([
  ...['title', 'persian_title', 'suggested_title', 'label', 'description', 'unit'],
  ...['name', 'full_name', 'first_name', 'last_name', 'athlete_name', 'device_name', 'lib_name'],
  'metric_type_name',
  ...['persian_name', 'english_name', 'arabic_name', 'fa_name', 'en_name', 'ar_name'],
  ...['note', 'content', 'result_text', 'athlete_feedback'],
  ...['filename', 'file_name', 'original_filename'],
]);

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

/**
 * Turns the words of a decoded answer back into texts where the server sent them as numbers: a note
 * called "1405" arrives as 1405. Changes the answer itself, which may hold a whole day of samples.
 */
export function restoreWords(answer: unknown): void {
  if (Array.isArray(answer)) {
    if (areSamples(answer)) return;
    for (const item of answer) {
      // A list of plain values holds nothing else, and may be long.
      if (typeof item !== 'object') return;
      restoreWords(item);
    }
  } else if (typeof answer === 'object' && answer !== null) {
    const record = answer as Record<string, unknown>;
    for (const key in record) {
      const value = record[key];
      if (typeof value === 'object') restoreWords(value);
      else if (typeof value === 'number' && wordFields.has(key)) record[key] = String(value);
    }
  }
}
