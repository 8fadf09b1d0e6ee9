import { API_V1_URL, SERVER_URL } from '#/backend/config';
import { phoneDay } from '#/locale/serverDay';
import { encodedText } from '../http/formBody';

type Inserted = string | number | null | undefined;

/** Keeps an id within its place in the address, whatever it holds. */
function segment(value: Inserted): string {
  const text = String(value);
  // An empty id would name the whole collection, and dots the folder above it.
  if (/^(\.{0,2}|null|undefined|NaN)$/.test(text)) {
    throw Object.assign(new Error('The address of this call lacks an id.'), { code: 'ID_MISSING' });
  }
  return encodedText(text);
}

const under =
  (base: string) =>
  (texts: TemplateStringsArray, ...values: Inserted[]): string =>
    base + String.raw({ raw: texts }, ...values.map(segment));

/** The addresses of sign-in, registration, passwords and the signed-in user. */
export const accountUrl = under(API_V1_URL);

/** All other addresses. */
export const serverUrl = under(SERVER_URL);

const athleteUrl = under(`${SERVER_URL}/athlete`);

/** Some calls have an address for athletes about themselves and one for their coaches. */
export const urlFor = (athlete: boolean) => (athlete ? athleteUrl : serverUrl);

/** The parameters that have a value, in their order. */
export function toQueryString(params: object | null | undefined): string {
  return Object.entries(params ?? {})
    .filter(([, value]) => value !== undefined && value !== null && value !== '')
    .map(([name, value]) => `${encodedText(name)}=${encodedText(value)}`)
    .join('&');
}

export function withQuery(url: string, params: object | null | undefined): string {
  const query = toQueryString(params);
  return query ? `${url}?${query}` : url;
}

/** The local calendar date. */
export const formatDateYYYYMMDD = (date: Date): string => phoneDay(date);
