/*
 * Shows the state of an FTP offer: being checked, ready to apply, applied or failed. The props are
 * exactly what useFtpOffer returns, so a caller can spread the hook's result into it, and applying
 * goes back through the same hook. With no offer, no check and no failure it draws nothing.
 */
import { StyleSheet, View } from 'react-native';
import type { FtpRecommendation } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { dsColors } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { positiveNumber } from '#/workout-model/numbers';
import type { useFtpOffer } from './useFtpOffer';

/** The FTP that a workout suggests, or has led to. */
export function FtpBlock({
  offer,
  checking,
  failure,
  applying,
  applyFtp,
}: ReturnType<typeof useFtpOffer>) {
  const theme = useXeltoTheme();
  if (!offer && !checking && !failure) return null;
  const dark = theme.name === 'dark';
  // An applied offer gets the green ground and the check mark. Any other state has the neutral
  // look, and of those only ready brings the button. The offer may still be missing here, while it
  // is checked or after a failure.
  const applied = offer?.status === 'applied';
  const done = dark ? '#183B34' : '#DDF5E9';
  const values = offer && valuesOf(offer);
  const small = [styles.small, { color: theme.textMuted }];
  return (
    <Row style={[styles.block, { backgroundColor: applied ? done : theme.surfaceSunken }]}>
      <Icon
        name={applied ? 'ion/checkmark-circle-outline' : 'mci/lightning-bolt-outline'}
        size={20}
        color={applied ? (dark ? dsColors.lime500 : theme.successText) : '#F4B942'}
      />
      <View style={styles.words}>
        <DataText kind="smallLoose" bold>
          {t(applied ? 'native.n3ae8a553fe70' : 'native.ncab5b8d5541a')}
        </DataText>
        {checking && <DataText style={small}>{t('native.n25384e522776')}</DataText>}
        {values && <DataText style={[small, styles.values]}>{values}</DataText>}
        {failure && (
          <DataText accessibilityRole="alert" style={[styles.small, { color: theme.errorText }]}>
            {t(failure)}
          </DataText>
        )}
      </View>
      {offer?.status === 'ready' && (
        <DSButton
          size="xs"
          label={t('native.n33fefce6f07e')}
          loading={applying}
          onPress={() => void applyFtp()}
        />
      )}
    </Row>
  );
}

/** "250 W → 262 W", from the FTP that was or still is the athlete's. */
function valuesOf(offer: FtpRecommendation): string | undefined {
  // Without a usable proposal there is no line at all, not half of one. The earlier value is less
  // strict: if it is null or undefined, MISSING takes its place, as in "MISSING W → 262 W" with
  // the sign that it stands for.
  const next = positiveNumber(offer.proposed_ftp_watts);
  if (next === null) return undefined;
  const before = offer.status === 'applied' ? offer.previous_ftp_watts : offer.current_ftp_watts;
  return `${before ?? MISSING} W → ${next} W`;
}

/**
 * The values run from left to right even in a right-to-left language, otherwise the arrow could
 * seem to lead from the new FTP to the old one.
 */
const styles = StyleSheet.create({
  block: {
    minHeight: 56,
    gap: 10,
    marginBottom: 10,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 14,
  },
  words: { flex: 1, minWidth: 0 },
  small: { fontSize: 12, lineHeight: 19 },
  values: { writingDirection: 'ltr' },
});
