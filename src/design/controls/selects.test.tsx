/*
 * Drives the select, the dropdown and the segments through their accessible roles and names, as a
 * user would, and checks what they report. The helpers below render, press and read options; each
 * waits for or reads the state that the step before left behind.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { AccessibilityInfo } from 'react-native';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { Dropdown } from './Dropdown';
import { DSSegmented } from './DSSegmented';
import { DSSelect } from './DSSelect';

beforeAll(loadAllTexts);
// Only the performance clock is faked: it stands still until a press advances it, while promises
// and timers run as usual.
beforeAll(() => void vi.useFakeTimers({ toFake: ['performance'] }));
// Lists close at once.
beforeEach(() => void vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockResolvedValue(true));
afterEach(() => {
  cleanup();
  setRuntimeLocale('fa');
});

/**
 * The async act also lets promises settle that start on mounting, such as the mocked motion
 * setting.
 */
const show = (element: ReactNode) => act(async () => void render(element));
const press = (name: string | RegExp, role = 'radio') =>
  act(async () => {
    // As fast as users are.
    vi.advanceTimersByTime(500);
    fireEvent.click(screen.getByRole(role, { name }));
  });
/**
 * Gives an empty list when nothing is open, where getAllByRole would throw.
 */
const listed = () => screen.queryAllByRole('radio').map((option) => option.textContent);
const checked = () =>
  screen
    .getAllByRole('radio')
    .filter((option) => option.getAttribute('aria-checked') === 'true')
    .map((option) => option.getAttribute('aria-label'));

test('a select reports what is chosen, the same value again, and no dismissal', async () => {
  const onChange = vi.fn();
  const options = [
    { value: 7, label: 'Run' },
    { value: 8, label: 'Swim' },
  ];
  await show(<DSSelect label="Sport" options={options} value={7} onChange={onChange} />);
  await press(/Sport/, 'button');
  expect(checked()).toEqual(['Run']);
  // Run is already the value, yet choosing it counts as a choice and closes the list.
  await press('Run');
  expect(listed()).toEqual([]);
  await press(/Sport/, 'button');
  await press(t('coachRoster.close'), 'button');
  expect(listed()).toEqual([]);
  // One call in all: closing by the button added none.
  expect(onChange.mock.calls).toEqual([[7]]);
});

test('a dropdown searches its records and forgets the search when it closes', async () => {
  const onBlur = vi.fn();
  // The ids are the positions 0 to 3, and the last record has an empty name.
  const data = ['INTERVAL', 'Long run', 'Running 2', ''].map((name, id) => ({ id, name }));
  await show(
    <Dropdown
      search
      data={data}
      labelField="name"
      valueField="id"
      onChange={() => undefined}
      onBlur={onBlur}
      placeholder="Type"
      searchPlaceholder="Search"
    />,
  );
  await press('Type', 'button');
  const find = (text: string) => {
    fireEvent.change(screen.getByLabelText('Search'), { target: { value: text } });
    return listed();
  };
  expect(find('interval')).toEqual(['INTERVAL']);
  // The leading space counts, so Running 2 is not found.
  expect(find(' run')).toEqual(['Long run']);
  // A Persian 2 doesn't match the Latin one in Running 2.
  expect(find('۲')).toEqual([]);
  await press(t('common.cancel'), 'button');
  expect(onBlur).toHaveBeenCalledTimes(1);
  await press('Type', 'button');
  // All four are back, the nameless one included, so the last search no longer filters.
  expect(listed()).toHaveLength(4);
});

test('segments report every press but those on a disabled one', async () => {
  const onChange = vi.fn();
  const options = [
    { value: 1, label: 'Day' },
    { value: 2, label: 'Week', disabled: true },
  ];
  await show(<DSSegmented options={options} value={1} onChange={onChange} />);
  await press('Day', 'tab');
  await press('Week', 'tab');
  // Day is already selected and still reports; Week is disabled and adds nothing.
  expect(onChange.mock.calls).toEqual([[1]]);
});
