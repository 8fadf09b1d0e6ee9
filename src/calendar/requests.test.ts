import { expect, test, vi } from 'vitest';
import {
  registerCalendarDate,
  registerCalendarUpload,
  requestCalendarDate,
  requestCalendarUpload,
} from './requests';

test('a request waits for the calendar, and only the last one', () => {
  for (const date of ['2024-03-25', '2024-03-26', '2024-3-27']) requestCalendarDate(date);
  const [former, latter] = [vi.fn(), vi.fn()];
  const leave = registerCalendarDate(former);
  registerCalendarDate(latter);
  leave();
  requestCalendarDate('2024-03-28');
  expect(former.mock.calls).toEqual([['2024-03-26']]);
  expect(latter.mock.calls).toEqual([['2024-03-28']]);

  requestCalendarUpload();
  requestCalendarUpload();
  const open = vi.fn();
  registerCalendarUpload(open);
  expect(open).toHaveBeenCalledTimes(1);
});
