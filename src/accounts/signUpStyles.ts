/*
 * Turns the current theme into a small palette and builds from it the style sheet that the sign-up
 * steps draw with. The hook hands out the styles, the palette and the theme in one object, so a
 * component takes text styles and plain colours, such as an icon's, from the same call. Two
 * helpers stand apart from the sheet: one tells from the window's size whether room is short, the
 * other makes see-through shades of the canvas colour.
 */
import { StyleSheet, useWindowDimensions } from 'react-native';
import { useXeltoStyles } from '#/design/theme/provider';
import { graphite, type XeltoTheme } from '#/design/theme/tokens';
import { withOpacity } from '#/design/theme/withAlpha';

/**
 * Stays the same in light and dark, since no theme value feeds it.
 */
const GREEN = '#39CA8A';

/**
 * The names shift on the way: accent is the theme's accentText, meant for text and icons, while
 * the theme's own accent comes out as accentBorder.
 */
function paletteOf(theme: XeltoTheme) {
  // A theme of any other name takes the light branch.
  const dark = theme.name === 'dark';
  return {
    dark,
    canvas: theme.surface,
    canvasSoft: dark ? graphite.surface : theme.surfaceRaised,
    surface: theme.surfaceRaised,
    line: theme.hairline,
    lineStrong: dark ? graphite.glassBorder : theme.accentBorder,
    text: theme.text,
    textMuted: theme.textMuted,
    textSubtle: theme.textSubtle,
    accent: theme.accentText,
    accentSoft: theme.accentSoft,
    accentBorder: theme.accent,
    onAccent: theme.onAccent,
    green: GREEN,
    error: dark ? '#FF8A65' : theme.errorText,
  };
}

export type SignUpPalette = ReturnType<typeof paletteOf>;

function makeStyles(theme: XeltoTheme) {
  const palette = paletteOf(theme);
  const { text, textMuted, textSubtle, surface, line } = palette;
  // Shared by card and choice. The chosen style sets the same two colours and no border width, so
  // laid over choice it recolours without moving anything.
  const card = { borderWidth: 1, borderColor: line, backgroundColor: surface } as const;
  const styles = StyleSheet.create({
    screen: { backgroundColor: palette.canvas },
    column: { flex: 1, width: '100%', maxWidth: 520, alignSelf: 'center' },
    brand: { justifyContent: 'space-between', paddingHorizontal: 24, minHeight: 52 },
    link: { color: palette.accent, fontFamily: theme.fontBold, fontSize: 14 },
    scroll: { flexGrow: 1, gap: 16, paddingHorizontal: 24, paddingTop: 16, paddingBottom: 24 },
    heading: { gap: 6 },
    title: { color: text, fontFamily: theme.fontBold, fontSize: 22, lineHeight: 34 },
    subtitle: { color: textMuted, fontFamily: theme.fontRegular, fontSize: 14, lineHeight: 24 },
    section: { color: text, fontFamily: theme.fontBold, fontSize: 15, lineHeight: 24 },
    label: { color: text, fontFamily: theme.fontBold, fontSize: 16, lineHeight: 26 },
    help: { color: textMuted, fontFamily: theme.fontRegular, fontSize: 12, lineHeight: 20 },
    quiet: { color: textSubtle, fontFamily: theme.fontRegular, fontSize: 12, lineHeight: 20 },
    card: { ...card, borderRadius: 20, padding: 16, gap: 14 },
    choice: { ...card, alignItems: 'stretch', borderRadius: 20, overflow: 'hidden' },
    chosen: { borderColor: palette.accentBorder, backgroundColor: palette.accentSoft },
    footer: { gap: 4, paddingHorizontal: 24, paddingTop: 12, paddingBottom: 8 },
    fixed: { borderTopWidth: 1, borderColor: line },
    grow: { flex: 1, minWidth: 0 },
    wide: { width: '100%' },
  });
  // Spread first, so a style named palette or theme would be lost here.
  return { ...styles, palette, theme };
}

/** The look that all steps of signing up share. */
export const useSignUpStyles = () => useXeltoStyles(makeStyles);

/** Room is short on a small phone. */
export function useIsCompact(): boolean {
  const { width, height } = useWindowDimensions();
  // Either side is enough: 375 x 812 is compact by its width, 400 x 740 by its height, 400 x 800
  // is not.
  return width <= 380 || height <= 760;
}

/** The canvas colour, so strong. */
export const shade = ({ canvas }: SignUpPalette, ...opacities: number[]): string[] =>
  opacities.map((opacity) => withOpacity(canvas, opacity) ?? canvas);
