import { appendFile } from '#/platform/formPart';
import type { FormFile } from '#/platform/localFile';

type Field = [name: string, value: string | Blob | FormFile];

const isFile = (value: object): value is FormFile =>
  'path' in value && 'name' in value && 'type' in value;

/**
 * The fields of a record, nested ones as `data[workout][title]` and `zones[0][min]`. What is null
 * or empty is sent as an empty text, so that the server sees it was meant; what is missing is not.
 */
function fieldsOf(value: unknown, name: string): Field[] {
  if (value === undefined) return [];
  if (value === null) return [[name, '']];
  if (typeof value !== 'object') return [[name, String(value)]];
  if (value instanceof Date) return [[name, value.toISOString()]];
  if (value instanceof Blob || isFile(value)) return [[name, value]];
  const parts = Object.entries(value);
  if (parts.length === 0 && name) return [[name, '']];
  return parts.flatMap(([part, inner]) => fieldsOf(inner, name ? `${name}[${part}]` : part));
}

/** A form stays as it is; a record becomes one, or nothing when it has no fields. */
export function toFormData(data: unknown): FormData | undefined {
  if (data instanceof FormData) return data;
  const fields = fieldsOf(data, '');
  if (fields.length === 0) return undefined;
  const form = new FormData();
  for (const [name, value] of fields) {
    if (typeof value === 'string' || value instanceof Blob) form.append(name, value);
    else appendFile(form, name, value);
  }
  return form;
}

/** A text as addresses and forms have it. Half an emoji, which a cut leaves behind, has no such form. */
export const encodedText = (value: unknown): string =>
  encodeURIComponent(String(value).toWellFormed());

export const toUrlEncoded = (data: unknown): string =>
  fieldsOf(data, '')
    .map(([name, value]) => `${encodedText(name)}=${encodedText(value)}`)
    .join('&');
