import { StyleSheet, type TextStyle } from 'react-native';
import { type XeltoTheme, xeltoFonts } from '../theme/tokens';

/** The usual sizes of text, each with the height of its lines. */
export const textKinds = {
  smallTight: { fontSize: 12, lineHeight: 18 },
  small: { fontSize: 12, lineHeight: 19 },
  smallLoose: { fontSize: 12, lineHeight: 20 },
  mediumTight: { fontSize: 13, lineHeight: 20 },
  medium: { fontSize: 13, lineHeight: 21 },
  mediumLoose: { fontSize: 13, lineHeight: 22 },
  large: { fontSize: 14, lineHeight: 22 },
  title: { fontSize: 15, lineHeight: 24 },
};

export const textTones = {
  text: 'text',
  muted: 'textMuted',
  subtle: 'textSubtle',
  accent: 'accentText',
  error: 'errorText',
} as const;

export type TextKind = keyof typeof textKinds;
export type TextTone = keyof typeof textTones;

/** What a text's own `style` says counts for more. */
export interface TextLook {
  kind?: TextKind;
  /** The colour, which is `text` where only the others are given. */
  tone?: TextTone;
  bold?: boolean;
}

const known = new Map<string, TextStyle>();

/** Hundreds of texts share a few styles, which are made once. */
export function lookStyle(theme: XeltoTheme, { kind, tone = 'text', bold }: TextLook): TextStyle {
  const name = `${theme.name} ${kind} ${tone} ${bold}`;
  const made = known.get(name);
  if (made) return made;
  const { style } = StyleSheet.create({
    style: {
      ...(kind && textKinds[kind]),
      color: theme[textTones[tone]],
      ...(bold && { fontFamily: xeltoFonts.bold }),
    },
  });
  known.set(name, style);
  return style;
}
