import { StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';
import glyphs from '#/assets/icons.json';
import { ICON_FONT } from '#/platform/fonts';

/** A set and a glyph, as in "ion/close". After naming a new one, run scripts/buildFonts.ts. */
export type IconName = keyof typeof glyphs;

interface IconProps extends Omit<TextProps, 'children'> {
  name: IconName;
  size?: number;
  color: string;
}

const squares = new Map<number, TextStyle>();

/** Made up once for each size: there are icons everywhere. */
function squareOf(size: number): TextStyle {
  const known = squares.get(size);
  if (known) return known;
  const { square } = StyleSheet.create({
    square: {
      width: size,
      fontFamily: ICON_FONT,
      fontSize: size,
      lineHeight: size,
      textAlign: 'center',
    },
  });
  squares.set(size, square);
  return square;
}

/** Says nothing to screen readers: the control around it has the label. */
export function Icon({ name, size = 20, color, style, ...text }: IconProps) {
  return (
    <Text
      aria-hidden
      allowFontScaling={false}
      selectable={false}
      {...text}
      style={[squareOf(size), { color }, style]}
    >
      {String.fromCodePoint(glyphs[name])}
    </Text>
  );
}
