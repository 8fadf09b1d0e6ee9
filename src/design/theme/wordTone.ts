import { useMemo } from 'react';
import { clamp } from '#/platform/clamp';
import { useXeltoTheme } from './provider';
import { type XeltoTheme, xeltoThemes } from './tokens';

type Rgb = [red: number, green: number, blue: number];

const HEX = /^#[\da-f]{6}$/i;

const channels = (colour: string): Rgb =>
  [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16) / 255) as Rgb;

const hexOf = (parts: readonly number[]): string => {
  const [red = 0, green = 0, blue = 0] = parts.map((part) => Math.round(part * 255));
  return `#${(0x1000000 + red * 0x10000 + green * 0x100 + blue).toString(16).slice(1)}`.toUpperCase();
};

const brightness = (colour: string): number => {
  const [red, green, blue] = channels(colour).map((part) =>
    part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4,
  ) as Rgb;
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
};

/** From 1 for the same brightness to 21 for black on white. */
export function contrast(one: string, other: string): number {
  const [dark = 0, bright = 0] = [brightness(one), brightness(other)].sort((a, b) => a - b);
  return (bright + 0.05) / (dark + 0.05);
}

/** The colour at another lightness, its hue and saturation as they were. */
function withLightness(colour: string, lightness: number): string {
  const parts = channels(colour);
  const [low, high] = [Math.min(...parts), Math.max(...parts)];
  const own = (low + high) / 2;
  const room = Math.min(own, 1 - own);
  const scale = room > 0 ? Math.min(lightness, 1 - lightness) / room : 0;
  return hexOf(parts.map((part) => lightness + (part - own) * scale));
}

/** What small words need, and what icons and other marks get along with. */
const WORDS = 4.5;
const MARKS = 3;

/** What words may stand on: wells, or the crystals of the dark theme. Tints lie on cards. */
const grounds = {
  light: {
    plain: xeltoThemes.light.surfaceSunken,
    tinted: xeltoThemes.light.surface,
    deep: '#DDDDDD',
  },
  dark: { plain: '#585A5C', tinted: '#585A5C', deep: '#585A5C' },
};

interface Place {
  /** The share that the colour itself has in its ground. */
  tint?: number;
  /** In a well of a card that is coloured itself. */
  deep?: boolean;
  /** For icons and the like. */
  mark?: boolean;
}

const known = new Map<string, string>();

/** The nearest tone of a colour in which words can be read: its hue stays, its lightness changes. */
export function wordTone(
  { name }: Pick<XeltoTheme, 'name'>,
  colour: string,
  { tint = 0, deep = false, mark = false }: Place = {},
): string {
  if (!HEX.test(colour)) return colour;
  const key = [name, colour, tint, deep, mark].join();
  const below = grounds[name][deep ? 'deep' : tint ? 'tinted' : 'plain'];
  const tone =
    known.get(key) ?? nearestTone(colour, blend(colour, below, tint), mark ? MARKS : WORDS);
  known.set(key, tone);
  return tone;
}

function blend(colour: string, ground: string, share: number): string {
  const below = channels(ground);
  return hexOf(channels(colour).map((part, at) => part * share + (below[at] ?? 0) * (1 - share)));
}

function nearestTone(colour: string, ground: string, needed: number): string {
  const parts = channels(colour);
  const step = contrast(ground, '#FFFFFF') > contrast(ground, '#000000') ? 0.01 : -0.01;
  let lightness = (Math.min(...parts) + Math.max(...parts)) / 2;
  let tone = colour;
  while (contrast(tone, ground) < needed && lightness > 0 && lightness < 1) {
    lightness += step;
    tone = withLightness(colour, clamp(lightness, 0, 1));
  }
  return tone;
}

/** Writes in the colours of marks, lines and surfaces. */
export function useWordTone(): (colour: string, place?: Place) => string {
  const theme = useXeltoTheme();
  return useMemo(() => (colour, place) => wordTone(theme, colour, place), [theme]);
}
