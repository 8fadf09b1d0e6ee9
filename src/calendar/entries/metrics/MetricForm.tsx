import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { Copy } from '#/design/feature/Copy';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { dayOfDateKey } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { HealthDocumentUploadSheet } from '../../documents/HealthDocumentUploadSheet';
import { EntryDate } from '../EntryDate';
import { useLeaveForm } from '../useLeaveForm';
import { MetricCard } from './MetricCard';
import { shownValue } from './metricValues';
import { TimeChoice } from './TimeChoice';
import { useMetricForm } from './useMetricForm';

/** Records values that were measured together, or has them read from a report. */
export function MetricForm() {
  useLocale();
  const theme = useXeltoTheme();
  const { params, open } = useScreen<'metricForm'>();
  const form = useMetricForm(params?.data?.date);
  useLeaveForm(form, (change) => open('calendar', { change }));
  const [uploading, setUploading] = useState(false);
  const { athleteId, date, time, loading, busy, dirty } = form;
  const isRead = athleteId !== undefined && !loading && !form.error;
  const isEmpty = isRead && form.metrics.length === 0;
  const choose = () => open('SettingMetrics');
  return (
    <>
      <Page
        title={t('native.n258160181669')}
        icon="ion/speedometer-outline"
        whose={athleteId}
        loading={loading || busy}
        error={form.error}
        tryAgain={form.load}
        save={
          isEmpty
            ? undefined
            : {
                label: t('native.n37abec340999'),
                loading: busy,
                disabled: loading,
                onPress: form.save,
              }
        }
      >
        <Row style={styles.when}>
          <DSIconButton
            accessibilityLabel={t('dsControls.metricSettings')}
            icon={<Icon name="ion/settings-outline" size={20} color={theme.text} />}
            onPress={choose}
          />
          <TimeChoice onChange={form.setTime}>
            {(choose) => <Pill icon="ion/time-outline" label={time || '--:--'} onPress={choose} />}
          </TimeChoice>
          <EntryDate date={date} onChange={form.setDate}>
            {(label, choose) => (
              <Pill calendar icon="ion/calendar-outline" label={label} onPress={choose} />
            )}
          </EntryDate>
        </Row>
        <DSButton
          variant="neutral"
          icon={<Icon name="ion/document-text-outline" size={18} color={theme.text} />}
          label={t('native.n614ea20716f9')}
          onPress={() => setUploading(true)}
          style={styles.wide}
        />
        {isEmpty && (
          <View style={styles.empty}>
            <Copy muted>{t('metricForm.noneChosen')}</Copy>
            <DSButton label={t('metricForm.choose')} onPress={choose} />
          </View>
        )}
        {form.metrics.map((metric) => (
          <MetricCard
            key={metric.metric_type_id}
            metric={metric}
            label={metric.name ?? ''}
            value={shownValue(metric, form.entered)}
            onEnter={form.enter}
          />
        ))}
      </Page>
      <HealthDocumentUploadSheet
        visible={uploading}
        userId={athleteId}
        testDateHint={dayOfDateKey(date)}
        // What was typed beside the report is still to be saved.
        onSuccess={(token) => !dirty && form.setSaved(token)}
        onClose={() => setUploading(false)}
      />
    </>
  );
}

interface PillProps {
  icon: IconName;
  label: string;
  /** Holds a date, which takes more room. */
  calendar?: boolean;
  onPress: () => void;
}

function Pill({ icon, label, calendar = false, onPress }: PillProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  return (
    <PressTarget
      onPress={onPress}
      style={({ pressed }) => [
        styles.pill,
        row,
        calendar && styles.date,
        { backgroundColor: pressed ? theme.surface : theme.control },
      ]}
    >
      <Icon name={icon} size={16} color={theme.textMuted} />
      <DataText calendar={calendar} numberOfLines={3} style={[styles.label, { color: theme.text }]}>
        {label}
      </DataText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  wide: { alignSelf: 'stretch' },
  empty: { alignItems: 'center', gap: 12, paddingVertical: 12 },
  when: { gap: 8 },
  pill: { flex: 1, minWidth: 0, gap: 6, paddingHorizontal: 12, borderRadius: 24 },
  date: { flex: 2 },
  label: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
});
