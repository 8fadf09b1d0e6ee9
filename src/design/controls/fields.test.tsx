/*
 * Checks the text fields as a user meets them: the password and chip buttons, announced errors,
 * the line kept for help, writing direction, and the marking and cleaning of typed numbers. The
 * fields under test are mostly labelled "Secret", so `field` finds the input whichever component
 * drew it. Texts are compared through `t`, which is why all of them are loaded before the first
 * test.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { beforeAll, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { DSInput } from './DSInput';
import { MobileField } from './MobileField';
import { NumberField } from './NumberField';
import { XeltoField } from './XeltoField';

beforeAll(loadAllTexts);

/**
 * The async `act` also waits for updates that a field makes in a promise just after it is drawn.
 */
const show = (element: ReactNode) => act(async () => void render(element));
const field = () => screen.getByLabelText<HTMLInputElement>('Secret');

test('a password can be shown and hidden again', async () => {
  await show(<DSInput label="Secret" password />);
  const types = [field().type];
  for (const name of ['dsControls.showPassword', 'dsControls.hidePassword'] as const) {
    fireEvent.click(screen.getByRole('button', { name: t(name) }));
    types.push(field().type);
  }
  expect(types).toEqual(['password', 'text', 'password']);
});

test('a chip takes the place of the password button, and the text stays hidden', async () => {
  const onChipPress = vi.fn();
  await show(<DSInput label="Secret" password chip="PIN" onChipPress={onChipPress} />);
  expect(screen.getAllByRole('button')).toHaveLength(1);
  fireEvent.click(screen.getByRole('button', { name: 'PIN' }));
  // `[[]]` stands for one call without arguments: the press event isn't passed on.
  expect([field().type, onChipPress.mock.calls]).toEqual(['password', [[]]]);
});

test('a disabled field takes neither text nor presses', async () => {
  const onChipPress = vi.fn();
  await show(<DSInput label="Secret" state="disabled" chip="KG" onChipPress={onChipPress} />);
  fireEvent.click(screen.getByRole('button', { name: 'KG' }));
  expect([field().readOnly, onChipPress.mock.calls.length]).toEqual([true, 0]);
});

test('only an error that says something is announced', () => {
  // The state alone must not announce anything; an alert takes both the error state and a text
  // that isn't empty.
  const { rerender } = render(<DSInput state="error" help="" />);
  expect(screen.queryByRole('alert')).toBeNull();
  rerender(<DSInput state="default" help="At least 8 letters" />);
  expect(screen.queryByRole('alert')).toBeNull();
  rerender(<DSInput state="error" help="At least 8 letters" />);
  expect(screen.getByRole('alert').textContent).toBe('At least 8 letters');
});

test('an empty help text keeps its line, but not in the older field', () => {
  const lines = [<DSInput key="a" help="" />, <DSInput key="b" />, <XeltoField key="c" help="" />];
  const texts = lines.map((line) => {
    const { container, unmount } = render(line);
    const { textContent } = container;
    // Taken away before the next one is drawn, so each text comes from a single field.
    unmount();
    return textContent;
  });
  // The no-break space is what holds the line open. `XeltoField` turns an empty help text into
  // `undefined`, so it ends up like the field without one.
  expect(texts).toEqual(['\u00A0', '', '']);
});

test('numbers are written left to right in a Persian field', async () => {
  await show(<DSInput label="Secret" keyboardType="numeric" placeholder="وزن" />);
  const { direction, textAlign } = getComputedStyle(field());
  // Only the direction of the digits changes; they still stand at the right, where Persian text
  // begins.
  expect([direction, textAlign]).toEqual(['ltr', 'right']);
});

test('what is no number is marked, but not while it may become one', async () => {
  // Returns the error shown before the field has the focus and the one shown with it, `undefined`
  // where there is none.
  const typed = async (value: string, signed = false) => {
    const number = { label: 'Secret', onChangeText: () => undefined, signed };
    const { unmount } = render(<NumberField {...number} value={value} />);
    const marks = [screen.queryByRole('alert')?.textContent];
    await act(async () => field().focus());
    marks.push(screen.queryByRole('alert')?.textContent);
    // Without this, the next call would find two fields labelled "Secret" and `field` would throw.
    unmount();
    return marks;
  };
  const marked = t('workoutBuilder.intensityInputs.numberRequired');
  expect(await typed('1,200')).toEqual([marked, marked]);
  // "12." may still become 12.5, so its mark goes while the field has the focus; "1,200" above
  // stays marked in both cases.
  expect(await typed('12.')).toEqual([marked, undefined]);
  // A signed field words its error differently, hence the other text key.
  expect(await typed('-', true)).toEqual([t('dsControls.numberRequired'), undefined]);
  // An empty field counts as no mistake, and neither do Persian digits with the Persian decimal
  // sign, here 12.5.
  for (const right of ['', '۱۲٫۵']) expect(await typed(right)).toEqual([undefined, undefined]);
});

test('a number that the phone fills in with its country arrives without it', async () => {
  const onChangeText = vi.fn();
  await show(<MobileField label="Secret" value="" onChangeText={onChangeText} />);
  fireEvent.change(field(), { target: { value: '+98 912 345 6789' } });
  // The spaces go and a leading 0 replaces +98, which leaves the eleven digits of the national
  // form.
  expect(onChangeText).toHaveBeenCalledWith('09123456789');
});
