import { type ColorValue, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Row } from '#/design/Row';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryTheme, workoutSummaryPalette } from '#/design/theme/workoutSummary';

interface DateChipProps {
  dateText: string;
  tagText?: string;
  tagColor?: ColorValue;
  tagBg?: ColorValue;
  compact?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A date, with a word about it. */
export function DateChip({
  dateText,
  tagText,
  tagColor = workoutSummaryPalette.gold,
  tagBg = workoutSummaryPalette.goldSoftBg,
  compact = false,
  style,
}: DateChipProps) {
  const theme = useWorkoutSummaryTheme();
  return (
    <NeumorphicSurface variant="raisedSm" radius={compact ? 10 : 14} style={style}>
      <Row style={compact ? styles.compactRow : styles.row}>
        {Boolean(tagText) && (
          <DataText
            numberOfLines={1}
            style={[
              styles.tag,
              compact && styles.compactTag,
              { color: tagColor, backgroundColor: tagBg, borderColor: tagBg },
            ]}
          >
            {tagText}
          </DataText>
        )}
        <DataText
          calendar
          numberOfLines={1}
          ellipsizeMode="tail"
          style={[styles.date, compact && styles.compactDate, { color: theme.textSecondary }]}
        >
          {dateText}
        </DataText>
      </Row>
    </NeumorphicSurface>
  );
}

const styles = StyleSheet.create({
  row: { gap: 8, paddingHorizontal: 12, paddingVertical: 8 },
  compactRow: { gap: 6, paddingHorizontal: 8, paddingVertical: 5 },
  tag: {
    flexShrink: 0,
    maxWidth: '45%',
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderWidth: 1,
    borderRadius: 99,
    overflow: 'hidden',
    fontFamily: xeltoFonts.bold,
    fontSize: 11,
    letterSpacing: 0.4,
  },
  compactTag: { maxWidth: '40%', paddingHorizontal: 6, fontSize: 10 },
  date: { flex: 1, minWidth: 0, fontFamily: xeltoFonts.bold, fontSize: 13 },
  compactDate: { fontSize: 11 },
});
