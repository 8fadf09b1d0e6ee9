import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Gradient } from '#/platform/Gradient';
import { NEO_LOCS, NEO_PRESSED, NEO_RAISED } from '../theme/shadow';
import type { XeltoTheme } from '../theme/tokens';

/** What lies under a face: Android casts the shadow of painted shapes only. */
export const shadowCaster = (theme: XeltoTheme, colors?: readonly string[]): ViewStyle => ({
  backgroundColor: colors?.at(-1) ?? (theme.name === 'light' ? NEO_RAISED[1] : undefined),
});

interface FaceProps {
  pressed: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

interface FilledFaceProps extends FaceProps {
  colors: readonly string[];
  stops?: readonly number[];
}

/** A gradient that runs the other way while it is pressed. */
export const FilledFace = ({ colors, stops, pressed, style, children }: FilledFaceProps) => (
  <Gradient colors={pressed ? [...colors].reverse() : colors} stops={stops} style={style}>
    {children}
  </Gradient>
);

/** Raised from the page, and sunk into it while pressed. */
export function NeutralFace({
  theme,
  pressed,
  style,
  children,
}: FaceProps & { theme: XeltoTheme }) {
  if (theme.name === 'light') {
    return (
      <Gradient colors={pressed ? NEO_PRESSED : NEO_RAISED} stops={NEO_LOCS} style={style}>
        {children}
      </Gradient>
    );
  }
  const face = {
    backgroundColor: pressed ? theme.accentSoft : theme.control,
    borderWidth: 1,
    borderColor: pressed ? theme.accentBorder : theme.hairline,
  };
  return <View style={[style, face]}>{children}</View>;
}
