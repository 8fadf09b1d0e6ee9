/*
 * Chooses the buttons that the panel's screen offers in its present state. The chosen family
 * decides which function answers, and with none chosen the search does. Each family's function
 * goes through its states in order and returns at the first that fits, with running work tested
 * before a finished sync, so moving a branch changes what the user can press. The actions carry
 * callbacks of the panel or of the device's connection, and nothing is kept between calls.
 */
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { Action } from './ActionButton';
import { isRemembered, savedDevice } from './figures';
import type { Panel } from './usePanel';

/** How a family reports is told by its state; what a press starts has nothing to wait for. */
const start = (work: () => Promise<unknown>) => () => void work().catch(() => undefined);

const action = (
  id: string,
  text: KeyBelow<'nearby'>,
  onPress: () => void,
  more: Pick<Action, 'secondary' | 'disabled'> = {},
): Action => ({ id: `nearby-${id}`, label: t(`nearby.${text}`), onPress, ...more });

const secondary = { secondary: true };

function searchActions({ search, figures, noBluetooth, scan }: Panel): Action[] {
  // The panel's `scan` returns at once while the scan is locked, so the button must not look as if
  // it worked.
  const disabled = figures.scanLocked || noBluetooth;
  const more = { disabled, secondary: search.running || noBluetooth };
  if (search.running) return [action('scan', 'search.stop', search.stop, more)];
  // `begun` stays true after a search has ended, which is how a first search is told from a
  // repeated one.
  return [action('scan', search.begun ? 'search.again' : 'search.start', scan, more)];
}

function garminActions({ devices, figures, device, close, connect }: Panel): Action[] {
  const { garmin } = devices;
  if (figures.garminBusy) {
    return [action('garmin-pause', 'action.pauseGarmin', garmin.pause, secondary)];
  }
  if (garmin.job.phase === 'complete') {
    return [
      action('garmin-done', 'action.done', close),
      action('garmin-sync', 'action.again', start(garmin.sync), secondary),
    ];
  }
  if (garmin.restorable) {
    return [action('garmin-resume', 'action.resume', start(garmin.resume))];
  }
  // A chosen device goes through the panel's `connect`, which stops the search and ends the app's
  // own attempts first. Without one, the remembered target is synced directly.
  const begin = () => (device ? connect(device) : start(garmin.sync)());
  // With neither a chosen device nor a target there is nothing to receive from.
  const disabled = (!device && !garmin.target) || figures.scanLocked;
  return [action('garmin-connect', 'action.receive', begin, { disabled })];
}

function ringActions({ devices, figures, close }: Panel, openTrends?: () => void): Action[] {
  const { ring } = devices;
  const { saved } = ring;
  const connect = () => saved && start(() => ring.connect(saved))();
  if (figures.ringBusy) return [action('background', 'action.inApp', close)];
  if (ring.processedAt) {
    const leave = () => {
      close();
      openTrends?.();
    };
    // A ring that is still connected can read its history at once; otherwise the saved one has to
    // be connected first.
    const again = ring.connected ? start(ring.syncHistory) : connect;
    return [
      action('done', openTrends ? 'action.trends' : 'action.done', leave),
      action('ring-sync-again', 'action.again', again, secondary),
    ];
  }
  if (ring.connected) return [action('ring-sync', 'action.syncRing', start(ring.syncHistory))];
  return [action('ring-connect', 'action.connect', connect, { disabled: !saved })];
}

function igpActions({ devices, figures, device, close, connect }: Panel): Action[] {
  const { igp } = devices;
  const { job, transferDone, jobBusy } = figures;
  const leave = igp.backgroundSupported ? 'action.background' : 'action.inApp';
  // Once every file has left the device, pausing is no longer offered, just leaving the screen.
  if (jobBusy && transferDone) return [action('background', leave, close)];
  if (jobBusy && igp.backgroundSupported) {
    return [
      action('background', leave, close),
      action('pause', 'action.pause', igp.pause, secondary),
    ];
  }
  // Without background support the screen offers no way to leave the sync running, only the pause.
  if (jobBusy) return [action('pause', 'action.pauseLater', igp.pause, secondary)];
  if (job.phase === 'complete') {
    return [
      action('done', 'action.done', close),
      action('sync-again', 'action.again', start(igp.syncAll), secondary),
    ];
  }
  // A sync that failed while connecting isn't resumed. In the phase `error` it passes on to the
  // retry below, which connects anew.
  if (igp.restorable && job.failedStage !== 'connect') {
    const text = job.phase === 'waiting' ? 'action.check' : 'action.resume';
    return [action('resume', text, start(igp.resume))];
  }
  if (job.phase !== 'error') {
    return [action('sync', 'action.syncIgp', start(igp.syncAll), { disabled: !igp.saved })];
  }
  // The bike computer chosen on the screen goes before the saved one. With neither, the button is
  // disabled.
  const again = device?.kind === 'igp' ? device : igp.saved;
  return [action('retry', 'action.retry', () => again && connect(again), { disabled: !again })];
}

/** What can be done next, as the screen stands. */
export function screenActions(panel: Panel, openTrends?: () => void): Action[] {
  if (panel.kind === 'garmin') return garminActions(panel);
  if (panel.kind === 'ring') return ringActions(panel, openTrends);
  return panel.kind === 'igp' ? igpActions(panel) : searchActions(panel);
}

/** For the options of a device's screen. */
export function optionActions({ devices, kind, device, openDiscovery, removal }: Panel): Action[] {
  const saved = kind ? savedDevice(devices, kind) : undefined;
  // A chosen device that isn't remembered can't be forgotten, so the family's saved one is asked
  // about instead. If that is missing too, `removal.request` ignores the press.
  const forget = () => removal.request(device && isRemembered(devices, device) ? device : saved);
  return [
    action('find-another', 'findAnother', openDiscovery, secondary),
    action('forget-saved', 'forget', forget, secondary),
  ];
}
