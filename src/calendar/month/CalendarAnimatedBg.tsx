import { StyleSheet, View } from 'react-native';
import { Defs, RadialGradient, Rect, Stop, Svg } from 'react-native-svg';
import { useDrawingId } from '#/design/kit/drawing';
import { useXeltoTheme } from '#/design/theme/provider';

const glows = {
  dark: { color: '#B6FF2E', opacities: [0.09, 0.025, 0] },
  light: { color: '#81B85C', opacities: [0.14, 0.04, 0] },
};

/** A faint light from above, behind the calendar. */
export function CalendarAnimatedBg() {
  const id = useDrawingId();
  const { color, opacities } = glows[useXeltoTheme().name];
  return (
    <View aria-hidden style={styles.band}>
      <Svg width="100%" height="100%" viewBox="0 0 400 320" preserveAspectRatio="none">
        <Defs>
          <RadialGradient
            id={id}
            gradientUnits="userSpaceOnUse"
            cx={290}
            cy={0}
            r={300}
            rx={320}
            ry={300}
          >
            {opacities.map((opacity, at) => (
              <Stop key={opacity} offset={at / 2} stopColor={color} stopOpacity={opacity} />
            ))}
          </RadialGradient>
        </Defs>
        <Rect width={400} height={320} fill={`url(#${id})`} />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  band: { position: 'absolute', top: 0, left: 0, right: 0, height: 320, pointerEvents: 'none' },
});
