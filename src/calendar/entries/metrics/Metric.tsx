import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { Row } from '#/design/Row';
import { DeleteDialog } from '#/design/sheets/DeleteDialog';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { filledAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { dayOfJalali, formatDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import type { MetricRouteParams } from '#/shell/navigation/routeParams';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { presentHealthMetricName } from '#/workout-model/healthMetricNames';
import { MetricTrendsLink } from '../../agenda/MetricTrendsLink';
import { useMayEditEntries } from '../../editRights';
import { useLeaveForm } from '../useLeaveForm';
import { MetricCard } from './MetricCard';
import { isLinkedSet, type MetricRow, shownValue } from './metricValues';
import { useMetricSet } from './useMetricSet';

/** The values that were measured together, to be read, corrected, completed and deleted. */
export function Metric() {
  const { params } = useScreen<'metric'>();
  // What was typed for one set reaches no other.
  return <MetricSet key={params.code} {...params} />;
}

function MetricSet({ code, userId, read, ...when }: MetricRouteParams) {
  const theme = useXeltoTheme();
  const { open } = useScreen<'metric'>();
  const set = useMetricSet(code, userId, read === false);
  const mayEdit = useMayEditEntries(set.owner);
  const isLinked = isLinkedSet(code);
  const editing = set.editing && mayEdit && !isLinked;
  const dirty = editing && Object.keys(set.entered).length > 0;
  useLeaveForm({ dirty, saved: set.deleted }, (change) => open('calendar', { change }));
  return (
    <Page
      title={t('native.n258160181669')}
      icon="ion/speedometer-outline"
      whose={set.owner}
      action={mayEdit && !isLinked && !set.error && <Actions set={set} editing={editing} />}
      loading={set.busy}
      error={set.error}
      tryAgain={set.load}
    >
      <When {...when} />
      {isLinked && <LinkedNotice />}
      <MetricTrendsLink
        style={[styles.trends, { backgroundColor: theme.surfaceRaised }]}
        onPress={() => open('metricTrends', { metric: 'metrics', athleteId: set.owner })}
      />
      <Metrics set={set} editing={editing} />
    </Page>
  );
}

interface PartProps {
  set: ReturnType<typeof useMetricSet>;
  editing: boolean;
}

function Actions({ set, editing }: PartProps) {
  const theme = useXeltoTheme();
  const [asking, setAsking] = useState(false);
  const close = () => setAsking(false);
  const action = (variant: 'primary' | 'danger') =>
    ({ variant, size: 'sm', disabled: set.busy }) as const;
  const color = (variant: string) => filledAction(theme, variant).foreground;
  return (
    <Row style={styles.actions}>
      <DSIconButton
        {...action('primary')}
        accessibilityLabel={t(editing ? 'dsControls.save' : 'common.edit')}
        icon={
          <Icon
            name={editing ? 'ion/checkmark-sharp' : 'ion/pencil-sharp'}
            size={18}
            color={color('primary')}
          />
        }
        onPress={editing ? set.save : set.edit}
      />
      <DSIconButton
        {...action('danger')}
        accessibilityLabel={t('native.n75d34e18e9bc')}
        icon={<Icon name="ion/trash-outline" size={18} color={color('danger')} />}
        onPress={() => setAsking(true)}
      />
      <DeleteDialog
        visible={asking}
        title={t('native.n75d34e18e9bc')}
        question={t('native.ne2746f58dd3b')}
        yes={t('native.n1e8b4a8803c5')}
        onConfirm={() => {
          close();
          void set.remove();
        }}
        onClose={close}
      />
    </Row>
  );
}

type WhenProps = Pick<MetricRouteParams, 'year' | 'month' | 'day' | 'created_at'>;

function When({ created_at, ...jalali }: WhenProps) {
  const theme = useXeltoTheme();
  return (
    <Row style={styles.when}>
      <DataText calendar style={[styles.day, { color: theme.text, fontFamily: theme.fontBold }]}>
        {formatDay(dayOfJalali(jalali))}
      </DataText>
      <DataText style={{ color: theme.textMuted }}>{created_at?.slice(11, 19)}</DataText>
    </Row>
  );
}

function LinkedNotice() {
  const theme = useXeltoTheme();
  return (
    <DSGlassSurface style={[styles.notice, { backgroundColor: theme.surfaceSunken }]}>
      <DataText style={[styles.text, { color: theme.textMuted }]}>
        {t('dailyCheckin.linkedMetrics')}
      </DataText>
    </DSGlassSurface>
  );
}

function Metrics({ set, editing }: PartProps) {
  const { locale } = useLocale();
  const stored = set.metrics.filter(({ unique_code }) => unique_code != null);
  const others = set.metrics.filter(({ unique_code }) => unique_code == null);
  const card = (metric: MetricRow) => (
    <MetricCard
      key={metric.metric_type_id}
      metric={metric}
      label={presentHealthMetricName(metric.name, locale)}
      value={shownValue(metric, set.entered)}
      muted={metric.unique_code == null}
      onEnter={editing ? set.enter : undefined}
    />
  );
  return (
    <>
      {stored.map(card)}
      {stored.length > 0 && others.length > 0 && <Divider label={t('native.n875dfdcf0680')} />}
      {others.map(card)}
    </>
  );
}

function Divider({ label }: { label: string }) {
  const theme = useXeltoTheme();
  const line = <View style={[styles.line, { backgroundColor: theme.hairline }]} />;
  return (
    <Row style={styles.divider}>
      {line}
      <DataText style={[styles.text, { color: theme.textMuted }]}>{label}</DataText>
      {line}
    </Row>
  );
}

const styles = StyleSheet.create({
  actions: { gap: 4 },
  when: { justifyContent: 'space-between', gap: 12 },
  day: { flex: 1, fontSize: 15, lineHeight: 24 },
  trends: { borderRadius: 18 },
  notice: { padding: 14, borderRadius: 18 },
  text: { fontSize: 13, lineHeight: 22 },
  divider: { gap: 12 },
  line: { flex: 1, height: 1 },
});
