/*
 * Tells the user why the attempt to reach Garmin's page was stopped, and offers another try or a
 * way out. The parent's reason both opens the sheet and picks its words; a copy of the last one is
 * kept for the time after it turns null.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { LinkingSheet } from './LinkingSheet';

type Reason = 'iran' | 'unavailable';

/**
 * Keys below garminConnection.network, not texts. Each reason needs an entry, as the lookup below
 * has no fallback.
 */
const words = {
  iran: { title: 'title', body: 'body', retry: 'retryWithVpn' },
  unavailable: { title: 'unavailableTitle', body: 'unavailableBody', retry: 'retry' },
} as const;

interface GarminConnectionPreflightModalProps {
  /** Null hides the sheet, which keeps its words while it leaves. */
  reason: Reason | null;
  /** Another attempt runs. */
  busy: boolean;
  onRetry: () => void;
  onClose: () => void;
}

/** Says why Garmin's page can't be reached, and tries again. */
export function GarminConnectionPreflightModal({
  reason,
  busy,
  onRetry,
  onClose,
}: GarminConnectionPreflightModalProps) {
  const theme = useXeltoTheme();
  const [kept, setKept] = useState<Reason>('iran');
  // Setting state while rendering makes React render again at once; the comparison ends that after
  // one round. Null is passed over, so the last reason stays.
  if (reason && reason !== kept) setKept(reason);
  const text = (key: KeyBelow<'garminConnection.network'>) => t(`garminConnection.network.${key}`);
  // When reason goes from unavailable to null, kept still says unavailable and the words don't
  // change. The initial iran is just a filler for a sheet not yet shown.
  const { title, body, retry } = words[reason ?? kept];
  return (
    <LinkingSheet
      visible={reason !== null}
      onClose={onClose}
      closeLabel={text('later')}
      maxHeight="85%"
    >
      <Heading style={styles.title}>{text(title)}</Heading>
      <DataText live="changes" style={[styles.body, { color: theme.textMuted }]}>
        {text(body)}
      </DataText>
      <DSButton
        label={text(busy ? 'checking' : retry)}
        loading={busy}
        onPress={onRetry}
        style={styles.wide}
      />
      <DSButton variant="neutral" label={text('later')} onPress={onClose} style={styles.wide} />
    </LinkingSheet>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 20, lineHeight: 32 },
  body: { fontSize: 15, lineHeight: 26 },
  wide: { width: '100%' },
});
