/*
 * Draws a column of class names beside the power bars, with the value range of each class beneath
 * its name when a sex is given. Every band is placed through scoreY, the same scale that sets the
 * tops of the bars, so names and bars agree only while both get the same height.
 */
import { StyleSheet, View } from 'react-native';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatMeasure } from '#/locale/formatMeasure';
import { type PowerInterval, powerProfileRanges, type Sex } from '../data/powerProfileRanges';
import { scoreY } from './barPlaces';
import { classLabel, POWER_PROFILE_CLASS_BANDS } from './classes';

interface ClassAxisProps {
  height: number;
  interval: PowerInterval;
  /** Whose ranges there are to show. */
  sex?: Sex;
  showsRanges: boolean;
}

/** The classes beside the bars, each in the middle of its scores. */
export function ClassAxis({ height, interval, sex, showsRanges }: ClassAxisProps) {
  const theme = useXeltoTheme();
  // The ranges run from the best class down.
  const ranges = sex && [...powerProfileRanges[sex][interval]].reverse();
  return (
    <View style={{ height, width: ranges ? 112 : 82 }}>
      {POWER_PROFILE_CLASS_BANDS.map(({ key, min, max }, at) => {
        // The same index reads both lists, which holds only while the reversed ranges have one
        // entry for each band, in the bands' order.
        const range = ranges?.[at];
        const text = range && `${formatMeasure(range.min, 2)}–${formatMeasure(range.max, 2)}`;
        // Moves the text up by about half its height: 32 with a range line, 18 without. In a
        // height of 200, the band from 0 to 15 has its middle at 185, so its text starts at 167 or
        // 175.
        const top = scoreY((min + max) / 2, height) - (range ? 18 : 10);
        return (
          <View key={key} style={[styles.band, { top }]}>
            <ChartText numberOfLines={1} style={[styles.label, { color: theme.text }]}>
              {classLabel(key)}
            </ChartText>
            {range && (
              <ChartText numberOfLines={1} style={[styles.range, { color: theme.textMuted }]}>
                {showsRanges ? text : ' '}
              </ChartText>
            )}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  band: { position: 'absolute', left: 0, right: 0 },
  label: { fontSize: 11, lineHeight: 18, textAlign: 'right' },
  range: { fontSize: 10, lineHeight: 14, textAlign: 'right', writingDirection: 'ltr' },
});
