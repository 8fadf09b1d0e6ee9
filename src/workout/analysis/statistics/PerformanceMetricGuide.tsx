import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { CentredPanel } from '#/design/sheets/CentredPanel';
import { SheetCross } from '#/design/sheets/SheetCross';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { StatGuideKey } from './performanceFields';

export interface GuidedMetric {
  key: StatGuideKey;
  title: string;
  value: string;
}

interface PerformanceMetricGuideProps {
  /** The guide is open while there is one. */
  metric?: GuidedMetric;
  onClose: () => void;
}

/** What a figure means, and how to read it. */
export function PerformanceMetricGuide({ metric, onClose }: PerformanceMetricGuideProps) {
  const theme = useXeltoTheme();
  // It stays while the guide goes.
  const [shown, setShown] = useState(metric);
  if (metric && metric !== shown) setShown(metric);
  const words = (name: 'description' | 'interpretation') => (
    <DataText style={[styles.words, { color: theme.textMuted }]}>
      {shown && t(`performanceGuide.metrics.${shown.key}.${name}`)}
    </DataText>
  );
  return (
    <CentredPanel
      visible={metric !== undefined}
      onRequestClose={onClose}
      closeLabel={null}
      scrimColor="#0000007A"
      maxWidth={460}
      style={styles.panel}
    >
      <View style={[styles.strip, { backgroundColor: theme.accentText }]} />
      {shown && (
        <FormScrollView contentContainerStyle={styles.body}>
          <Row style={styles.head}>
            <DataText style={[styles.eyebrow, { color: theme.textSubtle }]}>
              {t('performanceGuide.eyebrow')}
            </DataText>
            <SheetCross label={t('performanceGuide.close')} onClose={onClose} />
          </Row>
          <Heading style={styles.title}>{shown.title}</Heading>
          <DataText style={[styles.value, { color: theme.accentText, fontFamily: theme.fontBold }]}>
            {shown.value}
          </DataText>
          {words('description')}
          <Heading style={styles.question}>{t('performanceGuide.interpretation')}</Heading>
          {words('interpretation')}
        </FormScrollView>
      )}
    </CentredPanel>
  );
}

const styles = StyleSheet.create({
  panel: { maxHeight: '85%' },
  strip: { height: 4 },
  body: { gap: 8, padding: 20, paddingTop: 8 },
  head: { justifyContent: 'space-between', gap: 8 },
  eyebrow: { flexShrink: 1, fontSize: 11, lineHeight: 18 },
  title: { fontSize: 18, lineHeight: 28 },
  value: { fontSize: 28, lineHeight: 42 },
  question: { marginTop: 8, fontSize: 14, lineHeight: 22 },
  words: { fontSize: 13, lineHeight: 22 },
});
