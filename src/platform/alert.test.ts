import { expect, it, vi } from 'vitest';
import { nameAlertButton, systemAlert } from './alert.ts';

/** The buttons of Android's alert: it can be left by nothing else. */
const android = vi.hoisted(() => ({ buttons: [] as string[] }));
vi.mock('react-native', () => ({
  Alert: {
    alert(_title: string, _message: string, buttons: { text: string }[] = [{ text: 'OK' }]) {
      android.buttons = buttons.slice(0, 3).map(({ text }) => text);
    },
  },
}));

it('can always be left', () => {
  nameAlertButton(() => 'بستن');
  systemAlert('Saved', 'The workout is in the calendar.');
  expect(android.buttons).toEqual(['بستن']);
  systemAlert('Delete?', '', [{ text: 'Keep', cancel: true }, { text: 'Delete' }]);
  expect(android.buttons).toEqual(['Keep', 'Delete']);
});
