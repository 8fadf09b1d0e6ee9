import { NavigationContext } from '@react-navigation/native';
import { render } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { Platform } from 'react-native';
import { expect, test, vi } from 'vitest';
import { ScreenStatusBar } from './ScreenStatusBar';

test('iPhones hide the status bar of the whole app, and show it again when the screen goes', () => {
  vi.spyOn(Platform, 'OS', 'get').mockReturnValue('ios');
  const app = {
    look: {},
    getParent: () => undefined,
    setOptions: (look: object) => (app.look = look),
  };
  const screen = { getParent: () => ({ getParent: () => app }) };
  const value = screen as unknown as ComponentProps<typeof NavigationContext>['value'];
  const { unmount } = render(
    <NavigationContext value={value}>
      <ScreenStatusBar hidden />
    </NavigationContext>,
  );
  expect(app.look).toEqual({ statusBarHidden: true });
  unmount();
  expect(app.look).toEqual({ statusBarHidden: false });
});
