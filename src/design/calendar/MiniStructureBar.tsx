import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import {
  BAR_HEIGHT,
  lightCounterpart,
  type StructureBarSegment,
  structurePaths,
} from './structure';

interface MiniStructureBarProps {
  segments: readonly StructureBarSegment[];
  isOnDark?: boolean;
}

/** About the width of a day: the drawing is stretched to the real one. */
const WIDTH = 40;

/** A planned workout as a row of small bars, as wide as its steps are long. */
export function MiniStructureBar({ segments, isOnDark = false }: MiniStructureBarProps) {
  const paths = structurePaths(segments, WIDTH, isOnDark ? 1 : 0);
  return (
    <View aria-hidden style={[styles.track, !isOnDark && styles.soft]}>
      <Svg
        width="100%"
        height={BAR_HEIGHT}
        viewBox={`0 0 ${WIDTH} ${BAR_HEIGHT}`}
        preserveAspectRatio="none"
      >
        {[...paths].map(([color, path]) => (
          <Path key={color} d={path} fill={isOnDark ? lightCounterpart(color) : color} />
        ))}
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  track: { alignSelf: 'stretch', height: BAR_HEIGHT, marginHorizontal: 3 },
  soft: { opacity: 0.9 },
});
