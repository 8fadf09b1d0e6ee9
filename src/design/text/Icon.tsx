import { Text, type TextProps } from 'react-native';
import glyphs from '#/assets/icons.json';
import { ICON_FONT } from '#/platform/fonts';

/** A set and a glyph, as in "ion/close". After naming a new one, run scripts/buildFonts.ts. */
export type IconName = keyof typeof glyphs;

interface IconProps extends Omit<TextProps, 'children'> {
  name: IconName;
  size?: number;
  color: string;
}

/** Says nothing to screen readers: the control around it has the label. */
export function Icon({ name, size = 20, color, style, ...text }: IconProps) {
  const glyph = {
    width: size,
    color,
    fontFamily: ICON_FONT,
    fontSize: size,
    lineHeight: size,
    textAlign: 'center',
  } as const;
  return (
    <Text aria-hidden allowFontScaling={false} selectable={false} {...text} style={[glyph, style]}>
      {String.fromCodePoint(glyphs[name])}
    </Text>
  );
}
