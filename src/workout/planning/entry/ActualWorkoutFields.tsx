/*
 * Draws the form for a finished workout from an entry that its parent owns: the measured fields
 * with the plan beside them, then the outcome and the details of the sport. Every part gets the
 * whole entry and reports through the same onChange. The sport decides which fields appear, and a
 * change of it swaps the distance and details for those last entered under the new sport. Whether
 * there is a plan is worked out once and steers the headings, the hints and the plan column.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id, WorkoutRecord } from '#/backend/types';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { IconComp } from '#/workout-model/sports/IconComp';
import type { ActualEntry } from './actualEntry';
import { MeasuredFields, PLAN_WIDTH } from './MeasuredFields';
import { OutcomeOptions } from './OutcomeOptions';
import { hasPlan, measuredFields } from './plannedFields';
import { SportDetails } from './SportDetails';

interface ActualWorkoutFieldsProps {
  /** The workout type. */
  sportId: Id | null | undefined;
  /**
   * Controlled from outside: the form keeps no copy of it, so a parent that ignores onChange shows
   * no typing.
   */
  value: ActualEntry;
  /**
   * Gets a complete entry, not just the changed fields.
   */
  onChange: (value: ActualEntry) => void;
  /** Whose plan stands beside the fields. */
  workout?: Partial<WorkoutRecord> | null;
  disabled?: boolean;
  /** "session" leaves out what says which workout it is. */
  variant?: 'actual' | 'session';
  showOutcomeOptions?: boolean;
  showSportDetails?: boolean;
  /**
   * Also takes away the heading of the plan, as the column below it is gone.
   */
  hideMeasuredInputs?: boolean;
}

/** What an athlete really did. The fields take any text: `actualEntryDraft` judges it. */
export function ActualWorkoutFields({
  sportId,
  value,
  onChange,
  workout,
  disabled = false,
  variant = 'actual',
  showOutcomeOptions = true,
  showSportDetails = true,
  hideMeasuredInputs = false,
}: ActualWorkoutFieldsProps) {
  const theme = useXeltoTheme();
  // Called whatever the sport details' visibility is, so that the entry changes with the sport
  // even where they are hidden.
  useOwnFields(sportId, value, onChange);
  const planned = hasPlan(workout);
  const isSession = variant === 'session';
  // Spread into each group of fields, which keeps them on the same entry and disabled together.
  const fields = { value, onChange, disabled };
  const heading = [styles.heading, { color: theme.text, fontFamily: theme.fontBold }];
  return (
    <View style={styles.column}>
      {!isSession && <Introduction workout={workout} planned={planned} />}
      <Row style={styles.headings}>
        <DataText accessibilityRole="header" style={heading}>
          {t(isSession ? 'manualEntry.sessionDetails' : 'actualEntry.actual')}
        </DataText>
        {planned && !hideMeasuredInputs && (
          <DataText style={[styles.planned, { color: theme.textSubtle }]}>
            {t('actualEntry.planned')}
          </DataText>
        )}
      </Row>
      {!hideMeasuredInputs && (
        <MeasuredFields
          {...fields}
          planned={planned}
          sideBySide={isSession}
          fields={measuredFields(
            sportId,
            value.loadMethod,
            workout,
            isSession ? 'manualEntry' : 'actualEntry',
          )}
        />
      )}
      {showOutcomeOptions && <OutcomeOptions {...fields} />}
      {showSportDetails && <SportDetails {...fields} sportId={sportId} />}
    </View>
  );
}

/**
 * Another sport has other details, and a distance in another unit. One that was left by mistake finds its own
 * again.
 */
function useOwnFields(
  sportId: Id | null | undefined,
  value: ActualEntry,
  onChange: (value: ActualEntry) => void,
): void {
  // Compared as a number; null stands for a sport that isn't known yet.
  const sport = serverNumber(sportId);
  // The sport that the present distance and details belong to. A ref is enough, because nothing is
  // drawn from it.
  const shown = useRef(sport);
  // What was entered under each sport that was left. It lives as long as the form is mounted and
  // is never saved.
  const left = useRef(new Map<number, Partial<ActualEntry>>());
  // An effect event sees the newest value and onChange without making the effect depend on them.
  const change = useEffectEvent((from: number) => {
    const { distance, details } = value;
    // Must happen before onChange, which empties both fields in the parent's entry.
    left.current.set(from, { distance, details });
    // The order of the spreads matters: the two fields are emptied first, then filled with what is
    // remembered. Going from sport 1 with a distance of 5 to sport 3 gives an empty distance;
    // going back to 1 finds the 5 again. Minutes, load and the rest pass through untouched.
    onChange({ ...value, distance: '', details: {}, ...left.current.get(sport ?? 0) });
  });
  // Runs for a new sport and not for typing, which would otherwise count as leaving the sport. On
  // the first run both numbers are equal, so a loaded entry keeps its distance and details.
  useEffect(() => {
    const before = shown.current;
    // Set before the check, so that the next change starts from this sport even when nothing was
    // swapped.
    shown.current = sport;
    // Before the sport is known, nothing is entered for another one.
    if (before !== null && before !== sport) change(before);
  }, [sport]);
}

interface IntroductionProps {
  workout: Partial<WorkoutRecord> | null | undefined;
  /**
   * Handed down instead of worked out again, so the hints agree with the headings and the plan
   * column.
   */
  planned: boolean;
}

/**
 * Names the workout and tells whether it follows a plan. Without a title it falls back to the
 * general heading, so it can also stand above an entry that has no workout.
 */
function Introduction({ workout, planned }: IntroductionProps) {
  const theme = useXeltoTheme();
  // May be missing altogether; the icon is then asked for without a name. The English name goes
  // first, and the other one serves where that is empty.
  const type = workout?.workout_type;
  return (
    <>
      <Row style={styles.introduction}>
        <IconComp name={type?.english_name || type?.name} size={26} color={theme.accentText} />
        <View style={styles.words}>
          <DataText style={[styles.title, { color: theme.text, fontFamily: theme.fontBold }]}>
            {workout?.title || t('actualEntry.actual')}
          </DataText>
          <DataText kind="small" tone="subtle">
            {t(planned ? 'actualEntry.linkedPlan' : 'actualEntry.unplanned')}
          </DataText>
        </View>
      </Row>
      <DataText kind="small" tone="muted">
        {t(planned ? 'actualEntry.preservePlan' : 'actualEntry.actualHint')}
      </DataText>
    </>
  );
}

/**
 * The heading takes the free room and the plan heading has the width of the plan column in
 * MeasuredFields, which keeps it above that column. Both have to use PLAN_WIDTH.
 */
const styles = StyleSheet.create({
  column: { gap: 14 },
  headings: { justifyContent: 'space-between', gap: 12 },
  heading: { flex: 1, fontSize: 15, lineHeight: 23 },
  planned: { width: PLAN_WIDTH, fontSize: 12, textAlign: 'center' },
  introduction: { gap: 12 },
  words: { flex: 1, minWidth: 0 },
  title: { fontSize: 15, lineHeight: 23 },
});
