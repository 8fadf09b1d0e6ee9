import { type ComponentProps, useContext } from 'react';
import { useXeltoTheme } from '../theme/provider';
import { ledTo, ScreenHeading } from './arrival';
import { DataText } from './DataText';

interface HeadingProps extends ComponentProps<typeof DataText> {
  /** The one that its screen begins with: who can't see the screen come up goes on there. */
  ofScreen?: boolean;
}

/** A bold title, which screen readers find as a heading. */
export function Heading({ ofScreen = false, style, ...text }: HeadingProps) {
  const theme = useXeltoTheme();
  const screen = useContext(ScreenHeading);
  return (
    <DataText
      accessibilityRole="header"
      {...(ofScreen && ledTo(screen))}
      {...text}
      style={[style, { color: theme.text, fontFamily: theme.fontBold }]}
    />
  );
}
