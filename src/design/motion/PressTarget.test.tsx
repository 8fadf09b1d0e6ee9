import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Platform } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { PressTarget, type PressTargetProps } from './PressTarget';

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

test('what is shown below a label is said after it', async () => {
  const { target } = await show({ value: ['Poor', false, undefined, 0] });
  const description = document.getElementById(target.getAttribute('aria-describedby') ?? '');
  expect(description?.getAttribute('aria-label')).toBe('Poor, 0');
  cleanup();
  expect((await show({ value: [false] })).target.hasAttribute('aria-describedby')).toBe(false);
});

const pressable = vi.hoisted(() => vi.fn());
vi.mock('react-native', async (original) => {
  const native = await original<typeof import('react-native')>();
  const Pressable = (props: object) => {
    pressable(props);
    return <native.Pressable {...props} />;
  };
  return { ...native, Pressable };
});

test('phones are told the value, and pass over what is hidden', async () => {
  const system = Platform.OS;
  Platform.OS = 'ios' as typeof system;
  onTestFinished(() => {
    Platform.OS = system;
  });
  await show({ value: '94%' });
  expect(pressable.mock.lastCall?.[0]).toMatchObject({ accessibilityValue: { text: '94%' } });
  render(<PressTarget aria-hidden />);
  expect(pressable.mock.lastCall?.[0]).toMatchObject({ accessible: false });
});
