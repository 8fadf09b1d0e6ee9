import { act, fireEvent, render, screen, within } from '@testing-library/react';
import { useState } from 'react';
import { Text } from 'react-native';
import { beforeEach, expect, test } from 'vitest';
import type { StructureBlock } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import type { WorkoutSettings } from '../formPieces';
import { ride } from './structures.fixture';
import { WorkoutBuilder } from './WorkoutBuilder';

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

const inPower: WorkoutSettings = {
  primaryLengthMetric: 'duration',
  primaryIntensityMetric: 'percentOfFtp',
  primaryIntensityTargetOrRange: 'range',
};

let data: StructureBlock[];
let settings: WorkoutSettings;
let cancelled: number;

interface FormProps {
  inlineEditing?: boolean;
  blocks?: StructureBlock[];
  confirmed?: boolean;
}

function Form({ inlineEditing = true, blocks = ride, confirmed = true }: FormProps) {
  const [shown, setShown] = useState({ data: blocks, settings: inPower, confirmed });
  const [targetEntry, setTargetEntry] = useState(1);
  ({ data, settings } = shown);
  return (
    <WorkoutBuilder
      workoutType={{ id: 2 }}
      {...shown}
      onChange={(next) => setShown((now) => ({ ...now, data: next }))}
      onSettingsChange={(next) => setShown((now) => ({ ...now, settings: next, confirmed: true }))}
      settingsConfirmed={shown.confirmed}
      onSetupCancel={() => {
        cancelled += 1;
      }}
      inlineEditing={inlineEditing}
      targetEntry={targetEntry}
      onTargetEntry={setTargetEntry}
      thresholds={{ ftp: 250, ltHr: 165, maxHr: 188, thresholdSpeedMps: 4 }}
      zoneSettings={{ power_zones: { in_percent: true, zones: [{ minimum: 75, maximum: 90 }] } }}
      loadingZones={false}
      summaryHeader={(clear) => (clear ? <Text onPress={clear}>Clear</Text> : null)}
    />
  );
}

/** Behind its own name a button has that of its step. */
const press = (name: string | RegExp, at = 0) => {
  const own = typeof name === 'string' ? new RegExp(`^${name}(?:, \\d|$)`) : name;
  const button = screen.getAllByRole('button', { name: own }).at(at);
  if (button) fireEvent.click(button);
};
const namesOf = (blocks: StructureBlock[]) =>
  blocks.map((block) => block.steps?.map(({ name }) => name).join(' + '));
const names = () => namesOf(data);
const target = (block: number, step = 0) => data[block]?.steps?.[step]?.targets?.[0];

test('what was removed comes back, until something else was changed', () => {
  const before = namesOf(ride);
  render(<Form />);
  press('Delete step', -1);
  press('Delete step');
  expect(names()).toEqual(['Ramp Up 2', before[1], before[2]]);
  expect(screen.getByText('Step deleted')).toBeTruthy();
  press('Undo');
  expect(names()).toEqual(before.slice(0, 3));
  expect(screen.queryByText('Step deleted')).toBeNull();
  press('Undo');
  expect(data).toEqual(ride);
  fireEvent.click(screen.getByText('Clear'));
  expect(data).toEqual([]);
  fireEvent.keyDown(document.body, { key: 'ظ', code: 'KeyZ', ctrlKey: true });
  expect(data).toEqual(ride);
  press('Delete step');
  press('Raise intensity');
  expect(screen.queryByText('Step deleted')).toBeNull();
});

test('a step that is chosen above takes the focus', () => {
  render(<Form />);
  fireEvent.click(screen.getByRole('button', { name: 'Ramp Up 2' }));
  expect(document.activeElement).toBe(
    screen.getByRole('heading', { name: '2. Ramp Up 2, 1. Repeat 1×' }),
  );
});

test('steps are added, copied, moved and repeated with few presses', () => {
  render(<Form blocks={ride.slice(2)} />);
  press('Add step');
  press('Interval');
  expect(names()).toEqual(['Sprint until you are empty', 'Cool Down', 'Hard + Rest']);
  press('Move down');
  press('Step actions');
  press('Duplicate');
  expect(names().slice(0, 3)).toEqual(['Cool Down', 'Cool Down', 'Sprint until you are empty']);
  press('Number of repeats');
  fireEvent.change(screen.getByRole('combobox', { name: 'Number of repeats' }), {
    target: { value: '8' },
  });
  press('Save');
  expect(data[3]?.length).toEqual({ value: 8, unit: 'repetition' });
  press('Move down', -2);
  expect(names()[3]).toBe('Rest + Hard');
});

test('a length is entered to the second or to the metre', () => {
  render(<Form blocks={ride.slice(2)} inlineEditing={false} />);
  press(/^Open, Edit exact duration/);
  fireEvent.change(screen.getByLabelText('Minutes'), { target: { value: '0' } });
  expect(screen.getByRole('button', { name: 'Save' }).getAttribute('aria-disabled')).toBe('true');
  fireEvent.change(screen.getByLabelText('Seconds'), { target: { value: '45' } });
  press('Save');
  expect(data[0]?.steps?.[0]).toMatchObject({
    length: { value: 45, unit: 'second' },
    openDuration: false,
  });
  press(/^10:30, Edit exact duration/);
  fireEvent.click(screen.getByRole('tab', { name: 'Distance' }));
  fireEvent.change(screen.getByRole('textbox', { name: 'Distance (m)' }), {
    target: { value: '۴۰۰' },
  });
  press('Save');
  expect(data[1]?.steps?.[0]?.length).toEqual({ value: 400, unit: 'meter' });
});

test('a target is typed in watts or taken from a zone, and dropped by a cancel', () => {
  render(<Form />);
  const field = (name: string) => screen.getByRole('textbox', { name });
  press(/Edit exact intensity/);
  fireEvent.click(screen.getByRole('tab', { name: 'W' }));
  fireEvent.change(field('Maximum (W)'), { target: { value: '100' } });
  expect(screen.getByRole('alert').textContent).toContain('cannot be greater');
  fireEvent.change(field('Maximum (W)'), { target: { value: '200' } });
  press('Cancel');
  expect(data).toBe(ride);
  press(/Edit exact intensity/);
  fireEvent.change(field('Maximum (W)'), { target: { value: '500' } });
  press('Save');
  expect(target(0)).toEqual({ minValue: 45.2, maxValue: 200, unit: 'percent' });
  press(/Edit exact intensity/, 1);
  fireEvent.click(screen.getByRole('tab', { name: 'Ranges' }));
  fireEvent.click(screen.getByRole('radio', { name: /75–90%/ }));
  press('Save');
  expect(target(0, 1)).toEqual({ minValue: 75, maxValue: 90, unit: 'percent' });
});

test('a step in a repetition opens by its intensity, and stays as it is', () => {
  render(<Form inlineEditing={false} />);
  const intensity = screen
    .getAllByRole('button', { name: /% FTP/ })
    .find(({ textContent }) => textContent.includes('('));
  const length = screen.getByRole('button', { name: /^10:30, / });
  for (const cell of [intensity, length]) {
    act(() => cell?.click());
    act(() => screen.getByRole('button', { name: 'Save' }).click());
  }
  expect(data).toBe(ride);
});

test('beats are chosen one bound at a time', () => {
  render(<Form />);
  const metrics = screen.getByRole('tablist', { name: 'Change workout intensity metric' });
  fireEvent.click(within(metrics).getByText('HR'));
  expect(settings).toEqual({ ...inPower, primaryIntensityMetric: 'percentOfLTHR' });
  press(/Edit exact intensity/);
  fireEvent.click(screen.getByRole('tab', { name: 'bpm' }));
  fireEvent.change(screen.getByLabelText('Maximum'), { target: { value: '132' } });
  press('Save');
  expect(target(0)).toEqual({ minValue: 45, maxValue: 80, unit: 'percent' });
});

test('the setup counts once it is confirmed', () => {
  cancelled = 0;
  render(<Form blocks={[]} confirmed={false} />);
  fireEvent.click(screen.getByRole('radio', { name: 'Distance' }));
  press('Cancel');
  expect([cancelled, settings]).toEqual([1, inPower]);
  fireEvent.click(screen.getByRole('radio', { name: 'Percent of threshold speed' }));
  press('Confirm and continue');
  expect(settings).toEqual({ ...inPower, primaryIntensityMetric: 'percentOfThresholdSpeed' });
});

test('the table shows a target in percent and, once pressed, in watts', () => {
  render(<Form inlineEditing={false} />);
  const cell = screen.getByRole('button', { name: /^40–50 % FTP \(100–125 W\)/ });
  const shown = () => cell.textContent?.replace(/[\u2066-\u2069]/g, '');
  expect(shown()).toBe('40–50 % FTP');
  fireEvent.click(cell);
  expect(shown()).toBe('100–125 W');
  expect(document.body.textContent).toContain('14 steps · Training load');
});
