/*
 * Holds the colors of tabs and pills that can be selected, for dark and light themes. Tabs read a
 * table built once on load, while pills get theirs from a tone as well as the theme. In both, a
 * neutral selection inverts the theme: light on dark, dark on light.
 */
import { brandAction } from '../theme/designTokens';
import { wordTone } from '../theme/wordTone';

const indicator = brandAction.background;

const tabColors = {
  dark: {
    selectedBackground: '#F5F5F5',
    glassSelectedBackground: '#F5F5F5B8',
    glassBackground: '#20202066',
    selectedForeground: '#303030',
    selectedPressed: '#E7E7E7',
    foreground: wordTone({ name: 'dark' }, '#CCCCCC'),
    border: '#FFFFFF33',
    pressed: '#3E3E3E',
    indicator,
  },
  light: {
    selectedBackground: '#303030',
    glassSelectedBackground: '#303030B8',
    glassBackground: '#FFFFFF66',
    selectedForeground: '#FFFFFF',
    selectedPressed: '#202020',
    foreground: '#606060',
    border: '#D2D2D2',
    pressed: '#ECECEC',
    indicator,
  },
};

/**
 * Callers share one object for each theme, so changing it would recolor every other user.
 */
export const selectionTabColors = (dark: boolean) => tabColors[dark ? 'dark' : 'light'];

export type SelectionTone = 'neutral' | 'soft' | 'accent';

const selectedPill = (dark: boolean, tone: SelectionTone): [back: string, front: string] => {
  switch (tone) {
    case 'neutral':
      return dark ? ['#F5F5F5', '#202020'] : ['#303030', '#FFFFFF'];
    case 'soft':
      return dark ? ['#37451B', brandAction.background] : ['#E2EEC8', '#334711'];
    // Accent lands here and looks the same in both themes; a tone added without its own case would
    // too.
    default:
      return [brandAction.background, brandAction.foreground];
  }
};

export function selectionPillColors(dark: boolean, tone: SelectionTone) {
  const [selectedBackground, selectedForeground] = selectedPill(dark, tone);
  return {
    background: dark ? '#101010' : '#EDEDE9',
    foreground: dark ? '#A3A3A3' : '#666666',
    selectedBackground,
    selectedForeground,
  };
}
