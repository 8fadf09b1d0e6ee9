import { brandAction } from '#/design/theme/designTokens';

const brand = { accent: brandAction.background, accentInk: brandAction.foreground };

const light = {
  canvas: '#F6F4EF',
  card: '#FFFFFF',
  control: '#ECEBE6',
  controlInk: '#202020',
  /** Of steps that aren't work. */
  mutedBar: '#C9C8C1',
  ...brand,
  ink: '#202020',
  muted: '#666666',
};

const dark: typeof light = {
  canvas: '#0C0C0C',
  card: '#1A1A1A',
  control: '#2B2B2B',
  controlInk: brandAction.background,
  mutedBar: '#55554F',
  ...brand,
  ink: '#F5F5F5',
  muted: '#A8A8A8',
};

/** The quiet colours around the steps of the builder. */
export const workoutStudioColors = (isDark: boolean) => (isDark ? dark : light);
