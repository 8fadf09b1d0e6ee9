import { useEffect, useRef, useState } from 'react';
import { isRecordingUnderWay } from '#/backend/services/restartHolds';
import { isBluetoothAllowed } from '#/platform/bluetooth';
import {
  type DeviceKind,
  deviceSyncBusy,
  type GarminConnectionState,
  type NearbyDevice,
} from '#/shell/chrome/deviceConnections';
import { holdAutomaticSync } from '../provider/deviceHub';
import { isOwnSync, useSyncPeople } from '../provider/syncPeople';
import { type Devices, type Figures, figuresOf, removalHindrance } from './figures';
import { useSearch } from './useSearch';

export type Panel = ReturnType<typeof usePanel>;

interface PanelOptions {
  devices: Devices;
  /** No Bluetooth to search with, as in a plain browser. */
  noBluetooth: boolean;
  openRequest: number;
  autoSyncActive: boolean;
}

/** What the panel's section and its screen show, and what a press on them does. */
export function usePanel({ devices, noBluetooth, openRequest, autoSyncActive }: PanelOptions) {
  const { garmin, igp, ring } = devices;
  const people = useSyncPeople();
  const [screenOpen, setScreenOpen] = useState(false);
  const [kind, setKind] = useState<DeviceKind | null>(null);
  const [device, setDevice] = useState<NearbyDevice | null>(null);
  const [optionsOpen, setOptionsOpen] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const figures: Figures = figuresOf(devices, kind);
  /** This visit to the screen has had its sync. */
  const synced = useRef(false);
  const search = useSearch(setError);

  /** A press takes the place of what the app tries by itself. */
  function endAttempts(): void {
    if (garmin.reaching) garmin.pause();
    if (igp.reaching) igp.pause();
    ring.stopScan();
  }

  function choose(next: NearbyDevice | null, nextKind = next?.kind ?? null): void {
    setDevice(next);
    setKind(nextKind);
    setOptionsOpen(false);
    setScreenOpen(true);
  }

  function close(): void {
    search.stop();
    setOptionsOpen(false);
    setScreenOpen(false);
  }

  function scan(): void {
    if (figures.scanLocked || search.running) return;
    endAttempts();
    setKind(null);
    setError(null);
    search.start();
  }

  function openDiscovery(): void {
    setError(null);
    choose(null);
    if (!noBluetooth) scan();
  }

  function connect(next: NearbyDevice): void {
    if (figures.scanLocked) return;
    if (figures.jobBusy) {
      setError('DEVICE_OTHER_JOB');
      return;
    }
    search.stop();
    setError(null);
    choose(next);
    void begin(next).catch(() => undefined);
  }

  async function begin(next: NearbyDevice): Promise<void> {
    endAttempts();
    if (next.kind === 'garmin') {
      await garmin.connect(next);
      return;
    }
    await garmin.disconnect();
    await (next.kind === 'igp' ? igp.connect(next) : ring.connect(next));
  }

  /** A press on the card of a remembered device. */
  function openSaved(saved: NearbyDevice): void {
    choose(saved);
    if (saved.kind !== 'garmin' || figures.jobBusy || figures.garminConnecting) return;
    const isTarget = saved.id === garmin.target?.id;
    void (isTarget ? garmin.sync() : garmin.connect(saved)).catch(() => undefined);
  }

  /**
   * Whose calendar a press on a device fills, where it isn't the user's own: a coach reads it before. An
   * unfinished sync keeps its athlete, and a ring tells of its owner alone.
   */
  function othersName({ id, kind }: NearbyDevice): string | undefined {
    if (kind === 'ring') return undefined;
    const { job, restorable, recipient } = kind === 'garmin' ? garmin : igp;
    const isUnfinished = restorable || deviceSyncBusy(job.phase);
    const isTarget = id === (kind === 'garmin' ? garmin.target : igp.saved)?.id;
    const whose = isUnfinished && isTarget ? recipient : people.recipient;
    return whose?.id === people.owner ? undefined : whose?.name;
  }

  /** A press on a device whose unfinished sync waits. */
  function openPending(pending: NearbyDevice): void {
    choose({ ...pending, kind: 'igp' });
    void igp.connect(pending).catch(() => undefined);
  }

  function openKind(next: DeviceKind): void {
    choose(device?.kind === next ? device : null, next);
  }

  // Each new request opens the search; the user begins it.
  const requested = useRef(0);
  useEffect(() => {
    if (openRequest === requested.current) return;
    requested.current = openRequest;
    if (openRequest !== 0) choose(null);
  });

  useEffect(() => {
    if (!autoSyncActive || figures.garminBusy) synced.current = autoSyncActive;
    const isDue = autoSyncActive && !garmin.automatic && !noBluetooth && !synced.current;
    const { target } = garmin;
    if (!isDue || !target || figures.anyBusy || igp.reaching || ring.reaching) return;
    synced.current = true;
    choose(target);
    // Another athlete's calendar gets files only after a press.
    if (isOwnSync(people)) void syncUnasked(garmin, target).catch(() => undefined);
  });

  return {
    devices,
    figures,
    noBluetooth,
    screenOpen,
    kind,
    device,
    optionsOpen,
    error,
    search,
    /** Whom the next sync would upload for, unless an unfinished one has its own. */
    recipient: people.recipient,
    othersName,
    close,
    scan,
    openDiscovery,
    connect,
    openSaved,
    openPending,
    openKind,
    toggleOptions: () => setOptionsOpen(!optionsOpen),
    removal: useRemoval(devices, figures, search.stop, () => {
      setDevice(null);
      setKind(null);
      close();
    }),
  };
}

async function syncUnasked(garmin: GarminConnectionState, target: NearbyDevice): Promise<void> {
  if (isRecordingUnderWay() || !(await isBluetoothAllowed())) return;
  await garmin.connect(target, { automatic: true });
}

/** The question before a device is removed, and the removal. */
function useRemoval(devices: Devices, figures: Figures, stopScan: () => void, removed: () => void) {
  /** The question keeps it while it leaves the screen. */
  const [device, setDevice] = useState<NearbyDevice | null>(null);
  const [open, setOpen] = useState(false);
  const [busy, setBusy] = useState(false);
  const [failed, setFailed] = useState(false);
  const hindrance = open && device ? removalHindrance(devices, figures, device) : undefined;
  useEffect(() => (open ? holdAutomaticSync() : undefined), [open]);

  async function confirm(): Promise<void> {
    if (!open || !device || hindrance || busy) return;
    setBusy(true);
    setFailed(false);
    const gone = await devices[device.kind].forget(device.id).catch(() => false);
    setBusy(false);
    if (!gone) {
      setFailed(true);
      return;
    }
    setOpen(false);
    removed();
  }

  return {
    device,
    open,
    busy,
    failed,
    hindrance,
    request(next: NearbyDevice | undefined) {
      if (!next) return;
      stopScan();
      setFailed(false);
      setDevice(next);
      setOpen(true);
    },
    confirm: () => void confirm(),
    cancel: () => busy || setOpen(false),
  };
}
