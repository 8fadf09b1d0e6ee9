/*
 * Lays a spinner over the parent, with a message, a detail line and a progress bar where they are
 * given. The outer view is a single status for assistive technology, labelled with the message or,
 * where that is missing or empty, with the general loading text. On web that status carries the
 * announcement; elsewhere a live text does, either the visible message or, inside AfterMoment, an
 * unseen loading text.
 */
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { AfterMoment } from '../motion/AfterMoment';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';
import { NmLoader } from './NmLoader';
import { XeltoProgressBar } from './XeltoProgressBar';

interface NmLoadingOverlayProps {
  message?: string;
  detail?: string;
  /** In percent, where it is known. */
  progress?: number;
  /** "inline" covers a panel, "page" a whole screen. */
  variant?: 'page' | 'inline';
  style?: StyleProp<ViewStyle>;
}

/** Covers its parent while that loads; what lies behind stays visible. */
export function NmLoadingOverlay({
  message,
  detail,
  progress,
  variant = 'page',
  style,
}: NmLoadingOverlayProps) {
  const theme = useXeltoTheme();
  // Stands in for a missing label, is what the unseen live text says, and is what the message is
  // compared with: a message equal to it isn't drawn, as the spinner shows that already.
  const loading = t('dsControls.loading');
  // Without a progress this is NaN, which survives the rounding and fails the finite check below,
  // so no bar is drawn. A progress of 0 is kept and draws an empty bar; 41.6 gives 42 for both the
  // bar and its label.
  const percent = Math.round(progress ?? Number.NaN);
  const page = variant === 'page';
  return (
    <View
      accessible
      role="status"
      accessibilityLabel={message || loading}
      aria-busy
      style={[styles.overlay, style]}
    >
      <View style={[styles.column, { maxWidth: page ? 320 : 280 }]}>
        <NmLoader decorative size={page ? 'lg' : 'sm'} />
        {message && message !== loading ? (
          // Browsers say the status around it.
          <DataText
            live={Platform.OS !== 'web'}
            style={[styles.message, { color: theme.text, fontFamily: theme.fontBold }]}
          >
            {message}
          </DataText>
        ) : (
          Platform.OS !== 'web' && (
            <AfterMoment>
              <DataText live style={styles.unseen}>
                {loading}
              </DataText>
            </AfterMoment>
          )
        )}
        {detail && (
          <DataText kind="mediumTight" tone="subtle" style={styles.detail}>
            {detail}
          </DataText>
        )}
        {Number.isFinite(percent) && (
          <XeltoProgressBar
            animated
            value={percent}
            valueLabel={`${percent}%`}
            accessibilityLabel={message || loading}
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: {
    ...StyleSheet.absoluteFill,
    zIndex: 100,
    elevation: 100,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 16,
  },
  column: { width: '100%', alignItems: 'center', gap: 12 },
  // Said, not shown. What has no colour is still there for Android, unlike what has no opacity.
  unseen: { position: 'absolute', color: 'transparent' },
  message: { fontSize: 16, textAlign: 'center' },
  detail: { textAlign: 'center' },
});
