import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { PressTarget, type PressTargetProps } from './PressTarget';

afterEach(cleanup);

async function show(props: PressTargetProps) {
  const onPress = vi.fn();
  const role = (props.accessibilityRole ?? 'button') as 'button';
  await act(async () => {
    render(<PressTarget {...props} accessibilityLabel="Save" onPress={onPress} />);
  });
  return { target: screen.getByRole(role, { name: 'Save' }), onPress };
}

test.each([{ disabled: true }, { busy: true }])('takes no presses while %j', async (state) => {
  const { target, onPress } = await show(state);
  fireEvent.click(target);
  expect(onPress).not.toHaveBeenCalled();
  expect(target.getAttribute('aria-disabled')).toBe('true');
});

test('the space bar presses what is no button, too', async () => {
  const { target, onPress } = await show({ accessibilityRole: 'tab', selected: true });
  expect(fireEvent.keyDown(target, { key: ' ' })).toBe(false);
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(target.getAttribute('aria-selected')).toBe('true');
});
