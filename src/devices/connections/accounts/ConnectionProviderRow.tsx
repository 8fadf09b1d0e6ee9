/*
 * Draws one line of the account list: logo, name, a state text when linked, and a button whose
 * label, colours and handler follow from connected. The row holds no state of its own: the parent
 * passes in connected, disabled and disconnecting, and hears of presses through onConnect and
 * onDisconnect. While this account is being worked on the button shows a spinner; while another
 * one is, it is merely dimmed. A linked Strava account gets a second press target below, which
 * calls onConnect again.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { ConnectionBrandLogo } from './ConnectionBrandLogo';
import type { ConnectionApp } from './catalogue';

/**
 * Fill and border of the linking button in both themes, and the state text in the dark theme;
 * otherwise that text takes accentText.
 */
const LIME = '#B6FF2E';
/**
 * Widths up to and including this one get the smaller button: 360 gives 96, 361 gives 108.
 */
const NARROW = 360;

interface ConnectionProviderRowProps {
  app: Pick<ConnectionApp, 'key' | 'label'>;
  connected: boolean;
  /**
   * Also called for an account that is already linked, by Strava's permissions link, so a handler
   * must not assume an unlinked one.
   */
  onConnect: () => void;
  onDisconnect: () => void;
  /** This account is being linked or unlinked. */
  disconnecting?: boolean;
  /** Another one is. */
  disabled?: boolean;
  isLast?: boolean;
}

/** One account with the button that links or unlinks it. */
export function ConnectionProviderRow({
  app,
  connected,
  onConnect,
  onDisconnect,
  disconnecting = false,
  disabled = false,
  isLast = false,
}: ConnectionProviderRowProps) {
  const theme = useXeltoTheme();
  const narrow = useWindowDimensions().width <= NARROW;
  // Shared by the label and the spinner that replaces it. The linking button is lime in either
  // theme, so its text is a fixed dark grey and not a theme colour.
  const colour = connected ? theme.errorText : '#232323';
  const line = { borderBottomColor: theme.hairline, borderBottomWidth: StyleSheet.hairlineWidth };
  return (
    <View style={[styles.row, !isLast && line]}>
      <View style={styles.line}>
        <ConnectionBrandLogo brand={app.key} />
        <View style={styles.words}>
          <DataText
            numberOfLines={2}
            style={[styles.label, { color: theme.text, fontFamily: theme.fontBold }]}
          >
            {app.label}
          </DataText>
          {connected && (
            <DataText
              style={[styles.state, { color: theme.name === 'dark' ? LIME : theme.accentText }]}
            >
              {t('native.n490a4c57bf7a')}
            </DataText>
          )}
        </View>
        <PressTarget
          accessibilityLabel={t(connected ? 'native.n13876aab128e' : 'native.n6d8e33ccddb8', {
            p0: app.label,
          })}
          disabled={disabled}
          busy={disconnecting}
          onPress={connected ? onDisconnect : onConnect}
          style={[
            styles.button,
            { width: narrow ? 96 : 108, opacity: disabled || disconnecting ? 0.6 : 1 },
            connected ? { borderColor: theme.hairline } : styles.connect,
          ]}
        >
          {disconnecting ? (
            <NmActivityIndicator color={colour} />
          ) : (
            <DataText style={[styles.action, { color: colour, fontFamily: theme.fontBold }]}>
              {t(connected ? 'native.nbd8fd596878d' : 'native.n606af07c67cb')}
            </DataText>
          )}
        </PressTarget>
      </View>
      {connected && app.key === 'strava' && (
        <PressTarget
          accessibilityRole="link"
          disabled={disconnecting || disabled}
          onPress={onConnect}
          style={styles.link}
        >
          <DataText kind="mediumTight" tone="muted" style={styles.linkText}>
            {t('stravaExport.permissions')}
          </DataText>
        </PressTarget>
      )}
    </View>
  );
}

/**
 * With minWidth 0 the words can shrink and wrap beside the button's fixed width. The button style
 * sets no border colour: the row adds it, from connect or from the theme's hairline.
 */
const styles = StyleSheet.create({
  row: { paddingHorizontal: 12, paddingVertical: 10 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  label: { fontSize: 15, lineHeight: 22, textAlign: 'left' },
  state: { fontSize: 12, lineHeight: 19, textAlign: 'left' },
  button: { borderWidth: 1, borderRadius: 14, paddingHorizontal: 6 },
  connect: { backgroundColor: LIME, borderColor: LIME },
  action: { fontSize: 13, lineHeight: 20, textAlign: 'center' },
  link: { alignSelf: 'stretch', alignItems: 'stretch', minHeight: 44 },
  linkText: { textDecorationLine: 'underline' },
});
