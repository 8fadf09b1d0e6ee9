/*
 * Turns the panel's state for one device into notices, progress, a failure text and option
 * buttons. DeviceView works out whether there is progress to show and which failure code counts,
 * then hands the panel to the notice for the device's kind. The IGP and Garmin notices also name
 * the athlete who receives the files and word their counts through the same helper. Nothing is
 * stored here, so a change in the panel is all that changes the view.
 */
import { StyleSheet, View } from 'react-native';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { dsRadii } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import {
  type DeviceSyncJob,
  deviceSyncBusy,
  type SyncRecipient,
} from '#/shell/chrome/deviceConnections';
import { ActionButton } from './ActionButton';
import { deviceIcon } from './deviceIcon';
import { FailureCode, FailureNotice } from './FailureNotice';
import { Mark } from './Mark';
import { SyncProgress } from './SyncProgress';
import { optionActions } from './screenActions';
import type { Panel } from './usePanel';

/** One device: what it brings, how its sync stands and what went wrong. */
export function DeviceView({ panel }: { panel: Panel }) {
  const { devices, figures, kind, error, optionsOpen } = panel;
  const { garmin, igp, ring } = devices;
  const isRing = kind === 'ring';
  // A ring is judged by its own fields: busy, processed once, or failed. For the other kinds,
  // every job phase except `idle` counts as progress.
  const showsProgress = isRing
    ? figures.ringBusy || ring.processedAt !== null || ring.syncFailed
    : figures.job.phase !== 'idle';
  // For a ring, a reported error comes before a failed sync. A sync that failed without an error
  // gets the code `RING_SYNC`, so that there is still something to explain.
  const ownError = {
    garmin: garmin.error,
    igp: igp.job.error,
    ring: ring.error ?? (ring.syncFailed ? 'RING_SYNC' : undefined),
  };
  // An error of the panel itself hides the device's own. The device is asked only when the panel's
  // error is null or undefined.
  const code = error ?? (kind ? ownError[kind] : undefined);
  // Options are left out while anything is busy. `optionsOpen` isn't changed by that, so open
  // options come back once the work ends.
  return (
    <>
      {isRing && <RingNotice panel={panel} />}
      {kind === 'igp' && <IgpNotice panel={panel} showsProgress={showsProgress} />}
      {kind === 'garmin' && <GarminNotice panel={panel} />}
      {showsProgress && <SyncProgress panel={panel} />}
      {code && <FailureNotice code={code} kind={kind} stage={figures.job.failedStage} />}
      {optionsOpen &&
        !figures.anyBusy &&
        optionActions(panel).map((action) => <ActionButton key={action.id} {...action} />)}
    </>
  );
}

/** What a device brings, before its first sync. */
function Intro({ kind }: { kind: 'igp' | 'ring' }) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.intro}>
      <Mark icon={deviceIcon(kind)} />
      <DataText style={[styles.text, styles.centred, { color: theme.text }]}>
        {t(`nearby.intro.${kind}`)}
      </DataText>
    </View>
  );
}

function Notice({ children, live }: { children: string; live?: boolean }) {
  const theme = useXeltoTheme();
  return (
    <DataText live={live} style={[styles.text, { color: theme.text }]}>
      {children}
    </DataText>
  );
}

function RingNotice({ panel: { devices, figures } }: { panel: Panel }) {
  const { processedAt, history } = devices.ring;
  if (processedAt) {
    // Without a history the count is undefined and the text says saved; a single failure in it is
    // enough for the partial text.
    const isPartial = Boolean(history?.failures.length);
    return <Notice live>{t(isPartial ? 'nearby.ring.partial' : 'nearby.ring.saved')}</Notice>;
  }
  return figures.ringBusy ? null : <Intro kind="ring" />;
}

interface IgpNoticeProps {
  panel: Panel;
  showsProgress: boolean;
}

function IgpNotice({ panel, showsProgress }: IgpNoticeProps) {
  const { igp } = panel.devices;
  // Lack of support comes before the count. Otherwise the line needs a planned total above 0, so a
  // job with nothing planned shows no "0 of 0".
  const isUnsupported = igp.workoutSupport === 'unsupported';
  return (
    <>
      {!showsProgress && !panel.figures.jobBusy && <Intro kind="igp" />}
      <Recipient id="igp-sync-recipient" panel={panel} />
      {(isUnsupported || Boolean(igp.job.plannedTotal)) && (
        <View testID="igp-workout-status">
          <Notice>{isUnsupported ? t('nearby.workouts.unsupported') : sentText(igp.job)}</Notice>
        </View>
      )}
    </>
  );
}

/**
 * A job that hasn't counted yet reads as 0 sent: a planned total of 5 without `sent` gives 0 and 5
 * to the text.
 */
const sentText = ({ sent = 0, plannedTotal: planned }: DeviceSyncJob): string =>
  t('nearby.workouts.sent', { sent, planned });

function GarminNotice({ panel }: { panel: Panel }) {
  const theme = useXeltoTheme();
  const { phase, info, job, error } = panel.devices.garmin;
  const muted = [styles.text, { color: theme.textMuted }];
  // The two phases named here are also the last part of a translation key. Every other phase falls
  // back to the general title.
  const title = phase === 'connected' || phase === 'connecting' ? phase : 'title';
  return (
    <View style={[styles.notice, { backgroundColor: theme.surfaceRaised }]}>
      {phase === 'connecting' && <NmActivityIndicator />}
      <Heading live="changes" style={styles.title}>
        {t(`nearby.garmin.${title}`)}
      </Heading>
      <DataText style={muted}>{t('nearby.garmin.text')}</DataText>
      <Recipient id="garmin-sync-recipient" panel={panel} />
      {info && (
        <DataText testID="garmin-device-info" style={muted}>
          {[info.name, info.model, `Firmware ${info.firmware}`].join(' · ')}
        </DataText>
      )}
      {Boolean(job.plannedTotal) && <Notice live>{sentText(job)}</Notice>}
      {error && <FailureCode id="garmin-error-code" code={error} />}
    </View>
  );
}

/** Whose calendar gets the files: an unfinished sync keeps its athlete, a new one has the selected. */
function recipientOf({ devices, kind, recipient }: Panel): SyncRecipient | undefined {
  const { garmin, igp } = devices;
  const { job, restorable, recipient: own = recipient } = kind === 'garmin' ? garmin : igp;
  // If a sync begun for athlete A is still busy or can be restored, A is shown even after B is
  // selected. Otherwise B is shown. A sync without a recipient of its own uses the selected one in
  // both cases.
  return restorable || deviceSyncBusy(job.phase) ? own : recipient;
}

function Recipient({ id, panel }: { id: string; panel: Panel }) {
  const name = recipientOf(panel)?.name;
  if (!name) return null;
  return (
    <View testID={id}>
      <Notice>{t('nearby.recipient', { name })}</Notice>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { gap: 8, padding: 16, borderRadius: dsRadii.r3 },
  intro: { gap: 14, paddingTop: 12 },
  centred: { textAlign: 'center' },
  title: { fontSize: 16, lineHeight: 26 },
  text: { fontSize: 14, lineHeight: 24 },
});
