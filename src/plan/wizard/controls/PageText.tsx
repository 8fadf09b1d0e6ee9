/*
 * Gives text on the plan's pages its font, size and colour: the other two components here pass
 * through `PageText`, which turns its props and the page theme into a style for `DataText`.
 */
import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { usePageTheme } from './pageTheme';

interface PageTextProps extends ComponentProps<typeof DataText> {
  size?: number;
  bold?: boolean;
  color?: string;
}

export function PageText({ size = 12, bold = false, color, style, ...text }: PageTextProps) {
  const page = usePageTheme();
  // Line height follows size: 12 gives 20 and 13 gives 22. The caller's style comes last, so it
  // wins over these values.
  const own = {
    fontFamily: bold ? xeltoFonts.bold : xeltoFonts.regular,
    fontSize: size,
    lineHeight: Math.round(size * 1.7),
    color: color ?? (bold ? page.t1 : page.t2),
  };
  return <DataText {...text} style={[own, style]} />;
}

/** Heads a card or a field. */
export function Label({ style, ...text }: ComponentProps<typeof DataText>) {
  const page = usePageTheme();
  return <PageText bold size={11} color={page.t3} {...text} style={[styles.label, style]} />;
}

/** What a step is about. */
export const Subtitle = (text: ComponentProps<typeof DataText>) => <PageText size={13} {...text} />;

const styles = StyleSheet.create({ label: { textTransform: 'uppercase', letterSpacing: 1 } });
