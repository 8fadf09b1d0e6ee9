import { selectionTabColors } from '#/design/controls/selectionColors';
import { brandAction } from '#/design/theme/designTokens';

const surfaces = {
  light: { surface: '#FFFFFF', border: '#D8DDD3', foreground: '#626B5C' },
  dark: { surface: '#3E3E3E', border: '#666666', foreground: '#C5CCC0' },
};

export function bottomNavigationColors(dark: boolean) {
  const { selectedBackground, selectedForeground } = selectionTabColors(dark);
  return {
    ...surfaces[dark ? 'dark' : 'light'],
    selectedBackground,
    selectedForeground,
    marker: brandAction.background,
    addBackground: brandAction.background,
    addForeground: brandAction.foreground,
    menuForeground: '#F6F8F4',
    menuScrim: '#101622',
  };
}

export type BottomNavigationColors = ReturnType<typeof bottomNavigationColors>;
