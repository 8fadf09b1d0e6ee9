/*
 * Shows where the export of one workout stands and offers the step that fits. useStravaExport
 * supplies the state, the busy flag, the error and load; the helpers from exportState turn that
 * state into an address, a text key and the decision whether a press sends. Once there is an
 * address, a link to the activity replaces both the status text and the button. An error is shown
 * below either of them.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { openAddress } from '#/platform/links';
import { activityAddress, pressSends, shownState } from './exportState';
import { useStravaExport } from './useStravaExport';

export const STRAVA_ORANGE = '#FC5200';

/** Sends one workout to Strava, and says how far that is. */
export function StravaExportButton({ workoutId }: { workoutId: Id }) {
  useLocale();
  const theme = useXeltoTheme();
  const { state, busy, error, load } = useStravaExport(workoutId);
  // False until the first press, so the texts aren't marked live for a status that was there
  // before the user did anything.
  const [asked, setAsked] = useState(false);
  // Stays empty until there is something to tell. An error without a state still gets through, so
  // that the button can be used to try again.
  if (!state && !error) return null;
  const address = activityAddress(state);
  // Undefined when there is an error but no state; the status line is then left out and the action
  // below falls to 'check'.
  const shown = state && shownState(state);
  // Busy comes first, so the label shows the running request even while the state is still
  // 'ready'.
  const action = busy ? 'busy' : shown === 'ready' ? 'send' : 'check';

  return (
    <View style={styles.column}>
      {address ? (
        <PressTarget
          accessibilityRole="link"
          onPress={() => void openAddress(address).catch(() => undefined)}
          style={({ pressed }) => pressed && styles.pressed}
        >
          <DataText live={asked} style={[styles.label, { fontFamily: theme.fontBold }]}>
            {t('stravaExport.view')}
          </DataText>
        </PressTarget>
      ) : (
        <>
          {shown && (
            <DataText live={asked} kind="medium" tone="muted">
              {t(`stravaExport.${shown === 'ready' ? 'privacy' : shown}`)}
            </DataText>
          )}
          <PressTarget
            disabled={busy}
            busy={busy}
            onPress={() => {
              setAsked(true);
              // The same button sends or merely checks, and pressSends decides which from the
              // state shown at the moment of the press.
              void load(pressSends(state));
            }}
            style={({ pressed }) => [styles.button, (pressed || busy) && styles.pressed]}
          >
            <DataText style={[styles.label, { fontFamily: theme.fontBold }]}>
              {t(`stravaExport.${action}`)}
            </DataText>
          </PressTarget>
        </>
      )}
      {error && (
        <DataText accessibilityRole="alert" kind="medium" tone="error">
          {t('stravaExport.error')}
        </DataText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  button: {
    alignSelf: 'stretch',
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: STRAVA_ORANGE,
    borderRadius: 22,
  },
  label: { fontSize: 14, lineHeight: 22, textAlign: 'center', color: STRAVA_ORANGE },
  pressed: { opacity: 0.6 },
});
