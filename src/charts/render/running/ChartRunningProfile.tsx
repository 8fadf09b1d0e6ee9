/*
 * Shows a runner's profile for a date range, with buttons that choose how efforts are rated. The
 * hook delivers an outcome: none yet means loading, a record is drawn, and a problem is put into
 * words beside a button that tries again. The chosen view is held here, above the record, so it
 * outlasts a change of range.
 */
import { StyleSheet, View } from 'react-native';
import { Action } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { Row } from '#/design/Row';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { useCardChoice } from '../card/cardChoices';
import { RUNNING_PROFILE_VIEWS, type RunningProfileView } from './profile';
import { RunningRecord } from './RunningRecord';
import { type ProfileRange, useRunningProfile } from './useRunningProfile';

interface ChartRunningProfileProps {
  dateRange: ProfileRange;
  /** The profile, where it came with the chart. */
  initialData?: unknown;
}

/** The best speeds of a runner over times from seconds to an hour. */
export function ChartRunningProfile({ dateRange, initialData }: ChartRunningProfileProps) {
  const { locale } = useLocale();
  // A change of view only rates the loaded record differently; it is no part of what the hook asks
  // for.
  const [view, setView] = useCardChoice<RunningProfileView>('view', 'world');
  const { athleteId, scope, outcome, retry } = useRunningProfile(dateRange, initialData);
  return (
    // Its texts are in the language.
    <View key={locale} style={styles.chart}>
      <Row style={styles.views}>
        {RUNNING_PROFILE_VIEWS.map((each) => (
          <View key={each} style={styles.view}>
            <Action
              label={t(`charts.runningProfile.views.${each}`)}
              selected={each === view}
              onPress={() => setView(each)}
            />
          </View>
        ))}
      </Row>
      <LoadingContent
        loading={!outcome}
        renderContent={() => {
          // The scope names athlete, range and try. As the key it gives a new record a fresh
          // component, so an effort picked from the former one doesn't stay open.
          if (outcome?.record) {
            return (
              <RunningRecord
                key={scope}
                record={outcome.record}
                view={view}
                athleteId={athleteId}
              />
            );
          }
          // The problem's name is also the name of its text, so each new problem needs a text
          // under charts.runningProfile.
          return (
            <View style={styles.problem}>
              <Copy>{t(`charts.runningProfile.${outcome?.problem ?? 'error'}`)}</Copy>
              <Action label={t('charts.runningProfile.retry')} onPress={retry} />
            </View>
          );
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { gap: 12 },
  views: { flexWrap: 'wrap', gap: 8 },
  view: { flexGrow: 1, flexBasis: '45%' },
  problem: { gap: 12 },
});
