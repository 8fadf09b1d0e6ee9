/*
 * Draws a square icon button that takes its colours from the feature and dims while it is pressed.
 * The press goes straight to the caller, or through the full-screen hook first when the action
 * belongs to the page.
 */
import { StyleSheet, View } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { Icon, type IconName } from '#/design/text/Icon';
import { useOutsideChart } from '../panel/fullScreen';

interface ChartIconButtonProps extends Pick<PressTargetProps, 'ref'> {
  name: IconName;
  label: string;
  onPress: () => void;
  /** For a button that opens and closes something. */
  expanded?: boolean;
  /** What it opens belongs to the page: a chart in full screen leaves that first. */
  outside?: boolean;
}

export function ChartIconButton({
  ref,
  name,
  label,
  onPress,
  expanded,
  outside = false,
}: ChartIconButtonProps) {
  // Called on each render, whatever `outside` says, because hooks can't be conditional; only the
  // use of its result depends on the prop.
  const fromPage = useOutsideChart();
  // The border appends two hex digits of opacity to `muted`, which therefore has to be a six-digit
  // hex colour.
  const { bg, muted } = useFeatureColors();
  return (
    <PressTarget
      ref={ref}
      accessibilityLabel={label}
      expanded={expanded}
      onPress={outside ? fromPage(onPress) : onPress}
    >
      {({ pressed }) => (
        <View
          style={[
            styles.button,
            { backgroundColor: bg, borderColor: `${muted}30`, opacity: pressed ? 0.65 : 1 },
          ]}
        >
          <Icon name={name} size={20} color={muted} />
        </View>
      )}
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 40,
    height: 40,
    borderRadius: 12,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
  },
});
