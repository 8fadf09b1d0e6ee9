import {
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import type { StructureBlock } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { type StructureBarOptions, structureBars } from './bars';

interface WorkoutStructureBarProps extends StructureBarOptions {
  structure?: readonly StructureBlock[] | null;
  /** Makes the bars buttons. */
  onStepPress?: (blockIndex: number, stepIndex: number) => void;
  /** The heights are in percent of the window's height. */
  maxHeightPercent?: number;
  barHeightPercent?: number;
  style?: StyleProp<ViewStyle>;
}

/** The lowest bars: of a step with a target, and of one without. */
const LOWEST_PERCENT = 0.35;
const EMPTY_PERCENT = 0.25;

const GAP = 2;
/** All gaps of a long workout take no more than this, so that room is left for its bars. */
const GAPS_TOGETHER = 100;

/** A planned workout at a glance: a bar for each step, as wide as long and as high as hard. */
export function WorkoutStructureBar({
  structure,
  onStepPress,
  maxHeightPercent,
  barHeightPercent = 5,
  style,
  ...options
}: WorkoutStructureBarProps) {
  const onePercent = useWindowDimensions().height / 100;
  if (!structure?.length) return null;
  const limit = maxHeightPercent !== undefined && {
    maxHeight: maxHeightPercent * onePercent,
    overflow: 'hidden' as const,
  };
  const bars = structureBars(structure, options);
  return (
    <View style={[styles.row, { gap: Math.min(GAP, GAPS_TOGETHER / bars.length) }, limit, style]}>
      {bars.map((bar) => {
        const percent =
          bar.height > 0 ? Math.max(LOWEST_PERCENT, bar.height * barHeightPercent) : EMPTY_PERCENT;
        const look = [
          styles.bar,
          { flexGrow: bar.weight, height: percent * onePercent, backgroundColor: bar.color },
        ];
        if (!onStepPress) return <View key={bar.key} style={look} />;
        return (
          <PressTarget
            key={bar.key}
            accessibilityLabel={bar.label}
            // The keyboard has the steps themselves, which stand below.
            tabIndex={-1}
            onPress={() => onStepPress(bar.blockIndex, bar.stepIndex)}
            style={[styles.pressed, look]}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { width: '100%', flexDirection: 'row', alignItems: 'flex-end' },
  // The picture says how wide and how high.
  pressed: { minWidth: 0, minHeight: 0, borderRadius: 0 },
  bar: { flexBasis: 0, flexShrink: 1, borderTopLeftRadius: 5, borderTopRightRadius: 5 },
});
