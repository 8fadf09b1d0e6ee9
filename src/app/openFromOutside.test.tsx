/*
 * Presses two notifications while a form with typed text stands open, and checks which of them is
 * opened and when. The alert is a mock, so the test plays the user and calls the alert's button
 * itself. The first press has to be answered with "stay" before the second one comes, or the end
 * would not show that the later press replaces the earlier.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeAll, expect, test, vi } from 'vitest';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { systemAlert } from '#/platform/alert';
import { Empty, place, pressFound, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { pushNavigator } from './pushNavigator';

// Vitest lifts this call above the imports, so modules that import the alert get the mock as well.
vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));
beforeAll(loadAllTexts);

/** A form in a sheet, with a list to choose from on top of it. */
function Talk() {
  const [open, setOpen] = useState(true);
  const [choosing, setChoosing] = useState(true);
  const [text, setText] = useState('');
  return (
    <DSBottomSheet visible={open} onClose={() => setOpen(false)} title="Person">
      <DSInput label="Name" value={text} onChangeText={setText} />
      <DSButton label="save" onPress={() => setOpen(false)} />
      <DSBottomSheet visible={choosing} onClose={() => setChoosing(false)} title="Choice" />
    </DSBottomSheet>
  );
}

/**
 * `navigate` returns nothing to wait for, as the opening goes on in the background; hence the
 * polling with `vi.waitFor` below.
 */
const pressNotification = (name: string) =>
  act(async () =>
    pushNavigator.navigate('Tab', { screen: 'calendarStack', params: { screen: name } }),
  );

test('a pressed notification waits for a sheet in which the user stays, and the last one counts', async () => {
  await showInTabs({ comment: Talk, notification: Empty, notes: Empty }, 'comment');
  const field = screen.getByLabelText('Name');
  await act(async () => void fireEvent.change(field, { target: { value: 'Sara' } }));
  await pressNotification('notes');
  await vi.waitFor(() => expect(systemAlert).toHaveBeenCalledTimes(1));
  // The empty list on top has closed without a question, while the form beneath it is still there.
  expect([screen.queryByText('Choice'), screen.queryByText('Person') !== null]).toEqual([
    null,
    true,
  ]);
  // The third argument of the alert is its list of buttons; the one marked `cancel` keeps the user
  // in the form.
  const choices = vi.mocked(systemAlert).mock.lastCall?.[2];
  await act(async () => choices?.find(({ cancel }) => cancel)?.onPress?.());
  await pressNotification('notification');
  expect(place()).toBe('calendarStack › calendar › comment');
  await pressFound(screen.findByText('save'));
  // Saving closes the sheet and lets the waiting press through: `notification` lies on `comment`,
  // and `notes` was never opened.
  await vi.waitFor(() => expect(place()).toBe('calendarStack › calendar › comment › notification'));
});
