/*
 * Shows a one-row notice about the state of syncing, or nothing if there is none to tell of. It
 * derives a title from the flags in `figures` and from `igp.restorable`, then picks the icon and
 * second line to match. Pressing it opens the device kind that `noticeKind` chooses from the same
 * data.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { dsRadii } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { noticeKind } from './figures';
import type { Panel } from './usePanel';

/** Tells of a sync that runs, waits or has ended, and leads to it. */
export function SyncNotice({ panel }: { panel: Panel }) {
  const theme = useXeltoTheme();
  const { row, chevronForwardIcon } = useAppLayout();
  const { devices, figures, kind, openKind } = panel;
  const { anyBusy, jobBusy, ringBusy, finished } = figures;
  // Only an `igp` sync can count as unfinished here; Garmin and the ring have no part in it.
  const isUnfinished = devices.igp.restorable;
  // This return has to stay below the hooks, since React needs them to run in the same order on
  // every render.
  if (!jobBusy && !ringBusy && !isUnfinished && !finished) return null;
  // A restorable sync outweighs `finished`. With both true and nothing busy, the title is
  // "unfinished" and the pause icon shows, not the check mark.
  const isComplete = finished && !isUnfinished;
  // Work in progress comes first, so the spinner and "syncing" replace an older result until
  // `anyBusy` is false again.
  const title = anyBusy ? 'syncing' : isComplete ? 'complete' : 'unfinished';
  return (
    <PressTarget
      accessibilityLabel={t('nearby.notice.view')}
      value={t(`nearby.notice.${title}`)}
      onPress={() => openKind(noticeKind(devices, figures, kind))}
      style={[styles.notice, row, { backgroundColor: theme.surfaceSunken }]}
    >
      {anyBusy ? (
        <NmActivityIndicator />
      ) : (
        <Icon
          name={isUnfinished ? 'ion/pause-circle-outline' : 'ion/checkmark-circle-outline'}
          size={24}
          color={isUnfinished ? theme.text : theme.successText}
        />
      )}
      <View style={styles.words}>
        <DataText style={{ color: theme.text, fontFamily: theme.fontBold }}>
          {t(`nearby.notice.${title}`)}
        </DataText>
        <DataText kind="mediumTight" tone="muted">
          {t(isComplete && !anyBusy ? 'nearby.notice.result' : 'nearby.notice.tap')}
        </DataText>
      </View>
      <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textMuted} />
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  notice: {
    minHeight: 64,
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: dsRadii.r3,
  },
  words: { flex: 1 },
});
