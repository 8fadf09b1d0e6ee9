import { StyleSheet, Text, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { numberFontFamily } from '#/design/theme/tokens';
import { timeText } from '#/locale/serverDay';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { type DeviceFileRow, formatBytes, isLocked } from './deviceRows';

const lines: Partial<Record<DeviceFileRow['status'], TextKey>> = {
  queued: 'native.n24e34a81eecd',
  processing: 'native.n0b097095ce7f',
  already_synced: 'native.ndf9ff2a2a242',
};

const marks: Partial<Record<DeviceFileRow['status'], IconName>> = {
  queued: 'ion/time-outline',
  already_synced: 'ion/cloud-done-outline',
  error: 'ion/alert-circle-outline',
};

interface DeviceFileProps {
  row: DeviceFileRow;
  /** Files are going up: nothing can be chosen. */
  running: boolean;
  onToggle: () => void;
  onRetry: () => void;
}

/** One file of the device: whether it goes up, and what became of it. */
export function DeviceFile({ row: file, running, onToggle, onRetry }: DeviceFileProps) {
  const theme = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  const { name, size, lastModified, status, selected, error } = file;
  const locked = isLocked(file);
  const line = lines[status];
  const written = lastModified ? timeText(lastModified) : '';
  return (
    <View
      style={[styles.row, row, { borderBottomColor: theme.hairline, opacity: locked ? 0.5 : 1 }]}
    >
      <PressTarget
        accessibilityRole="checkbox"
        accessibilityLabel={name}
        value={[written, formatBytes(size), line && t(line), status === 'error' && error]}
        checked={selected}
        disabled={running || locked}
        onPress={onToggle}
        style={[styles.choice, row]}
      >
        <View style={styles.box}>
          {!locked && (
            <Icon
              name={selected ? 'ion/checkbox' : 'ion/square-outline'}
              size={22}
              color={selected ? theme.accentText : theme.textMuted}
            />
          )}
        </View>
        <View style={styles.words}>
          {/* As the device has it, though it may look like a date. */}
          <Text
            numberOfLines={1}
            style={[styles.name, { color: theme.text, textAlign, fontFamily: numberFontFamily() }]}
          >
            {name}
          </Text>
          <Row style={styles.facts}>
            {[written, '•', formatBytes(size)].map((fact) => (
              <DataText key={fact} style={[styles.line, { color: theme.textSubtle }]}>
                {fact}
              </DataText>
            ))}
          </Row>
          {line && <DataText style={[styles.line, { color: theme.textMuted }]}>{t(line)}</DataText>}
          {status === 'error' && (
            <DataText live numberOfLines={2} style={[styles.line, { color: theme.errorText }]}>
              {error}
            </DataText>
          )}
        </View>
      </PressTarget>
      {status === 'error' && !running ? (
        <PressTarget
          accessibilityLabel={t('native.n8ea79cd585d1')}
          onPress={onRetry}
          style={[styles.retry, row]}
        >
          <Icon name="ion/refresh" size={20} color={theme.errorText} />
          <DataText style={[styles.line, { color: theme.errorText }]}>
            {t('native.n8ea79cd585d1')}
          </DataText>
        </PressTarget>
      ) : (
        <View style={styles.end}>
          <Mark status={status} />
        </View>
      )}
    </View>
  );
}

function Mark({ status }: { status: DeviceFileRow['status'] }) {
  const theme = useXeltoTheme();
  if (status === 'uploading' || status === 'processing') {
    return <NmActivityIndicator color={theme.textMuted} />;
  }
  const name = marks[status];
  const color = status === 'error' ? theme.errorText : theme.textMuted;
  return name && <Icon name={name} size={20} color={color} />;
}

const styles = StyleSheet.create({
  row: { alignItems: 'center', borderBottomWidth: StyleSheet.hairlineWidth },
  choice: { flex: 1, minWidth: 0, gap: 10, paddingVertical: 8 },
  box: { width: 24 },
  words: { flex: 1, minWidth: 0 },
  name: { fontSize: 14, lineHeight: 22, writingDirection: 'ltr' },
  facts: { gap: 5 },
  line: { fontSize: 12, lineHeight: 19 },
  retry: { gap: 5, alignItems: 'center' },
  end: { width: 48, alignItems: 'center' },
});
