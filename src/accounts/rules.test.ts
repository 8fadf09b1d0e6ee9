/*
 * Pins down in tables how typed codes are cleaned, which words a failed request shows and how long
 * a wait is accepted. The failures are plain objects in the shape that the helpers read, so no
 * HTTP client is involved.
 */
import { expect, test } from 'vitest';
import { typedCode } from './entries';
import { authErrorMessage, retryAfterSeconds } from './failures';

test.each([
  ['۱۲۳۴۵', '1234'],
  [' 12 34', '1234'],
  ['1.2', '12'],
])('the typed code %j is %j', (text, code) => {
  expect(typedCode(text)).toBe(code);
});

/**
 * The message beside the response is the error's own: it shows only when the body has neither
 * message nor error.
 */
const said = (status: number, data: unknown) => ({ response: { status, data }, message: 'own' });

// The first of message and error that is not null is chosen, and only then judged. So a blank
// message or a list ends in the fallback, even with a usable error beside the list. A response
// without a status counts as no answer, which gives the time-out its own text.
test.each([
  ['a text for the user', said(422, { message: ' Wrong. ' }), 'Wrong.'],
  ['another name for it', said(422, { error: 'Wrong.' }), 'Wrong.'],
  ['no text', said(422, {}), 'own'],
  ['an empty text', said(422, { message: ' ' }), 'fallback'],
  ['a list of faults', said(422, { message: ['a'], error: 'Wrong.' }), 'fallback'],
  ['240 characters', said(400, { message: 'a'.repeat(240) }), 'a'.repeat(240)],
  ['241 characters', said(400, { message: 'a'.repeat(241) }), 'fallback'],
  ['a fault of its own', said(500, { message: 'Sorry.' }), 'fallback'],
  ['a database error', said(400, { message: 'sqlstate[42S02]' }), 'fallback'],
  ['a page', said(400, { message: 'Not <b>found</b>' }), 'fallback'],
  ['no connection', { message: 'offline', code: 'ERR_NETWORK' }, 'uiStates.connectionBody'],
  [
    'a time-out',
    { message: 'timeout', code: 'ECONNABORTED', response: {} },
    'uiStates.timeoutBody',
  ],
  ['a fault without its answer', { status: 502, message: 'Bad gateway' }, 'fallback'],
])('a failure with %s', (_, error, message) => {
  expect(authErrorMessage(error, 'fallback')).toBe(message);
});

// Parts of a second round up, 90.2 to 91, and the longest wait is 86400 seconds. A 0 counts as no
// wait.
test.each([
  [429, '90.2', 91],
  [429, '1000000', 86_400],
  [429, '0', undefined],
  [429, 'Fri, 01 Jan 2027 00:00:00 GMT', undefined],
  [429, undefined, undefined],
  [503, '120', undefined],
])('status %i with Retry-After %j asks to wait %j seconds', (status, header, seconds) => {
  const headers = header === undefined ? {} : { 'retry-after': header };
  expect(retryAfterSeconds({ response: { status, headers } })).toBe(seconds);
});
