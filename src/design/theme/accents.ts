import { graphite, type ThemeName, xeltoColors } from './tokens';

export type AccentTone = keyof typeof xeltoColors | 'neutral';
type AccentShade = 'main' | 'soft';

/** Pink is the app's own accent: where a caller names the dark theme, it turns to lime. */
export function accentColor(
  tone: AccentTone = 'pink',
  shade: AccentShade = 'main',
  theme?: ThemeName,
): string {
  const main = shade === 'main';
  if (theme === 'dark' && tone === 'pink') return main ? graphite.accent : graphite.accentText;
  if (tone === 'neutral') return main ? '#6B7282' : '#9AA1B1';
  return xeltoColors[tone][main ? 500 : 400];
}

export function accentGradient(tone: AccentTone = 'pink', theme?: ThemeName): string[] {
  if (theme === 'dark' && tone === 'pink') {
    return [graphite.accentHover, graphite.accent, '#86C733'];
  }
  if (tone === 'neutral') return ['#6B7282', '#4A5060'];
  const family = xeltoColors[tone];
  const ends = [family[400], family[500]];
  return tone === 'pink' || tone === 'green' ? [...ends, xeltoColors[tone][600]] : ends;
}

const zoneCycle = ['cyan', 'green', 'gold', 'ember', 'pink'] as const;

export function zoneGradient(index: number): { color: string; color2: string } {
  const tone = zoneCycle[index % zoneCycle.length] ?? 'cyan';
  return { color: accentColor(tone), color2: accentColor(tone, 'soft') };
}
