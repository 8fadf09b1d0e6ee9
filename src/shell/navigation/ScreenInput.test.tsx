import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { isRestartHeld } from '#/backend/services/restartHolds';
import { DSInput } from '#/design/controls/DSInput';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { systemAlert } from '#/platform/alert';
import { place, showInTabs } from './inTabs.fixture';
import { navigate } from './navigate';
import { navigationRef } from './navigationRef';
import { useScreen } from './useScreen';
import { useUnsavedChanges } from './useUnsavedChanges';

vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));

const Buttons = ({ ways }: { ways: Record<string, () => void> }) =>
  Object.entries(ways).map(([name, go]) => (
    <button key={name} type="button" onClick={go}>
      {name}
    </button>
  ));

/** A screen that says nothing of what is typed in it. */
function Talk() {
  const { back } = useScreen<'comment'>();
  const [text, setText] = useState('');
  const [name, setName] = useState('Old');
  const [search, setSearch] = useState('');
  const [open, setOpen] = useState(false);
  return (
    <>
      <DSInput label="Comment" value={text} onChangeText={setText} />
      <DSInput losesNothing label="Search" value={search} onChangeText={setSearch} />
      <Buttons ways={{ back, send: () => setText(''), rename: () => setOpen(true) }} />
      <DSBottomSheet visible={open} onClose={() => setOpen(false)} title="Person">
        <DSInput label="Name" value={name} onChangeText={setName} />
        <Buttons ways={{ save: () => setOpen(false) }} />
      </DSBottomSheet>
    </>
  );
}

/** A form that counts only what it can save as changed. */
function Form() {
  const { back, navigation } = useScreen<'textForm'>();
  const [text, setText] = useState('');
  const [saved, setSaved] = useState('');
  const { leaveSaved } = useUnsavedChanges(navigation, text.length > 2 && text !== saved);
  return (
    <>
      <DSInput label="Text" value={text} onChangeText={setText} />
      <Buttons
        ways={{ back, save: () => setSaved(text), 'save and leave': () => leaveSaved(back) }}
      />
    </>
  );
}

const type = (label: string, value: string) =>
  act(async () => void fireEvent.change(screen.getByLabelText(label), { target: { value } }));
const press = (name: string) => act(async () => screen.getByText(name).click());
const answer = (choice: 0 | 1) =>
  act(async () => vi.mocked(systemAlert).mock.lastCall?.[2]?.[choice]?.onPress?.());
const show = (opened: 'comment' | 'textForm') =>
  showInTabs({ comment: Talk, textForm: Form }, opened);

const CALENDAR = 'calendarStack › calendar';

beforeEach(() => void vi.mocked(systemAlert).mockReset());
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

test('what was typed is asked about, and holds up a restart, until it is sent', async () => {
  await show('comment');
  await type('Search', 'ride');
  expect(isRestartHeld()).toBe(false);
  await type('Comment', 'Well done');
  expect(isRestartHeld()).toBe(true);
  await press('back');
  expect(systemAlert).toHaveBeenCalledOnce();
  await answer(0);
  expect(place()).toBe(`${CALENDAR} › comment`);
  await press('send');
  expect(isRestartHeld()).toBe(false);
  await press('back');
  expect(place()).toBe(CALENDAR);
  expect(systemAlert).toHaveBeenCalledOnce();
});

test('a sheet asks before a press beside it, and leaves the screen free once it is saved', async () => {
  await show('comment');
  await press('rename');
  await type('Name', 'New');
  const beside = document.querySelector<HTMLElement>('[role=button][aria-hidden=true]');
  const cross = screen.getByRole('button', { name: 'coachRoster.close' });
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 1000);
  for (const way of [beside, cross]) {
    await act(async () => way?.click());
    await answer(0);
  }
  expect(systemAlert).toHaveBeenCalledTimes(2);
  // Another screen may take the sheet away as well.
  await act(async () => navigationRef.goBack());
  expect(systemAlert).toHaveBeenCalledTimes(3);
  await answer(0);
  expect(screen.getByLabelText('Name')).toBeTruthy();
  await press('save');
  expect(isRestartHeld()).toBe(false);
  await press('back');
  expect(place()).toBe(CALENDAR);
  expect(systemAlert).toHaveBeenCalledTimes(3);
});

test.each([
  ['a changed form asks once', 'Tired', ['back'], 1],
  ['a field asks where its form doesn’t', 'T', ['back'], 1],
  ['a saved form that stays is free to leave', 'Tired', ['save', 'back'], 0],
  ['a saved form leaves without a question', 'T', ['save and leave'], 0],
])('%s', async (_case, text, presses, questions) => {
  await show('textForm');
  await type('Text', text);
  for (const name of presses) await press(name);
  expect(systemAlert).toHaveBeenCalledTimes(questions);
  if (questions > 0) await answer(1);
  expect(place()).toBe(CALENDAR);
  expect(isRestartHeld()).toBe(false);
});

test('the first screen of a tab keeps what was typed while another tab is open', async () => {
  await showInTabs({ calendar: Talk, comment: Talk }, 'calendar');
  await type('Comment', 'Well done');
  await act(async () => navigate(navigationRef as never, 'homeDashboard', undefined, 'homeTab'));
  expect([place(), isRestartHeld()]).toEqual(['homeTab › homeDashboard', true]);
  expect(systemAlert).not.toHaveBeenCalled();
});
