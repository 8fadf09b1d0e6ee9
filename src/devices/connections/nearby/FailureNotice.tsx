/*
 * Shows a failure as a readable text and, where the failure counts as a refusal, a button that
 * leads to the app's settings. The bare code is a separate piece, so a view can also show it
 * without the explanation.
 */
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DataText } from '#/design/text/DataText';
import { dsRadii } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { openAppSettings } from '#/platform/links';
import type { DeviceKind, SyncStage } from '#/shell/chrome/deviceConnections';
import { failureText, isRefusal } from './failureText';

/**
 * Matches the whole code, so DEVICE_BUSY passes, while RING_SYNC or a message with spaces doesn't
 * and is not printed.
 */
const OWN_CODE = /^(IGP|DEVICE)_[A-Z\d_]{1,60}$/;

interface FailureNoticeProps {
  code: string;
  kind: DeviceKind | null;
  stage?: SyncStage;
}

/** Why a search, a connection or a sync failed. Bike computers show the code as well, for support. */
export function FailureNotice({ code, kind, stage }: FailureNoticeProps) {
  const theme = useXeltoTheme();
  // Opening the settings can fail. The rejection is swallowed, so the notice just stays as it is.
  return (
    <View style={[styles.notice, { backgroundColor: theme.surfaceSunken }]}>
      <DataText accessibilityRole="alert" style={[styles.text, { color: theme.errorText }]}>
        {failureText(code, kind, stage)}
      </DataText>
      {isRefusal(code, kind) && (
        <DSButton
          variant="neutral"
          label={t('connections.settings')}
          onPress={() => void openAppSettings().catch(() => undefined)}
        />
      )}
      {kind === 'igp' && OWN_CODE.test(code) && <FailureCode id="nearby-error-code" code={code} />}
    </View>
  );
}

/**
 * The text is selectable, so that a user can copy the code.
 */
export function FailureCode({ id, code }: { id: string; code: string }) {
  const theme = useXeltoTheme();
  return (
    <DataText selectable testID={id} style={[styles.code, { color: theme.textMuted }]}>
      {code}
    </DataText>
  );
}

const styles = StyleSheet.create({
  notice: { gap: 8, padding: 16, borderRadius: dsRadii.r3 },
  text: { fontSize: 14, lineHeight: 24 },
  code: { fontSize: 12, textAlign: 'center' },
});
