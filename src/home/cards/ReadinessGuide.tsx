/*
 * Explains readiness in a bottom sheet. It opens with a verdict on today's balance if all factors
 * are there, or else with the list of those missing, and goes on with texts that are the same for
 * everyone. The sheet keeps no state: the caller holds visible and changes it in onClose, which
 * the button and the sheet share.
 */
import { StyleSheet, View } from 'react-native';
import type { Numeric, Readiness } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { balanceMessage, missingFactors } from './readiness';

interface ReadinessGuideProps {
  visible: boolean;
  today: Readiness;
  /**
   * Read only when no factor is missing; otherwise the sheet makes no use of it.
   */
  tsb?: Numeric | null;
  onClose: () => void;
}

/** What readiness is made of, and what today's says. */
export function ReadinessGuide({ visible, today, tsb, onClose }: ReadinessGuideProps) {
  const theme = useXeltoTheme();
  // An empty list is the sign that the day is complete, and decides which of the two openings is
  // shown.
  const missing = missingFactors(today);
  // The names are translated one by one and joined with commas, then put into the sentence on
  // missing factors as a single piece.
  const factors = missing.map((name) => t(`readinessWearables.factors.${name}`)).join(', ');
  const text = [styles.text, { color: theme.text }];
  const note = [styles.note, { color: theme.textMuted }];
  return (
    <DSBottomSheet
      visible={visible}
      title={t('native.n4401777f8ed9')}
      footer={
        <DSButton label={t('native.nb90ffe172b6d')} onPress={onClose} style={styles.button} />
      }
      onClose={onClose}
    >
      <View style={styles.body}>
        {missing.length === 0 ? (
          <DataText style={text}>{t(balanceMessage(tsb))}</DataText>
        ) : (
          <>
            <DataText style={text}>{t('readinessWearables.completeDataRequired')}</DataText>
            <DataText style={note}>{t('readinessWearables.missingFactors', { factors })}</DataText>
          </>
        )}
        <DataText style={text}>{t('readinessWearables.connectRecovery')}</DataText>
        <DataText style={text}>{t('readinessWearables.intro')}</DataText>
        <DataText style={text}>{t('native.nf011d185b81c')}</DataText>
        <DataText style={note}>{t('native.nfa3b7fc4a995')}</DataText>
      </View>
    </DSBottomSheet>
  );
}

/**
 * With flex 1 the button takes the free width of the footer.
 */
const styles = StyleSheet.create({
  body: { gap: 12, paddingVertical: 8 },
  text: { fontSize: 14, lineHeight: 24 },
  note: { fontSize: 12, lineHeight: 20 },
  button: { flex: 1 },
});
