/*
 * Draws a card with a heading, a line of text and a button that calls onLibrary. ChartsScreen puts
 * it in the list's empty place on the dashboard, once loading is over and the chosen range has no
 * fault.
 */
import { StyleSheet } from 'react-native';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { DSButton } from '#/design/controls/DSButton';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

/** An empty dashboard leads to the library. */
export function NoCharts({ onLibrary }: { onLibrary: () => void }) {
  // Renamed to the names of style properties, so that both go straight into the style below.
  const { textMuted: color, fontRegular: fontFamily } = useXeltoTheme();
  return (
    <ChartNeuCard>
      <Heading kind="title">{t('native.n2893591d9f48')}</Heading>
      <DataText style={[styles.text, { color, fontFamily }]}>{t('native.n80b355b7620f')}</DataText>
      <DSButton label={t('native.n3391d75a66c0')} onPress={onLibrary} />
    </ChartNeuCard>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: 12, lineHeight: 20 },
});
