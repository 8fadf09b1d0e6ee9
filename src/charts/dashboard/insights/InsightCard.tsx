import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { useChartCardTheme } from '#/charts/render/card/chartCardTheme';
import { DSButton } from '#/design/controls/DSButton';
import { Copy } from '#/design/feature/Copy';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { ChartText } from '#/design/text/ChartText';
import { t } from '#/locale/translate';
import type { ExplainedInsight, PerformanceInsight } from './types';

interface InsightCardProps {
  type: ExplainedInsight;
  /** In place of the button that explains the card. */
  actions?: ReactNode;
  /** The card comes in once it has something to show. */
  ready?: boolean;
  children: ReactNode;
}

export const insightTitle = (type: PerformanceInsight): string =>
  t(`charts.library.types.${type}.title`);

/** The frame of an analysis card. */
export function InsightCard({ type, actions, ready, children }: InsightCardProps) {
  const card = useChartCardTheme();
  return (
    <ChartNeuCard raised="raised" entranceReady={ready}>
      <Row style={styles.header}>
        <ChartText accessibilityRole="header" style={[card.title, styles.title]}>
          {insightTitle(type)}
        </ChartText>
        {actions ?? <InsightGuide type={type} />}
      </Row>
      <View style={styles.body}>{children}</View>
    </ChartNeuCard>
  );
}

export const InsightGuideTexts = ({ type }: { type: ExplainedInsight }) =>
  t(`charts.insightGuides.${type}`)
    .split('\n')
    .map((line) => <Copy key={line}>{line}</Copy>);

/** Explains what the figures of a card mean. */
function InsightGuide({ type }: { type: ExplainedInsight }) {
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  const title = t('native.nd0755afa5c46', { p0: insightTitle(type) });
  return (
    <>
      <ChartIconButton
        name="ion/information-circle-outline"
        label={title}
        onPress={() => setOpen(true)}
      />
      <DSBottomSheet
        visible={open}
        onClose={close}
        title={title}
        footer={
          <DSButton label={t('native.nb90ffe172b6d')} onPress={close} style={styles.understood} />
        }
      >
        <View style={styles.texts}>
          <InsightGuideTexts type={type} />
        </View>
      </DSBottomSheet>
    </>
  );
}

const styles = StyleSheet.create({
  header: { gap: 8 },
  title: { flex: 1 },
  body: { gap: 10 },
  texts: { gap: 8, paddingVertical: 8 },
  understood: { flex: 1 },
});
