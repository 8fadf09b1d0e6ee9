/*
 * Tests the providers, accents and shadows together with the real theme tables. Small components
 * report the theme and language they were drawn with, either as text or through an effect. The
 * preference and the locale live in modules, so a change made by one test is still there for those
 * after it.
 */
import { act, render, screen } from '@testing-library/react';
import { useEffect } from 'react';
import { Platform, Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { accentColor, accentGradient, zoneGradient } from './accents';
import { applyThemePreference } from './preference';
import { SeenFirst, useXeltoTheme, XeltoThemeProvider } from './provider';
import { neuColoredShadow, neuInsetShadow, neumorphicShadow } from './shadow';
import { type ThemeName, xeltoThemes } from './tokens';

/**
 * The first name is what the component inherits, the second what it gets when it asks for a theme
 * itself.
 */
const ThemeNames = ({ asked }: { asked?: ThemeName }) => (
  <Text testID="names">{[useXeltoTheme().name, useXeltoTheme(asked).name].join(' ')}</Text>
);

function Looks({ name, onDrawn }: { name: string; onDrawn: (look: string) => void }) {
  const look = `${name} ${useXeltoTheme().name} ${useLocale().locale}`;
  // With no dependency list the effect runs after every commit of this component, so a render that
  // React abandons is not recorded.
  useEffect(() => onDrawn(look));
  return null;
}

test('the nearest provider decides, unless a component asks for a theme by name', () => {
  render(
    <XeltoThemeProvider theme="light">
      <XeltoThemeProvider theme="dark">
        <ThemeNames asked="light" />
      </XeltoThemeProvider>
    </XeltoThemeProvider>,
  );
  expect(screen.getByTestId('names').textContent).toBe('dark light');
});

test('what is out of sight takes another theme or language after what is seen, and is drawn only then', () => {
  const drawn: string[] = [];
  // The void drops the length that push returns: Looks passes this result on to useEffect, which
  // accepts only a cleanup function or undefined.
  const onDrawn = (look: string) => void drawn.push(look);
  // The elements are created once and passed through unchanged, so a Looks is drawn again only
  // when a context value it reads has changed. In the urgent pass the hidden one still gets the
  // old deferred value and is skipped.
  const [hidden, seen] = ['hidden', 'seen'].map((name) => (
    <Looks key={name} name={name} onDrawn={onDrawn} />
  ));
  render(
    <>
      <SeenFirst seen={false}>{hidden}</SeenFirst>
      <SeenFirst seen>{seen}</SeenFirst>
    </>,
  );
  // Forgets the first drawing, so that only the two changes are compared.
  drawn.length = 0;
  // The theme is set before the first await, so a synchronous act is enough; it also flushes the
  // deferred pass that follows.
  act(() => void applyThemePreference('light'));
  act(() => setRuntimeLocale('en'));
  // Four entries prove the order and also that nothing is drawn twice for one change.
  expect(drawn).toEqual(['seen light fa', 'hidden light fa', 'seen light en', 'hidden light en']);
});

test('pink turns to lime only where the dark theme is named', () => {
  expect(accentColor()).toBe('#DF2063');
  // Pink takes graphite.accent here, and the gradient below begins with its accentHover, while
  // green stays within its own shades.
  expect(accentColor('pink', 'main', 'dark')).toBe('#98D93F');
  expect(accentColor('green', 'soft', 'dark')).toBe('#3CC67D');
  expect(accentGradient('pink', 'dark')).toEqual(['#A6E053', '#98D93F', '#86C733']);
  expect(accentGradient('cyan')).toEqual(['#58E0D4', '#29D4C6']);
  expect(zoneGradient(7)).toEqual(zoneGradient(2));
});

test('raised elements of the dark theme are outlined and hardly cast a shadow', () => {
  const { dark } = xeltoThemes;
  expect(neumorphicShadow(dark)).toMatchObject({
    shadowOffset: { width: 6, height: 6 },
    shadowOpacity: 0.15,
    elevation: 0,
    borderWidth: 1,
    borderColor: dark.glassBorder,
  });
  expect(neumorphicShadow(dark, 'insetSm')).toMatchObject({ backgroundColor: '#232323' });
});

test('Android casts its own shadows, none for a control that is pressed', () => {
  // Works after the import because the shadow helpers read Platform.OS at each call.
  vi.spyOn(Platform, 'OS', 'get').mockReturnValue('android');
  expect([neuColoredShadow('#B6FF2E'), neuColoredShadow('#B6FF2E', true)]).toEqual([
    { elevation: 8 },
    { elevation: 0 },
  ]);
  // Its record has no elevation, so nothing is left on Android.
  expect(neuInsetShadow()).toEqual({});
});
