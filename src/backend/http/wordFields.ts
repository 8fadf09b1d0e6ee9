/** What people write or read, and screens trim, search and shorten. */
const wordFields = new Set([
  ...['title', 'persian_title', 'suggested_title', 'label', 'description', 'unit'],
  ...['name', 'full_name', 'first_name', 'last_name', 'athlete_name', 'device_name', 'lib_name'],
  'metric_type_name',
  ...['persian_name', 'english_name', 'arabic_name', 'fa_name', 'en_name', 'ar_name'],
  ...['note', 'content', 'result_text', 'athlete_feedback'],
  ...['filename', 'file_name', 'original_filename'],
]);

/**
 * Turns the words of a decoded answer back into texts where the server sent them as numbers: a note
 * called "1405" arrives as 1405. Changes the answer itself, which may hold a whole day of samples.
 */
export function restoreWords(answer: unknown): void {
  if (Array.isArray(answer)) {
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
