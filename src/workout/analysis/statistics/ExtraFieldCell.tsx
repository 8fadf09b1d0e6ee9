import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { workoutDigits, workoutMetricLabel } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { performanceFields, type StatGuideKey } from './performanceFields';

interface ExtraFieldCellProps {
  title: string;
  value: string;
  guideKey: StatGuideKey;
  onPress: () => void;
}

/** One figure of a workout; a press explains it. */
export function ExtraFieldCell({ title, value, guideKey, onPress }: ExtraFieldCellProps) {
  const theme = useXeltoTheme();
  const { icon, color } = performanceFields[guideKey];
  const [label, figure] = [workoutMetricLabel(title), workoutDigits(value)];
  return (
    <PressTarget
      testID={`workout-metric-${guideKey}`}
      accessibilityLabel={`${label}: ${figure}`}
      onPress={onPress}
      style={({ pressed }) => [
        styles.cell,
        {
          backgroundColor: theme.name === 'dark' ? theme.control : theme.surfaceRaised,
          borderColor: theme.hairline,
          opacity: pressed ? 0.7 : 1,
        },
      ]}
    >
      <View style={[styles.icon, { backgroundColor: `${color}20` }]}>
        <Icon name={icon} size={16} color={color} />
      </View>
      <DataText
        numberOfLines={2}
        adjustsFontSizeToFit
        minimumFontScale={0.65}
        style={[styles.label, { color: theme.textMuted }]}
      >
        {label}
      </DataText>
      <DataText
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.8}
        style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}
      >
        {figure}
      </DataText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  cell: {
    width: '23%',
    minHeight: 92,
    justifyContent: 'flex-start',
    gap: 4,
    paddingHorizontal: 4,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: 12,
  },
  icon: {
    width: 26,
    height: 26,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  label: { flexGrow: 1, fontSize: 10, lineHeight: 15, textAlign: 'center' },
  value: { maxWidth: '100%', fontSize: 12, lineHeight: 18, textAlign: 'center' },
});
