import { LinearGradient } from 'expo-linear-gradient';
import type { ViewProps } from 'react-native';

export type GradientDirection = 'diagonal' | 'down' | 'right';

export interface GradientProps extends ViewProps {
  /** Two colours or more; without `stops` they are spread evenly. */
  colors: readonly string[];
  stops?: readonly number[];
  /** "diagonal" runs from the top left corner to the bottom right one. */
  direction?: GradientDirection;
}

const ends = {
  diagonal: { x: 1, y: 1 },
  down: { x: 0, y: 1 },
  right: { x: 1, y: 0 },
};

type Colors = readonly [string, string, ...string[]];
type Stops = readonly [number, number, ...number[]];

export function Gradient({ colors, stops, direction = 'diagonal', ...view }: GradientProps) {
  return (
    <LinearGradient
      {...view}
      colors={colors as Colors}
      locations={stops as Stops | undefined}
      start={{ x: 0, y: 0 }}
      end={ends[direction]}
    />
  );
}
