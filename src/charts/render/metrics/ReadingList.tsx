/*
 * Lists the readings of a metric in a scrolling box six rows high and reports the index of the row
 * that is pressed. Rows have one fixed height and are placed by their index inside a view as tall
 * as the whole list, so the scroll range is right although few of them exist. Scrolling sets
 * `page`, and `page` decides which slice is drawn.
 */
import { useRef, useState } from 'react';
import {
  ScrollView,
  type ScrollViewInstance,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { Reading } from './geometry';
import { metricNumber, readingDate, withUnit } from './metricTexts';

interface ReadingListProps {
  readings: readonly Reading[];
  name: string;
  unit: string;
  /**
   * An index into `readings`, as is what `onSelect` receives.
   */
  selected: number;
  onSelect: (at: number) => void;
}

/** Of the list that are seen at a time, and drawn at once. */
const SEEN = 6;
/**
 * Three pages: the one before, the one in sight and the one after, so that a short scroll meets
 * rows that are there already.
 */
const DRAWN = 3 * SEEN;

/** Years of daily readings: only those near the ones in sight are drawn. */
export function ReadingList({ readings, name, unit, selected, onSelect }: ReadingListProps) {
  const theme = useXeltoTheme();
  // Grows with larger letters but never shrinks below 48: a font scale of 1.3 gives 62.4, rounded
  // up to 63. A scale of zero or none counts as 1.
  const rowHeight = Math.ceil(48 * Math.max(1, useWindowDimensions().fontScale || 1));
  const list = useRef<ScrollViewInstance>(null);
  // Starts at the page of the chosen reading, so that its rows exist when the layout scrolls
  // there. Index 20 is on page 3, and rows 12 to 29 are drawn.
  const [page, setPage] = useState(() => Math.floor(selected / SEEN));
  const from = Math.max(0, (page - 1) * SEEN);
  return (
    <ScrollView
      ref={list}
      nestedScrollEnabled
      style={{ maxHeight: SEEN * rowHeight }}
      onLayout={() => list.current?.scrollTo({ y: (selected - 2) * rowHeight, animated: false })}
      scrollEventThrottle={32}
      onScroll={({ nativeEvent }) =>
        setPage(Math.max(0, Math.floor(nativeEvent.contentOffset.y / rowHeight / SEEN)))
      }
    >
      <View style={{ height: readings.length * rowHeight }}>
        {readings.slice(from, from + DRAWN).map((reading, index) => {
          // Back from the slice to the whole list, which the position, the key and the choice go
          // by.
          const at = from + index;
          const date = readingDate(reading);
          const value = unit
            ? withUnit(reading.value, unit)
            : `${metricNumber(reading.value)} ${t('auditFixes.unknownUnit')}`;
          return (
            <PressTarget
              key={at}
              selected={at === selected}
              accessibilityLabel={`${name}, ${date}, ${withUnit(reading.value, unit)}`}
              onPress={() => onSelect(at)}
              style={[
                styles.row,
                { top: at * rowHeight, height: rowHeight, borderBottomColor: theme.hairline },
                at === selected && { backgroundColor: theme.surfaceSunken },
              ]}
            >
              {/* Dates have digits of their own, which the value beside one mustn't take. */}
              <Row style={styles.texts}>
                {[date, '·', value].map((text) => (
                  <ChartText key={text} style={[styles.text, { color: theme.text }]}>
                    {text}
                  </ChartText>
                ))}
              </Row>
            </PressTarget>
          );
        })}
      </View>
    </ScrollView>
  );
}

/**
 * Rows are lifted out of the layout, since those before the slice are absent and couldn't push
 * them down.
 */
const styles = StyleSheet.create({
  row: {
    position: 'absolute',
    left: 0,
    right: 0,
    alignItems: 'stretch',
    paddingHorizontal: 8,
    borderRadius: 0,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  texts: { gap: 5 },
  text: { fontSize: 13 },
});
