/*
 * Draws the legend of a chart as a wrapping, centred row of marks with their labels. The colours
 * are settled first for all items, then each item picks the style of its mark by name and is drawn
 * filled or hollow. `CutLegend` is a ready-made use of it with a single hollow bar.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useSeenColor } from '../palette';

export interface LegendItem {
  label: string;
  color: string;
  /** What stands for it in the chart; dots where none is named. */
  mark?: 'dot' | 'line' | 'dashes' | 'trace' | 'bar';
  /** Only the outline of the mark. */
  hollow?: boolean;
  /** Of the label. */
  textColor?: string;
}

interface ChartLegendProps {
  items: readonly LegendItem[];
  /** Of the labels. */
  size?: number;
  style?: StyleProp<ViewStyle>;
  itemStyle?: StyleProp<ViewStyle>;
}

/** Which colour of a chart is what. */
export function ChartLegend({ items, size = 11, style, itemStyle }: ChartLegendProps) {
  const { textMuted } = useXeltoTheme();
  const seen = useSeenColor();
  // Dots and bars show the colour as given, while lines, dashes and traces take it through `seen`,
  // as the cursor's dots do.
  const colorOf = ({ color, mark = 'dot' }: LegendItem) =>
    mark === 'dot' || mark === 'bar' ? color : seen(color);
  // The new colour has to follow the spread, or the item's own would overwrite it. `mark` may
  // still be undefined afterwards, so its default is set again below.
  const marks = items.map((item) => ({ ...item, color: colorOf(item) }));
  // A long label stays on one line and shrinks instead, to no less than 0.65 of its size: 11 may
  // go down to 7.15.
  return (
    <Row style={[styles.legend, style]}>
      {marks.map(({ label, color, mark = 'dot', hollow, textColor = textMuted }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two series may have one name
        <Row key={`${label} ${at}`} style={[styles.item, itemStyle]}>
          <View
            style={[
              styles[mark],
              { borderColor: color },
              hollow ? styles.hollow : mark !== 'dashes' && { backgroundColor: color },
            ]}
          />
          <ChartText
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.65}
            style={[styles.label, { color: textColor, fontSize: size, lineHeight: 1.6 * size }]}
          >
            {label}
          </ChartText>
        </Row>
      ))}
    </Row>
  );
}

/** Says of the hollow bars what they are. */
export const CutLegend = ({ color }: { color: string }) => (
  <ChartLegend items={[{ label: t('charts.incomplete'), color, mark: 'bar', hollow: true }]} />
);

/**
 * The marks are looked up as `styles[mark]`, so each name allowed in `LegendItem` needs an entry
 * of the same name here. `dashes` consists of its top border alone and therefore gets a border
 * colour but no fill. The border colour shows on other marks only when `hollow` adds a width.
 */
const styles = StyleSheet.create({
  legend: { flexWrap: 'wrap', justifyContent: 'center', columnGap: 14, rowGap: 4 },
  item: { gap: 6, maxWidth: '100%' },
  label: { flexShrink: 1 },
  hollow: { borderWidth: 1 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  line: { width: 20, height: 3, borderRadius: 2 },
  dashes: { width: 20, borderTopWidth: 2, borderStyle: 'dashed' },
  trace: { width: 10, height: 2 },
  bar: { width: 9, height: 12, borderRadius: 2 },
});
