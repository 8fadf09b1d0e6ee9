/*
 * Draws a workout as one muted line: its day, then the figures it has, each led by a dot. The
 * figures are first gathered into a list without the missing ones, so no dot is drawn for a value
 * that isn't there. The title is not part of the line; titleOf gives it separately, with a
 * translated text for one that is empty or only spaces.
 */
import { Fragment } from 'react';
import { StyleSheet } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import type { ComparisonWorkoutSummary } from '../session';

export const titleOf = ({ title }: Pick<ComparisonWorkoutSummary, 'title'>): string =>
  title.trim() || t('native.n811715533106');

const BETWEEN = '·';

interface WorkoutLineProps {
  workout: ComparisonWorkoutSummary;
  /** Also how hard it was. */
  load?: boolean;
}

/** When a workout was and how long it took. Persian digits are for dates only. */
export function WorkoutLine({ workout, load = false }: WorkoutLineProps) {
  const { textMuted } = useXeltoTheme();
  const { workout_day, total_time, tss_actual } = workout;
  // Only null drops a figure, so a time or TSS of 0 is still written; a tss_actual of 60.4 with
  // load gives 'TSS 60'.
  const figures = [
    total_time !== null && SecToHMS(total_time),
    load && tss_actual !== null && `TSS ${Math.round(tss_actual)}`,
  ].filter((figure) => figure !== false);
  const style = [styles.text, { color: textMuted }];
  return (
    <Row style={styles.line}>
      <DataText calendar style={style}>
        {compactDayText(workout_day)}
      </DataText>
      {figures.map((figure) => (
        <Fragment key={figure}>
          <DataText style={style}>{BETWEEN}</DataText>
          <DataText style={style}>{figure}</DataText>
        </Fragment>
      ))}
    </Row>
  );
}

const styles = StyleSheet.create({
  line: { flexWrap: 'wrap', columnGap: 4 },
  text: { fontSize: 12, lineHeight: 18 },
});
