/*
 * Shown in place of a card's content after a failed load: a live line of error text above a small
 * button that calls the onRetry it is given. It keeps no state, so the owner of the load must
 * start the new read and take this view away.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

/** What a card shows when it couldn't load what belongs in it. */
export function CardFailure({ onRetry }: { onRetry: () => void }) {
  // The muted colour and the side that the text keeps to come from hooks, so they follow the theme
  // and the layout of the moment, while the style sheet below holds just fixed sizes.
  const { textMuted } = useXeltoTheme();
  const { textAlign } = useAppLayout();
  return (
    <View style={styles.failure}>
      <DataText live style={[styles.text, { color: textMuted, textAlign }]}>
        {t('fitnessProgress.error')}
      </DataText>
      <DSButton
        variant="secondary"
        size="sm"
        label={t('fitnessProgress.retry')}
        onPress={onRetry}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  failure: { gap: 12, paddingVertical: 16 },
  text: { fontSize: 12, lineHeight: 20 },
});
