/*
 * Turns request bodies into nested values and picks typed values out of them. `readBody` parses by
 * content type and sends forms through `nestFields`; a caller can then run `revive` to get back
 * the numbers, flags and nulls that a form sends as text. The small readers give null, false or
 * something empty for a value that does not fit, while the `required…` ones throw a 422 through
 * `demand`.
 */
import { demand, Problem } from './problem.ts';

export type Fields = { [name: string]: unknown };

const TEXT_FIELDS = new Set(['name', 'title', 'label', 'description', 'openDuration']);

/**
 * An uploaded File is an object too, but counts as one value, so it is not taken apart.
 */
function isRecord(value: unknown): value is Fields {
  return (
    typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof File)
  );
}

/** Turns form names such as `data[workout][title]` and `zones[0][min]` into nested values. */
export function nestFields(entries: Iterable<[string, unknown]>): Fields {
  // No prototype, so a field called `constructor` or `__proto__` is a key like any other.
  const root: Fields = Object.create(null);
  for (const [name, value] of entries) {
    const head = /^[^[]+/.exec(name)?.[0];
    if (!head) continue;
    const path = [head, ...[...name.slice(head.length).matchAll(/\[([^\]]*)\]/g)].map((m) => m[1])];
    let at = root;
    path.forEach((part, depth) => {
      // Empty brackets take the count of keys so far: two `tags[]` entries get "0" and "1", which
      // `listsInside` makes a list.
      const key = part || String(Object.keys(at).length);
      if (depth === path.length - 1) at[key] = value;
      else at = (isRecord(at[key]) ? at[key] : (at[key] = Object.create(null))) as Fields;
    });
  }
  return listsInside(root) as Fields;
}

function listsInside(value: unknown): unknown {
  if (!isRecord(value)) return value;
  const keys = Object.keys(value);
  const items = keys.map((key) => listsInside(value[key]));
  // Integer keys come in rising order however they arrived, so `zones[1]` may precede `zones[0]`;
  // a gap, or no keys, leaves a record.
  if (keys.length && keys.every((key, index) => key === String(index))) return items;
  return Object.fromEntries(keys.map((key, index) => [key, items[index]]));
}

/** Reads a JSON, multipart or form-encoded body; a request without one gives no fields. */
export async function readBody(request: Request): Promise<unknown> {
  const type = request.headers.get('content-type') ?? '';
  const bytes = await request.arrayBuffer();
  if (!bytes.byteLength) return {};
  try {
    if (type.includes('json')) return JSON.parse(new TextDecoder().decode(bytes));
    if (type.includes('form')) {
      // The content type goes along because a multipart one names the boundary that the parser
      // needs.
      const form = await new Response(bytes, { headers: { 'content-type': type } }).formData();
      return nestFields(form as unknown as Iterable<[string, unknown]>);
    }
  } catch {
    throw new Problem(400, `The body cannot be read as "${type}".`);
  }
  return {};
}

/** What a form can only say as text, as the value it stands for; fields that hold texts keep them. */
export function revive(value: unknown, name = ''): unknown {
  if (Array.isArray(value)) return value.map((item) => revive(item));
  if (isRecord(value)) {
    return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, revive(item, key)]));
  }
  if (typeof value !== 'string') return value;
  // Comes before the check of `TEXT_FIELDS`, so an empty title becomes null as well.
  if (value === '' || value === 'null' || value === 'undefined') return null;
  if (TEXT_FIELDS.has(name)) return value;
  if (value === 'true' || value === 'false') return value === 'true';
  if (/^[[{]/.test(value)) {
    try {
      return JSON.parse(value);
    } catch {
      return value;
    }
  }
  // Only text that the number would write back alike is converted: "7.5" gives 7.5, while "007"
  // and "1.50" stay text.
  return String(Number(value)) === value ? Number(value) : value;
}

export function text(value: unknown): string | null {
  if (typeof value === 'number') return String(value);
  if (typeof value !== 'string' || value === 'null' || value === 'undefined') return null;
  return value.trim() || null;
}

export function number(value: unknown): number | null {
  // NaN takes the place of null, as `Number(null)` is 0 and a blank field would read as zero.
  const read = typeof value === 'number' ? value : Number(text(value) ?? Number.NaN);
  return Number.isFinite(read) ? read : null;
}

export function flag(value: unknown): boolean {
  return value === true || value === 1 || value === 'true' || value === '1';
}

export function record(value: unknown): Fields {
  return isRecord(value) ? value : {};
}

export function list(value: unknown): unknown[] {
  return Array.isArray(value) ? value : [];
}

export function file(value: unknown): File | null {
  return value instanceof File ? value : null;
}

const REQUIRED = 'این مورد الزامی است.';

export function requiredText(fields: Fields, name: string): string {
  const value = text(fields[name]);
  // `demand` throws on null, so the fallback below only satisfies the type.
  demand({ [name]: value !== null || REQUIRED });
  return value ?? '';
}

export function requiredNumber(fields: Fields, name: string): number {
  const value = number(fields[name]);
  demand({ [name]: value !== null || REQUIRED });
  return value ?? 0;
}

/** The calendar day a date or date-time text begins with, when it is a real one. */
export function day(value: unknown): string | null {
  const read = /^\d{4}-\d{2}-\d{2}/.exec(text(value) ?? '')?.[0];
  if (!read) return null;
  const parsed = new Date(`${read}T00:00:00Z`);
  // An impossible month gives an invalid date, on which `toISOString` would throw; a day such as
  // 2023-02-30 may roll into March and then no longer matches.
  return !Number.isNaN(parsed.getTime()) && parsed.toISOString().startsWith(read) ? read : null;
}

export function requiredDay(fields: Fields, name: string): string {
  const value = day(fields[name]);
  demand({ [name]: value !== null || 'تاریخ معتبر نیست.' });
  return value ?? '';
}
