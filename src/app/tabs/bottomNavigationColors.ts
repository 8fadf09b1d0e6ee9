import { brandAction } from '#/design/theme/designTokens';

const shared = {
  menuForeground: '#F6F8F4',
  menuScrim: '#101622',
  marker: brandAction.background,
  addBackground: brandAction.background,
  addForeground: brandAction.foreground,
};

const light = {
  ...shared,
  surface: '#FFFFFF',
  border: '#D8DDD3',
  foreground: '#626B5C',
  selectedBackground: '#303030',
  selectedForeground: '#FFFFFF',
};

const dark = {
  ...shared,
  surface: '#3E3E3E',
  border: '#666666',
  foreground: '#C5CCC0',
  selectedBackground: '#F5F5F5',
  selectedForeground: '#303030',
};

export type BottomNavigationColors = typeof light;

export const bottomNavigationColors = (isDark: boolean): BottomNavigationColors =>
  isDark ? dark : light;
