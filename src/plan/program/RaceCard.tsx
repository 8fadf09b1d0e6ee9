/*
 * Shows the race that the plan aims at, with the days left and the progress of the current phase,
 * and below it the selected week. Nothing is chosen here: the buttons ask the program to open a
 * sheet, and the sheet writes the choice back. The label builders are exported so that the sheets
 * name races and weeks in the same words.
 */
import { StyleSheet, View } from 'react-native';
import { Action } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { Row } from '#/design/Row';
import { MISSING } from '#/locale/digits';
import { compactDayText } from '#/locale/serverDay';
import { currentPhaseInfo } from '../maths/planWeeks';
import type { SeasonEvent } from '../model/events';
import { phaseOf } from '../model/phases';
import { daysBetweenISO } from '../model/planDays';
import { dayRange, named, planText, sideBySide } from './loadTexts';
import type { ProgramWeek } from './programWeeks';
import type { Program } from './useProgram';

export const raceLabel = ({ name, event_date }: SeasonEvent): string =>
  sideBySide(name, compactDayText(event_date));

/**
 * Joins the week's number, its first day and its phase, in that order.
 */
export const weekLabel = ({ number, start, phase }: ProgramWeek): string =>
  sideBySide(number, compactDayText(start), phaseOf(phase).label);

/** The race that the plan leads to, and how far it is. */
export function RaceCard({ program }: { program: Program }) {
  const { accent, border } = useFeatureColors();
  const { race, raceDay, racesKnown, today, planStart, planEnd, weeks } = program;
  // Each program week wraps a plan week, and the phase maths takes the plain ones. Without a
  // current phase the whole progress line is left out.
  const phase = currentPhaseInfo(weeks.map(({ week }) => week));
  // Undefined without a race day, which hides the countdown; it must not be mixed up with 0, the
  // day of the race itself.
  const days = raceDay === undefined ? undefined : daysBetweenISO(today, raceDay);
  // The button has three faces: the race, an invitation to choose one when the races are known but
  // none is set, and the missing sign while they aren't known. It can't be pressed in the last
  // case or during a save. A race 20 days ahead gives a count of 20, race day gives 0, and a
  // negative number reads as ended. A phase at 40 percent fills 40% of the thin bar.
  return (
    <Card>
      <Copy muted>{planText('race')}</Copy>
      <Action
        label={race ? raceLabel(race) : racesKnown ? planText('selectRace') : MISSING}
        disabled={program.busy || !racesKnown}
        onPress={() => program.setSheet('race')}
      />
      <Row style={styles.line}>
        <Copy muted>{dayRange(planStart, planEnd)}</Copy>
        {days !== undefined && (
          <Copy>{days < 0 ? planText('ended') : planText('daysToRace', { count: days })}</Copy>
        )}
      </Row>
      {phase && (
        <Row style={styles.line}>
          <Copy>{named('currentPhase', phaseOf(phase.phaseKey).label)}</Copy>
          <Row aria-hidden style={[styles.bar, { backgroundColor: border }]}>
            <View
              style={[styles.part, { width: `${phase.progressPct}%`, backgroundColor: accent }]}
            />
          </Row>
        </Row>
      )}
    </Card>
  );
}

interface SelectedWeekProps {
  program: Program;
  /**
   * Gets the first day of the selected week.
   */
  onCalendar: (date: string) => void;
}

export function SelectedWeek({ program, onCalendar }: SelectedWeekProps) {
  const { selected } = program;
  // Without a selected week the label is the missing sign and both buttons are disabled. The check
  // inside the calendar handler is still needed for the type, since disabling a button doesn't
  // narrow selected.
  return (
    <View style={styles.selected}>
      <Copy muted>{planText('selectedWeek')}</Copy>
      <Row style={styles.actions}>
        <View style={styles.week}>
          <Action
            label={selected ? weekLabel(selected) : MISSING}
            disabled={!selected}
            onPress={() => program.setSheet('week')}
          />
        </View>
        <Action
          label={planText('openCalendar')}
          disabled={!selected}
          onPress={() => selected && onCalendar(selected.start)}
        />
      </Row>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  bar: { flex: 1, minWidth: 80, height: 4, borderRadius: 2, overflow: 'hidden' },
  part: { height: 4 },
  selected: { gap: 4 },
  actions: { gap: 8 },
  week: { flex: 1 },
});
