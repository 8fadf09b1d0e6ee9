/*
 * Holds the words and figures around the drawing of a load chart: tiles for fitness, fatigue and
 * form, titles of panels, the readings of stress, and the dates below. Readings come in ready
 * made, with text and colour, and are split by isStress, so a series is either a tile or a reading
 * over the stress panel. Titles and readings are placed absolutely, at the tops that panelsOf
 * worked out, and so must lie over the same drawing.
 */
import { StyleSheet, useWindowDimensions, View, type ViewProps } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import type { Plot } from '#/design/kit/drawing';
import type { Range } from '#/design/kit/plot';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { AxisDates } from '../../kit/AxisDates';
import type { Panels } from './panels';
import { isStress, type LoadReading } from './readings';

interface LoadTilesProps {
  readings: readonly LoadReading[];
  /** One below the other. */
  stacked?: boolean;
}

/** A figure of the selected day for each line. */
export function LoadTiles({ readings, stacked = false }: LoadTilesProps) {
  const { text, border } = useFeatureColors();
  // A series that isn't in the chart has no reading and so no tile; the tiles left share the row.
  return (
    <Row style={[styles.tiles, stacked && styles.stacked]}>
      {readings
        .filter(({ series }) => !isStress(series))
        .map(({ series, label, text: value, color }) => (
          <View
            key={series.key}
            style={[styles.tile, stacked && styles.low, { borderColor: border }]}
          >
            <ChartText numberOfLines={2} style={[styles.tileLabel, { color: text }]}>
              {label}
            </ChartText>
            <ChartText style={[styles.tileValue, { color }]}>{value}</ChartText>
          </View>
        ))}
    </Row>
  );
}

interface PanelTitlesProps {
  tops: Panels['tops'];
}

/** The names of the panels, over the drawing. */
export function PanelTitles({ tops }: PanelTitlesProps) {
  const { text } = useFeatureColors();
  return (
    <>
      <ChartText style={[styles.title, { top: tops.load, color: text }]}>
        {t('performance.pmcLoad')}
      </ChartText>
      <ChartText style={[styles.title, { top: tops.form, color: text }]}>
        {t('performance.pmcForm')}
      </ChartText>
    </>
  );
}

const named = (label: string, value: string): string => `${label}: ${value}`;

/**
 * The row wraps when its readings don't fit on one line. onLayout tells the parent how high it
 * became, so that the stress panel can make room.
 */
interface StressReadingsProps extends Pick<ViewProps, 'onLayout'>, PanelTitlesProps {
  readings: readonly LoadReading[];
}

/** The stress and the intensity of the selected day, over their panel. */
export const StressReadings = ({ tops, readings, onLayout }: StressReadingsProps) => (
  <Row style={[styles.stress, { top: tops.readings }]} onLayout={onLayout}>
    {readings
      .filter(({ series }) => isStress(series))
      .map(({ series, label, text, color }) => (
        <ChartText key={series.key} style={[styles.reading, { color }]}>
          {named(label, text)}
        </ChartText>
      ))}
  </Row>
);

/** As many dates as there is room for. */
export function LoadDates({ plot, seen }: { plot: Plot; seen: Range }) {
  const fontScale = useWindowDimensions().fontScale || 1;
  const room = plot.right - plot.left;
  // A single day needs one date. On a plot with a room of 344, font scale 1 gives three dates; at
  // 1.2 the limit is 388.8, so two are left.
  const count = seen[0] === seen[1] ? 1 : room >= 324 * fontScale ? 3 : 2;
  // Dates keep gaps of 12 between them. A room of 324 leaves (324 - 24) / 3 = 100 for each, less
  // than the usual 104.
  const width = Math.min(104 * fontScale, (room - 12 * (count - 1)) / count);
  return <AxisDates plot={plot} count={count} width={width} range={seen} />;
}

/**
 * Later styles in a list win: low takes back the flex of tile, so stacked tiles are as high as
 * their text. A title line of 20 fits the 36 or 21 that panelsOf keeps above a panel. Values run
 * left to right, which keeps a minus sign before its digits in right-to-left text.
 */
const styles = StyleSheet.create({
  tiles: { alignSelf: 'stretch', alignItems: 'stretch', gap: 8, paddingHorizontal: 12 },
  stacked: { flexDirection: 'column', paddingHorizontal: 0 },
  low: { flex: undefined, paddingVertical: 4 },
  tile: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 2,
    paddingVertical: 8,
    paddingHorizontal: 4,
    borderWidth: 1,
    borderRadius: 12,
  },
  tileLabel: { fontSize: 11, lineHeight: 16, textAlign: 'center' },
  tileValue: { fontSize: 20, lineHeight: 26, textAlign: 'center', writingDirection: 'ltr' },
  title: {
    position: 'absolute',
    right: 12,
    fontFamily: xeltoFonts.regular,
    fontSize: 12,
    lineHeight: 20,
    textAlign: 'right',
  },
  stress: {
    position: 'absolute',
    left: 12,
    right: 12,
    flexWrap: 'wrap',
    columnGap: 12,
  },
  reading: { fontSize: 12, lineHeight: 18 },
});
