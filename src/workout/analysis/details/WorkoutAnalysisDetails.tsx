import { type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { cardStyle } from '../cardStyle';

type DetailsTab = 'stats' | 'laps' | 'splits' | 'peaks';

interface WorkoutAnalysisDetailsProps {
  statistics: ReactNode;
  laps: ReactNode;
  /** Without it there is no tab of them. */
  splits?: ReactNode;
  peaks: ReactNode;
  /** Names what is selected; nothing while the whole workout is shown. */
  selected?: string;
  /** Of the first tab, in place of its own label. */
  statsTitle?: string;
  /** Asks for the whole workout. */
  onClear: () => void;
  /** Each new number, other than 0, brings the statistics forward. */
  statsRequest?: number;
  onLayout?: (event: LayoutChangeEvent) => void;
}

/** The figures of a workout or of a stretch of it, and the lists that stretches are chosen from. */
export function WorkoutAnalysisDetails({
  selected,
  statsTitle,
  onClear,
  statsRequest = 0,
  onLayout,
  ...contents
}: WorkoutAnalysisDetailsProps) {
  useLocale();
  const theme = useXeltoTheme();
  const [tab, setTab] = useState<DetailsTab>('stats');
  const [answered, setAnswered] = useState(0);
  if (statsRequest !== answered) {
    setAnswered(statsRequest);
    if (statsRequest) setTab('stats');
  }
  const shown = tab === 'splits' && !contents.splits ? 'peaks' : tab;
  const { statistics: stats, laps, splits, peaks } = contents;
  const options: { value: DetailsTab; label: string }[] = [
    { value: 'stats', label: statsTitle || t('analysisLayout.statistics') },
    { value: 'laps', label: t('analysisLayout.laps') },
    ...(splits ? [{ value: 'splits' as const, label: t('runningSplits.tab') }] : []),
    { value: 'peaks', label: t('analysisLayout.peaks') },
  ];
  return (
    <DSGlassSurface entrance onLayout={onLayout} style={cardStyle(theme)}>
      <Heading kind="title">{t('analysisLayout.details')}</Heading>
      {selected && (
        <Row style={styles.selected}>
          <DataText kind="smallLoose" tone="muted" style={styles.name}>
            {selected}
          </DataText>
          <PressTarget hitSlop={8} onPress={onClear} style={styles.whole}>
            <DataText kind="smallLoose" tone="accent" bold style={styles.name}>
              {t('analysisLayout.whole')}
            </DataText>
          </PressTarget>
        </Row>
      )}
      <DSSegmented size="sm" options={options} value={shown} onChange={setTab} />
      {{ stats, laps, splits, peaks }[shown]}
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  selected: { justifyContent: 'space-between', gap: 8 },
  name: { flexShrink: 1 },
  whole: { flexShrink: 0 },
});
