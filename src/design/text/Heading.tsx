import type { ComponentProps } from 'react';
import { useXeltoTheme } from '../theme/provider';
import { DataText } from './DataText';

/** A bold title, which screen readers find as a heading. */
export function Heading({ style, ...text }: ComponentProps<typeof DataText>) {
  const theme = useXeltoTheme();
  return (
    <DataText
      accessibilityRole="header"
      {...text}
      style={[style, { color: theme.text, fontFamily: theme.fontBold }]}
    />
  );
}
