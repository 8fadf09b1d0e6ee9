import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { systemAlert } from '#/platform/alert';
import { place, showInTabs } from './inTabs.fixture';
import { navigate, resetStack } from './navigate';
import { navigationRef } from './navigationRef';
import { useScreen } from './useScreen';
import { useUnsavedChanges } from './useUnsavedChanges';

vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));

function Form() {
  const { back, open, navigation } = useScreen<'textForm'>();
  const [text, setText] = useState('');
  const { leaveSaved } = useUnsavedChanges(navigation, text !== '');
  const ways = {
    back,
    'the phone’s back': () => navigationRef.goBack(),
    calendar: () => open('calendar'),
    'the calendar tab': () => navigate(navigation, 'calendar', undefined, 'calendarStack'),
    'another tab': () => navigate(navigation, 'homeDashboard', undefined, 'homeTab'),
    'on to a note': () => open('notes', { id: 1, year: 1403, month: 1, day: 5 }),
    'on to a workout': () => open('add'),
    'sign-in': () => resetStack(navigationRef, 'splash'),
    saved: () => leaveSaved(back),
  };
  return (
    <>
      <input aria-label="Text" value={text} onChange={({ target }) => setText(target.value)} />
      {Object.entries(ways).map(([name, go]) => (
        <button key={name} type="button" onClick={go}>
          {name}
        </button>
      ))}
    </>
  );
}

/** In the screen that was opened last. */
const field = () => screen.getAllByLabelText<HTMLInputElement>('Text').at(-1) as HTMLInputElement;
const type = (value: string) =>
  act(async () => void fireEvent.change(field(), { target: { value } }));
const press = (name: string) => act(async () => screen.getAllByText(name).at(-1)?.click());
/** Answers the question that stands, whose first choice is to stay. */
const answer = (choice: 0 | 1) =>
  act(async () => vi.mocked(systemAlert).mock.lastCall?.[2]?.[choice]?.onPress?.());

/** Saves something that was begun in another screen. */
function Note() {
  const { open, navigation } = useScreen<'notes'>();
  const { leaveSaved } = useUnsavedChanges(navigation, false);
  return Object.entries({ 'saved a workout': 'add', 'saved the text': 'textForm' }).map(
    ([name, begunIn]) => (
      <button key={name} type="button" onClick={() => leaveSaved(() => open('calendar'), begunIn)}>
        {name}
      </button>
    ),
  );
}
const FORM = 'calendarStack › calendar › textForm';

beforeEach(async () => {
  vi.mocked(systemAlert).mockReset();
  await showInTabs({ textForm: Form, notes: Note, add: Form }, 'textForm');
  expect(place()).toBe(FORM);
});

test.each([
  ['back', 'calendarStack › calendar'],
  ['the phone’s back', 'calendarStack › calendar'],
  ['calendar', 'calendarStack › calendar'],
  ['the calendar tab', 'calendarStack › calendar'],
  ['another tab', 'homeTab › homeDashboard'],
])('a changed form is left by "%s" only when the user agrees', async (way, outside) => {
  await type('Tired');
  for (const _press of [1, 2]) await press(way);
  expect(systemAlert).toHaveBeenCalledOnce();
  await answer(0);
  expect(place()).toBe(FORM);
  await press(way);
  await answer(1);
  expect(place()).toBe(outside);
  expect(systemAlert).toHaveBeenCalledTimes(2);
  // Nothing of it waits in its tab.
  await act(async () => navigate(navigationRef as never, 'calendar', undefined, 'calendarStack'));
  expect(systemAlert).toHaveBeenCalledTimes(2);
});

test.each([
  ['saved', 'calendarStack › calendar'],
  ['sign-in', 'splash'],
  ['on to a note', `${FORM} › notes`],
])('a changed form asks nothing on the way "%s"', async (way, outside) => {
  await type('Tired');
  await press(way);
  expect(systemAlert).not.toHaveBeenCalled();
  expect(place()).toBe(outside);
});

test('a form that was opened from another tab is left for the place that was asked for', async () => {
  cleanup();
  await showInTabs({ textForm: Form }, 'textForm', { returnTo: { tab: 'homeTab' } });
  await type('Tired');
  await press('the calendar tab');
  await answer(1);
  expect(place()).toBe('calendarStack › calendar');
});

test('what a saved form was begun in ends with it, and other changes below don’t', async () => {
  await type('Tired');
  await press('on to a note');
  await press('saved a workout');
  expect(place()).toBe(`${FORM} › notes`);
  // Left in front, it could be saved once more.
  await answer(0);
  expect(place()).toBe(FORM);
  await press('on to a note');
  await press('saved the text');
  expect(place()).toBe('calendarStack › calendar');
  expect(systemAlert).toHaveBeenCalledOnce();
});

test.each(['calendar', 'the calendar tab', 'another tab'])(
  'of two forms on the way to "%s" the lower one is kept, and asked about again',
  async (way) => {
    await type('Tired');
    await press('on to a workout');
    await type('Hills');
    await press(way);
    await answer(1);
    await answer(0);
    expect(place()).toBe(FORM);
    expect(field().value).toBe('Tired');
    await press(way);
    expect(systemAlert).toHaveBeenCalledTimes(3);
    expect(place()).toBe(FORM);
  },
);

test('a question that outlives the form leads nowhere', async () => {
  await type('Tired');
  await press('another tab');
  await press('saved');
  await answer(1);
  expect(place()).toBe('calendarStack › calendar');
});

test('a form changed back is free to leave', async () => {
  await type('Tired');
  await type('');
  await press('another tab');
  expect(place()).toBe('homeTab › homeDashboard');
});
