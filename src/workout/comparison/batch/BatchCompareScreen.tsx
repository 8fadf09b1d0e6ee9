import { type ReactNode, useContext, useMemo, useRef, useState } from 'react';
import { type HostInstance, StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import type { Athlete } from '#/backend/types';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { FormScrollContext, scrollToView } from '#/design/surfaces/FormScrollView';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { addDays } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { LoadFailure } from '#/shell/chrome/LoadFailure';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { pageContent } from '#/shell/page/pageContent';
import { BatchCompareMatrixFullscreen, BatchCompareMatrixHScroll } from './BatchCompareMatrixTable';
import { BatchMultiPdcChart } from './BatchMultiPdcChart';
import { CandidatePicker } from './CandidatePicker';
import { type BatchCandidate, toggled } from './candidates';
import { cycleSort, type MatrixSort, sortRows } from './columns';
import { useCandidates } from './useCandidates';
import { useSelectedWorkouts } from './useSelectedWorkouts';
import { type BatchWindow, WorkoutFilters } from './WorkoutFilters';

interface BatchCompareScreenProps {
  isCoach: boolean;
  /** Whose workouts can be compared. */
  athletes: readonly Athlete[];
  /** Heads the screen in place of its title; the workouts then open by a press. */
  children?: ReactNode;
}

const NOBODY: readonly Athlete[] = [];

/** Workouts to choose from, the table of those that are selected, and their peak curves. */
export function BatchCompareScreen({ isCoach, athletes, children }: BatchCompareScreenProps) {
  const theme = useXeltoTheme();
  const today = useToday();
  const [opened, setOpened] = useState(false);
  const [chosen, setChosen] = useState<string>();
  const [window, setWindow] = useState<BatchWindow>(30);
  const [selection, setSelection] = useState<readonly BatchCandidate[]>([]);
  const [sort, setSort] = useState<MatrixSort>({ key: 'p20mkg', dir: 'desc' });
  const open = opened || !children;
  const page = useContext(FormScrollContext);
  const table = useRef<HostInstance>(null);

  const filter = chosen ?? String(athletes[0]?.id ?? 'all');
  const shown = useMemo(
    () => (filter === 'all' ? athletes : athletes.filter(({ id }) => String(id) === filter)),
    [athletes, filter],
  );
  const range =
    typeof window === 'number' ? { start: addDays(today, -window), end: today } : window;
  const offered = useCandidates(open ? shown : NOBODY, range);
  const selected = useSelectedWorkouts(selection, athletes, offered.weights);
  return (
    <>
      <SectionHero wide section="comparison" backgroundColor={theme.surface}>
        {children || <Titles />}
      </SectionHero>
      {children && <Toggle open={open} onPress={() => setOpened(!open)} />}
      {open && (
        <View style={styles.cards}>
          <WorkoutFilters
            filter={filter}
            window={window}
            range={range}
            athletes={isCoach ? athletes : NOBODY}
            onFilter={setChosen}
            onWindow={setWindow}
          />
          <CandidatePicker
            scope={`${filter} ${range.start} ${range.end}`}
            offered={offered}
            selection={selection}
            onToggle={(candidate) => setSelection((before) => toggled(before, candidate))}
            onClear={() => setSelection([])}
            onCompare={() =>
              table.current && scrollToView(page?.view.current ?? null, table.current)
            }
          />
          <View ref={table} collapsable={false}>
            <Matrix
              selected={selected}
              sort={sort}
              onSort={(key) => setSort((before) => cycleSort(before, key))}
              onRemove={(id) => setSelection((before) => before.filter((each) => each.id !== id))}
            />
          </View>
          {selection.length > 0 && (
            <BatchMultiPdcChart sources={selected.sources} loading={selected.loading} />
          )}
        </View>
      )}
    </>
  );
}

function Titles() {
  const { textAlign } = useAppLayout();
  return (
    <View>
      <Heading style={[styles.title, { textAlign }]}>{t('native.n9920017d3625')}</Heading>
      <DataText kind="smallLoose" tone="muted">
        {t('native.n62e0a5ef9445')}
      </DataText>
    </View>
  );
}

function Toggle({ open, onPress }: { open: boolean; onPress: () => void }) {
  const theme = useXeltoTheme();
  const hint = t(open ? 'batch.hideWorkouts' : 'batch.chooseWorkouts');
  return (
    <ChartNeuCard compact>
      <PressTarget
        accessibilityLabel={t('batch.compareWorkouts')}
        accessibilityHint={hint}
        expanded={open}
        onPress={onPress}
        style={styles.toggle}
      >
        <Row style={styles.head}>
          <View style={styles.fill}>
            <DataText kind="title" bold>
              {t('batch.compareWorkouts')}
            </DataText>
            <DataText kind="smallLoose" tone="muted">
              {hint}
            </DataText>
          </View>
          <Icon
            name={open ? 'ion/chevron-up' : 'ion/chevron-down'}
            size={20}
            color={theme.textMuted}
          />
        </Row>
      </PressTarget>
    </ChartNeuCard>
  );
}

interface MatrixProps {
  selected: ReturnType<typeof useSelectedWorkouts>;
  sort: MatrixSort;
  onSort: (key: MatrixSort['key']) => void;
  onRemove: (workoutId: number) => void;
}

function Matrix({ selected, sort, onSort, onRemove }: MatrixProps) {
  const { rows, sources, loading, failed, retry } = selected;
  const { locale } = useLocale();
  const [full, setFull] = useState(false);
  const matrix = { sort, onSort, onRemove, rows: sortRows(rows, sort, locale) };
  return (
    <>
      <ChartNeuCard>
        <Row style={styles.head}>
          <Heading kind="title">{t('native.nb2e06ebf2795')}</Heading>
          {rows.length > 0 && (
            <ChartIconButton
              name="mci/fullscreen"
              label={t('native.nb2e06ebf2795')}
              onPress={() => setFull(true)}
            />
          )}
        </Row>
        {loading && (
          <DataText kind="smallLoose" tone="muted">
            {t('native.nbf24d6ae5175')}
          </DataText>
        )}
        {failed && <LoadFailure onRetry={retry}>{t('native.n3851c9ce975e')}</LoadFailure>}
        <LoadingContent
          // What asks for a choice goes once there is one.
          key={String(sources.length > 0)}
          loading={loading}
          renderContent={() => <BatchCompareMatrixHScroll {...matrix} />}
        />
      </ChartNeuCard>
      <BatchCompareMatrixFullscreen {...matrix} visible={full} onClose={() => setFull(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  cards: { gap: pageContent.gap },
  title: { fontSize: 20, lineHeight: 32 },
  toggle: { alignItems: 'stretch' },
  head: { justifyContent: 'space-between', gap: 12 },
  fill: { flex: 1, minWidth: 0 },
});
