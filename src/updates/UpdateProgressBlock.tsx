/*
 * Draws one download report as a caption, a percentage, a bar and a byte count. A null percent
 * turns the figure into a dash and the bar into a spinner, while the byte line goes by
 * contentLength alone. It keeps no state of its own, so a new progress object simply redraws it.
 */
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { type DownloadProgress, formatBytes } from './apkDownload';

export function UpdateProgressBlock({ progress }: { progress: DownloadProgress }) {
  const theme = useXeltoTheme();
  const { bytesWritten, contentLength, percent } = progress;
  // Null must be told apart from 0: a download at 0 percent still gets its bar, empty, and a value
  // for screen readers. With 512 of 1024 bytes percent is 50 and the bar is half full.
  const known = percent !== null;
  const caption = t('native.n931de6286dc6');
  // Zero bytes come back as a dash, not as "0 B".
  const written = formatBytes(bytesWritten);
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={caption}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={known ? Math.round(percent) : undefined}
      style={styles.block}
    >
      <Row style={styles.line}>
        <DataText kind="large">{caption}</DataText>
        <DataText kind="large" tone="accent">
          {known ? `${Math.round(percent)}%` : '—'}
        </DataText>
      </Row>
      {known ? (
        <View style={[styles.track, { backgroundColor: theme.surfaceSunken }]}>
          <View
            style={[
              styles.fill,
              { width: `${clamp(percent, 0, 100)}%`, backgroundColor: theme.accent },
            ]}
          />
        </View>
      ) : (
        <NmActivityIndicator size="small" />
      )}
      <DataText kind="smallTight" tone="subtle" style={styles.bytes}>
        {contentLength > 0 ? `${written} / ${formatBytes(contentLength)}` : written}
      </DataText>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 8 },
  line: { justifyContent: 'space-between', gap: 12 },
  track: { height: 7, borderRadius: 4, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: 4 },
  bytes: { writingDirection: 'ltr', textAlign: 'left' },
});
