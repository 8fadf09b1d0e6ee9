/*
 * Offers the sources of a metric as pills and names the one in use. The stored choice and the
 * shown source are separate props because they can part: without a choice the first source is
 * shown, and a choice without data shows none.
 */
import { StyleSheet, View } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { HealthSeries } from './healthTrends';
import { sourceName, sourceOptions } from './seriesNames';

interface SourcePickerProps {
  sources: readonly HealthSeries[];
  shown: HealthSeries | undefined;
  /** The id of the stored choice. */
  chosen: string | undefined;
  onChoose: (id: string) => void;
}

/** Where the values of a metric come from. */
export function SourcePicker({ sources, shown, chosen, onChoose }: SourcePickerProps) {
  const theme = useXeltoTheme();
  const muted = [styles.text, { color: theme.textMuted }];
  // The shown source is marked first, then the stored id, for which sourceOptions adds an entry
  // when its source is gone. So the marked pill doesn't jump to a source that nobody chose, and
  // the last text tells why no values appear.
  return (
    <View style={styles.picker}>
      <Heading style={styles.title}>{t('health.source')}</Heading>
      <DSSegmented
        scrollable
        appearance="pill"
        accessibilityLabel={t('health.source')}
        options={sourceOptions(sources, chosen)}
        value={shown?.id ?? chosen ?? ''}
        onChange={onChoose}
      />
      {shown && <DataText style={muted}>{sourceName(shown)}</DataText>}
      <DataText style={muted}>{t('health.saved')}</DataText>
      {!shown && chosen && (
        <DataText live style={[styles.text, { color: theme.text, fontFamily: theme.fontBold }]}>
          {t('health.sourcesMissing')}
        </DataText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: 8 },
  title: { fontSize: 16, lineHeight: 26 },
  text: { fontSize: 13, lineHeight: 22 },
});
