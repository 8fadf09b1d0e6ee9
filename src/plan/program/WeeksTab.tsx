/*
 * Lists the season's weeks, each as a row with its dates, phase and load comparison. The list
 * renders a window of rows around the visible ones, and rows are memoised, so scrolling and
 * updates stay cheap in a long season. A press passes the week's first day to the program, which
 * shows that week.
 */
import { memo, type ReactNode } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { Copy } from '#/design/feature/Copy';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { formatMeasure } from '#/locale/formatMeasure';
import { compactDayText } from '#/locale/serverDay';
import { pageContent } from '#/shell/page/pageContent';
import { phaseOf } from '../model/phases';
import { AtpLoadComparison } from './AtpLoadComparison';
import { named, planText } from './loadTexts';
import type { ProgramWeek } from './programWeeks';
import type { Program } from './useProgram';

interface WeeksTabProps {
  program: Program;
  /** Stands above the weeks and scrolls with them. */
  top: ReactNode;
}

/** Every week's plan beside what was done; a season has up to a hundred of them. */
export function WeeksTab({ program, top }: WeeksTabProps) {
  const { weeks, actualKnown, loadFailed, showWeek } = program;
  // Six rows are drawn at first; after that a window of seven screen heights is kept, the visible
  // one and about three on either side. The first day serves as the key, so no two weeks may start
  // on the same day. The message about a failed load stands in the header, and the planned weeks
  // are listed all the same.
  return (
    <FlatList
      data={weeks}
      keyExtractor={({ start }) => start}
      renderItem={({ item }) => (
        <WeekRow item={item} actualKnown={actualKnown} onPress={showWeek} />
      )}
      initialNumToRender={6}
      windowSize={7}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[pageContent, styles.list]}
      ListHeaderComponent={
        <View style={styles.top}>
          {top}
          <Copy title>{planText('seasonLoad')}</Copy>
          {loadFailed && <Copy muted>{planText('loadFailed')}</Copy>}
        </View>
      }
    />
  );
}

interface WeekRowProps {
  item: ProgramWeek;
  /**
   * One flag for the whole list: while it is false, no row shows an actual load.
   */
  actualKnown: boolean;
  onPress: (start: string) => void;
}

/**
 * Skips rendering while its three props are identical. That works as long as showWeek keeps its
 * identity: a new arrow function for each render of the list would redraw all mounted rows.
 */
const WeekRow = memo(({ item, actualKnown, onPress }: WeekRowProps) => {
  const { panel, border, text, muted } = useFeatureColors();
  const { number, start, phase, recovery, target, actual, future, missingActual } = item;
  const day = compactDayText(start);
  // A week without recovery puts a falsy entry in the array, and the filter drops it, so no dot is
  // left dangling after the phase.
  const phaseText = [phaseOf(phase).label, recovery && planText('recovery')]
    .filter(Boolean)
    .join(' · ');
  // The same rule as on the monitor card: a future week has no actual load, not a load of zero.
  const done = actualKnown && !future ? actual : null;
  // The row is one button to a screen reader, so phase, target and actual are repeated in its
  // value. The comparison gets no onEdit and so puts no second button inside this one. One missing
  // load is enough to mark the week as incomplete.
  return (
    <PressTarget
      accessibilityLabel={`${planText('selectedWeek')} ${number} ${day}`}
      value={[
        phaseText,
        named('target', `${formatMeasure(target)} TSS`),
        named('actual', `${formatMeasure(done)} TSS`),
      ]}
      onPress={() => onPress(start)}
      style={[styles.row, { backgroundColor: panel, borderColor: border }]}
    >
      <Row style={styles.head}>
        <DataText calendar style={[styles.day, { color: text }]}>
          {day}
        </DataText>
        <DataText style={[styles.phase, { color: muted }]}>{phaseText}</DataText>
      </Row>
      <AtpLoadComparison
        target={target}
        future={future}
        actual={done}
        incomplete={missingActual > 0}
      />
    </PressTarget>
  );
});

const styles = StyleSheet.create({
  list: { gap: 8 },
  top: { gap: 16, marginBottom: 4 },
  row: {
    alignItems: 'stretch',
    justifyContent: 'flex-start',
    gap: 8,
    paddingHorizontal: 8,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: 14,
  },
  head: { justifyContent: 'space-between', gap: 10, paddingHorizontal: 10 },
  day: { fontFamily: xeltoFonts.bold, fontSize: 13, lineHeight: 20 },
  phase: { fontSize: 12, lineHeight: 20 },
});
