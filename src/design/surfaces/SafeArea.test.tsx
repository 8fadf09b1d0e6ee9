/*
 * Renders SafeArea in three combinations of theme and `plain`, and checks its background and
 * whether the artwork is there. Only dark without `plain` replaces the caller's colour and shows
 * the artwork.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { XeltoThemeProvider } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { SafeArea } from './SafeArea';

/**
 * Has to match the test id that GraphiteBackground sets.
 */
const ARTWORK = 'graphite-background';

test.each<[ThemeName, plain: boolean, background: string, artwork: boolean]>([
  ['light', false, '1, 2, 3', false],
  ['dark', false, '43, 43, 43', true],
  ['dark', true, '1, 2, 3', false],
])('the background in the %s theme, plain: %s', (theme, plain, background, artwork) => {
  const { container } = render(
    <XeltoThemeProvider theme={theme}>
      <SafeArea recordable plain={plain} style={{ backgroundColor: 'rgb(1, 2, 3)' }} />
    </XeltoThemeProvider>,
  );
  const style = getComputedStyle(container.firstElementChild as Element);
  expect(style.backgroundColor).toContain(background);
  expect(screen.queryByTestId(ARTWORK) !== null).toBe(artwork);
});
