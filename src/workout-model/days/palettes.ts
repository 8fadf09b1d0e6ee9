import { graphite } from '#/design/theme/tokens';

/** The palettes of a day's list of workouts: `dk` on dark, `lk` on light. */
export const dk = {
  bg: graphite.canvas,
  surface: graphite.surface,
  surface2: graphite.raised,
  border: graphite.border,
  textPri: graphite.text,
  textSec: graphite.muted,
  textMuted: graphite.subtle,
  overlay: 'rgba(0,0,0,0.45)',
  pink: graphite.accentText,
  blue: '#448AFF',
  teal: '#40C4FF',
} as const;

export const lk = {
  bg: '#F2F4F8',
  surface: '#FFFFFF',
  surface2: '#EAEDF3',
  border: '#D1D8E6',
  textPri: '#1A1D25',
  textSec: '#555E70',
  textMuted: '#A0A8B8',
  overlay: 'rgba(0,0,0,0.15)',
  pink: '#D500F9',
  blue: '#2979FF',
  teal: '#0097A7',
} as const;
