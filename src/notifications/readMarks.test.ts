/*
 * Checks that markNotificationReadInGroups reaches a notice in several groups, keeps the others as
 * the same objects and leaves its input unchanged.
 */
import { expect, test } from 'vitest';
import { markNotificationReadInGroups } from './readMarks';

test('one notice is marked as read wherever it stands, and nothing else is touched', () => {
  // Ids are compared strictly, so the text '1' isn't the number 1.
  const other = { id: '1' };
  const groups = { b: [{ id: 1, is_read: false }, other], a: [{ id: 1 }] };
  const marked = markNotificationReadInGroups(groups, 1);
  expect(marked).toEqual({ b: [{ id: 1, is_read: true }, other], a: [{ id: 1, is_read: true }] });
  expect(marked.b?.[1]).toBe(other);
  expect(groups.b[0]).toEqual({ id: 1, is_read: false });
});
