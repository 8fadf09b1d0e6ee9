/*
 * Checks how glass and matte surfaces behave together: how many live blurs a nesting costs, that a
 * theme change keeps the content mounted, and which corners and borders win. A marker element
 * replaces each blur, so counting markers counts blurs.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { XeltoThemeProvider } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { DSGlassRoot, DSGlassSurface, DSGlassToneProvider, surfaceRadii } from './DSGlassSurface';
import { DSMatteSurface } from './DSMatteSurface';

vi.mock('#/platform/Blur', () => ({ Blur: () => <i data-testid="blur" /> }));

/**
 * Counts in the whole document, so a second call within one test would include the blurs of the
 * first.
 */
function blurs(theme: ThemeName, children: React.ReactNode): number {
  render(<XeltoThemeProvider theme={theme}>{children}</XeltoThemeProvider>);
  return screen.queryAllByTestId('blur').length;
}

const nested = (inner: React.ReactNode) => <DSGlassSurface>{inner}</DSGlassSurface>;

// The last number is the total for the tree. Glass inside blurred glass adds none unless it is
// independent or under a new DSGlassRoot; a light card has no blur of its own, so dark glass
// inside it still gets one. Over light frost the sheet adds none: the one blur is the outer
// surface's.
test.each<[string, ThemeName, React.ReactNode, blurred: number]>([
  ['glass in glass', 'dark', nested(<DSGlassSurface />), 1],
  ['independent glass in glass', 'dark', nested(<DSGlassSurface independent />), 2],
  ['a modal opened from glass', 'dark', nested(<DSGlassRoot>{nested(null)}</DSGlassRoot>), 2],
  ['an inset surface', 'dark', <DSGlassSurface key="1" inset />, 0],
  ['a light card', 'light', <DSGlassSurface key="1" />, 0],
  ['dark glass in a light card', 'light', nested(<DSGlassSurface theme="dark" />), 1],
  [
    'light frost',
    'light',
    <DSGlassToneProvider key="1" tone="frost" lightFrost>
      <DSGlassSurface />
    </DSGlassToneProvider>,
    1,
  ],
  [
    'a sheet over light frost',
    'light',
    <DSGlassToneProvider key="1" tone="frost" lightFrost>
      {nested(<DSGlassRoot>{nested(null)}</DSGlassRoot>)}
    </DSGlassToneProvider>,
    1,
  ],
  ['a matte surface', 'light', <DSMatteSurface key="1" />, 1],
  ['an embedded matte surface', 'dark', <DSMatteSurface key="1" embedded />, 0],
])('%s', (_name, theme, children, blurred) => {
  expect(blurs(theme, children)).toBe(blurred);
});

test('what is typed on a card stays there when the theme changes', () => {
  const page = (theme: ThemeName) => (
    <XeltoThemeProvider theme={theme}>{nested(<input aria-label="Goal" />)}</XeltoThemeProvider>
  );
  const { rerender } = render(page('light'));
  const goal = screen.getByLabelText('Goal');
  rerender(page('dark'));
  // It must be the same element: a remounted field would have lost what was typed.
  expect(screen.getByLabelText('Goal')).toBe(goal);
});

test('rounds the corners that the caller names, or all of them', () => {
  expect(surfaceRadii({})).toEqual({ borderRadius: 20 });
  // One named corner turns the default of 20 into 0 for the others.
  expect(surfaceRadii({ borderTopLeftRadius: 24 })).toEqual({
    borderRadius: 0,
    borderTopLeftRadius: 24,
  });
});

test('a frosted surface keeps the border of its material', () => {
  const style = { borderColor: 'red' };
  render(
    <XeltoThemeProvider theme="dark">
      <DSMatteSurface testID="frosted" material="frosted" style={style} />
      <DSMatteSurface testID="matte" style={style} />
    </XeltoThemeProvider>,
  );
  const border = (name: string) => getComputedStyle(screen.getByTestId(name)).borderTopColor;
  // Computed colours come back as numbers, so red is looked for as 255, 0, 0.
  expect(border('matte')).toContain('255, 0, 0');
  expect(border('frosted')).not.toContain('255, 0, 0');
});
