import { StyleSheet, View } from 'react-native';
import { DSInput } from '#/design/controls/DSInput';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { WorkoutStructureBar } from '#/workout-model/structure/WorkoutStructureBar';
import { ComparisonTable } from '../../detail/summary/kit/ComparisonTable';
import { NotesCard } from '../../detail/summary/kit/NotesCard';
import { SectionCard } from '../../detail/summary/kit/SectionCard';
import { StatsTable } from '../../detail/summary/kit/StatsTable';
import { StructureSteps } from '../../detail/summary/kit/StructureSteps';
import { type FigureName, type Figures, figureValue } from './figures';
import { type FormState, hasSteps } from './formState';
import { planRows, sensorRows } from './summaryRows';
import type { WorkoutFormState } from './useWorkoutForm';

/** The workout in figures, each of them to be written over. */
export function SummaryTab({ form }: { form: WorkoutFormState }) {
  const { state, change, typeFigure, leaveTime, editsWorkout } = form;
  const { figures, workoutSettings, thresholds } = state;
  const steps = hasSteps(state) ? state.dragData : [];
  return (
    <>
      <SectionCard>
        <DSInput
          label={t('native.n650d47559dca')}
          accessibilityLabel={t('native.n650d47559dca')}
          placeholder={t('workoutFormUi.titlePlaceholder')}
          value={state.title}
          onChangeText={(title) => change({ title })}
        />
        <MainFigures figures={figures} editsWorkout={editsWorkout} />
        <StructureBar {...state} dragData={steps} />
      </SectionCard>
      <ComparisonTable
        showHeader={false}
        showDelta={false}
        plannedOnly={!editsWorkout}
        rows={planRows(figures, { onType: typeFigure, onLeave: leaveTime })}
      />
      {editsWorkout && <StatsTable titleInTableHead rows={sensorRows(figures, typeFigure)} />}
      <NotesCard
        label={t('native.n6b12f15e748d')}
        placeholder={t('native.n1a03369a3545')}
        value={state.description}
        onChange={(description) => change({ description })}
      />
      <StructureSteps {...workoutSettings} structure={steps} intensityThresholds={thresholds} />
    </>
  );
}

const StructureBar = ({ dragData, workoutSettings, thresholds }: FormState) => (
  <WorkoutStructureBar
    structure={dragData}
    maxHeightPercent={6}
    barHeightPercent={4.5}
    primaryIntensityMetric={workoutSettings.primaryIntensityMetric}
    ftpValue={thresholds.ftp}
    ltHrValue={thresholds.ltHr}
  />
);

const DONE = ['time', 'distance', 'tss'] as const;

/** What was done, else what is planned. */
function MainFigures({ figures, editsWorkout }: { figures: Figures; editsWorkout: boolean }) {
  const theme = useXeltoTheme();
  // Some servers write zeros for what is yet to be done.
  const done =
    editsWorkout && DONE.some((name) => positiveNumber(figureValue(figures, name)) !== null);
  const shown = (actual: FigureName, planned: FigureName): FigureName =>
    done && figures[actual].text ? actual : planned;
  const time = serverNumber(figureValue(figures, shown('time', 'timePlanned')));
  const cells = [
    [time === null ? MISSING : SecToHMS(time), t('native.n9699c34220a4')],
    [
      figures[shown('distance', 'distancePlanned')].text || MISSING,
      `${t('native.n53e4b74e582d')} (km)`,
    ],
    [figures[shown('tss', 'tssPlanned')].text || MISSING, t('native.n943d7080a147')],
  ];
  return (
    <Row style={styles.figures}>
      {cells.map(([value, label]) => (
        <View key={label} style={styles.figure}>
          <DataText
            numberOfLines={1}
            adjustsFontSizeToFit
            style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}
          >
            {workoutDigits(value ?? '')}
          </DataText>
          <DataText style={[styles.label, { color: theme.textMuted }]}>{label}</DataText>
        </View>
      ))}
    </Row>
  );
}

const styles = StyleSheet.create({
  figures: { alignItems: 'flex-start', gap: 8, paddingVertical: 12 },
  figure: { flex: 1, alignItems: 'center', gap: 2 },
  value: { fontSize: 18, lineHeight: 26, textAlign: 'center' },
  label: { fontSize: 11, lineHeight: 17, textAlign: 'center' },
});
