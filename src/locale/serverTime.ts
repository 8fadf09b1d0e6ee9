/**
 * The time of a server's date-time; not a number when it names none. The server writes a space before
 * the time of day, which not every engine reads.
 */
export const serverTime = (text: unknown): number =>
  Date.parse(
    String(text ?? '')
      .trim()
      .replace(/^(\d{4}-\d\d-\d\d) (?=\d)/, '$1T'),
  );
