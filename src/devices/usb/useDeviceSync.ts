import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { holdRestart } from '#/backend/services/restartHolds';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { useHeld } from '#/backend/store/held';
import type { Id, SyncedFitFile } from '#/backend/types';
import { t } from '#/locale/translate';
import { asyncStore } from '#/platform/kv';
import { openFileStages, prepareFileRides, rideId } from '#/rides/fileRides';
import { outbox } from '#/rides/outbox';
import type { Ride } from '#/rides/ride';
import { whenSent } from '#/rides/settled';
import { Toaster } from '#/shell/chrome/Toaster';
import { buildRows, type DeviceFileRow, isLocked, withRide } from './deviceRows';
import { fetchRide, rideFileOf } from './fetchRide';
import {
  clearGarminAccess,
  type DeviceFitFile,
  ensureSmartTreeAccess,
  listFitFiles,
} from './usbBridge';

const STALE = /stale|no longer accessible|i\/o error|transport error|eio|broken pipe|disconnected/i;

const isStale = (error: unknown): boolean => {
  const { code, message = '' } = (error ?? {}) as { code?: string; message?: string };
  return code === 'E_STALE' || STALE.test(message);
};

interface Listing {
  loading: boolean;
  error?: string;
  folderName?: string;
  rows: DeviceFileRow[];
  /** Nothing goes up by itself: the server's list couldn't be read, or the device may be another's. */
  byHand?: boolean;
}

/** Whose files went up from here last. */
const SYNCED_USER_KEY = 'xelto:usb:user';

const EMPTY: Listing = { loading: false, rows: [] };

const countArrived = (ids: readonly string[], rides: ReadonlyMap<string, Ride>): number =>
  ids.filter((id) => ['processing', 'saved'].includes(rides.get(id)?.stage ?? '')).length;

interface DeviceSyncOptions {
  visible: boolean;
  userId: Id | undefined;
  autoStartSync: boolean;
  onSyncComplete: (uploaded: number) => void;
}

/** The files of a plugged-in device, and their way to the server. */
export function useDeviceSync({
  visible,
  userId,
  autoStartSync,
  onSyncComplete,
}: DeviceSyncOptions) {
  const [listing, setListing] = useState(EMPTY);
  const [run, setRun] = useState<readonly string[]>();
  const [taking, setTaking] = useState(false);
  const visit = useRef(0);
  const started = useRef(false);
  const { loading, error } = listing;
  const rides = useHeld(outbox.rides);
  const idOf = (row: DeviceFileRow) => row.ride ?? rideId(rideFileOf(row, Number(userId)));
  const rows = listing.rows.map((row) => withRide(row, rides.get(idOf(row))));

  const change = (uri: string, next: Partial<DeviceFileRow>) =>
    setListing((before) => ({
      ...before,
      rows: before.rows.map((row) => (row.uri === uri ? { ...row, ...next } : row)),
    }));

  /** A file that turned out to hold no ride. */
  const leaveOut = (row: DeviceFileRow) => {
    setListing((before) => ({ ...before, rows: before.rows.filter(({ uri }) => uri !== row.uri) }));
    setRun((before) => before?.filter((id) => id !== idOf(row)));
  };

  async function list(forcePick = false): Promise<void> {
    visit.current += 1;
    const own = visit.current;
    setListing({ ...EMPTY, loading: true });
    const next = await readListing(userId, forcePick);
    if (own === visit.current) setListing(next);
  }

  /** Takes the files off the device and waits until the server has them; how many rides did arrive. */
  async function send(taken: readonly DeviceFileRow[]) {
    const isSameSession = captureAuthSessionScope();
    let total = taken.length;
    const ids: string[] = [];
    setTaking(true);
    for (const row of taken) {
      if (!isSameSession()) break;
      change(row.uri, { status: 'uploading', error: undefined });
      try {
        const ride = await fetchRide(row, Number(userId));
        if (ride) {
          change(row.uri, { ride });
          ids.push(ride);
        } else {
          total -= 1;
          leaveOut(row);
        }
      } catch (failure) {
        change(row.uri, { status: 'error', error: (failure as Error).message });
      }
    }
    setTaking(false);
    await whenSent(ids);
    return { sent: countArrived(ids, outbox.rides.get()), total };
  }

  async function start(): Promise<void> {
    if (run) return;
    if (!userId) {
      const [text1, text2] = [t('native.n28954419dfe6'), t('native.n97719bfd2b63')];
      return Toaster({ type: 'error', text1, text2 });
    }
    const taken = rows.filter(
      (row) => row.selected && !isLocked(row) && row.status !== 'uploading',
    );
    if (taken.length === 0) {
      const [text1, text2] = [t('native.n8559b2b76470'), t('native.n7b0d70f087e0')];
      return Toaster({ type: 'info', text1, text2 });
    }
    const own = visit.current;
    const isSameSession = captureAuthSessionScope();
    const release = holdRestart();
    setRun(taken.map(idOf));
    const { sent, total } = await send(taken).finally(release);
    setRun(undefined);
    if (!isSameSession() || total === 0) return;
    if (sent === 0) {
      const [text1, text2] = [t('native.ncbd8ed3b5b7c'), t('native.n198f394d06a1')];
      return Toaster({ type: 'error', text1, text2 });
    }
    void asyncStore.set(SYNCED_USER_KEY, String(userId)).catch(() => undefined);
    if (sent < total) {
      const text2 = t('deviceFiles.partly', { sent, total });
      return Toaster({ type: 'error', text1: t('native.ncbd8ed3b5b7c'), text2 });
    }
    const text2 = t('native.na70bcc94c9ec', { p0: sent });
    Toaster({ type: 'success', text1: t('native.n6606ce246753'), text2 });
    if (own === visit.current) onSyncComplete(sent);
  }

  async function retry(row: DeviceFileRow): Promise<void> {
    if (run || !userId) return;
    const { sent } = await send([row]);
    if (sent === 0) return;
    const text2 = t('native.nf0fee5f1f383', { p0: row.name });
    Toaster({ type: 'success', text1: t('native.n6606ce246753'), text2 });
  }

  const open = useEffectEvent(() => void list());
  useEffect(() => {
    // Without a user the sheet is about to go with the session: nobody is asked for a folder any more.
    if (!visible || !userId) return undefined;
    started.current = false;
    open();
    return () => {
      visit.current += 1;
      // The files are seen while the sheet leaves. None goes up by itself until the device is read again.
      setListing((before) => ({ ...before, byHand: true }));
    };
  }, [visible, userId]);

  const chosen = rows.filter((row) => row.selected && !isLocked(row)).length;
  const isDue =
    visible && autoStartSync && !loading && !run && !error && !listing.byHand && chosen > 0;
  const startUnasked = useEffectEvent(() => {
    if (started.current) return;
    started.current = true;
    void start();
  });
  useEffect(() => {
    if (isDue) startUnasked();
  }, [isDue]);

  const choosable = rows.filter((row) => !isLocked(row));
  const allChosen = choosable.length > 0 && choosable.every(({ selected }) => selected);
  const choose = (next: (row: DeviceFileRow) => boolean) => {
    if (run) return;
    const chosenRows = new Set(
      rows.filter((row) => !isLocked(row) && next(row)).map(({ uri }) => uri),
    );
    setListing({
      ...listing,
      rows: listing.rows.map((row) => ({ ...row, selected: chosenRows.has(row.uri) })),
    });
  };

  return {
    ...listing,
    rows,
    /** The device is still needed; after that the files go on by themselves. */
    taking,
    run: run && { total: run.length, uploaded: countArrived(run, rides) },
    chosen,
    choosable: choosable.length,
    allChosen,
    list,
    start,
    retry,
    toggle: (uri: string) => choose((row) => (row.uri === uri ? !row.selected : row.selected)),
    toggleAll: () => choose(() => !allChosen),
  };
}

async function readListing(userId: Id | undefined, forcePick: boolean): Promise<Listing> {
  try {
    const folder = await ensureSmartTreeAccess(null, forcePick);
    if (!folder) return { ...EMPTY, error: t('native.n650793d0fbe2') };
    const { folderName, files } = await listFitFiles(folder);
    const imports: SyncedFitFile[] | null = userId
      ? await ApiService.getSyncedFitFiles(userId).catch(() => null)
      : [];
    await prepareFileRides();
    const stages = openFileStages(Number(userId));
    const idOf = (file: DeviceFitFile) => rideId(rideFileOf(file, Number(userId)));
    const rides = files.filter((file) => !stages.holdsNoRide(idOf(file)));
    const lastUser = await asyncStore.get(SYNCED_USER_KEY).catch(() => null);
    return {
      loading: false,
      folderName,
      rows: buildRows(rides, imports ?? []).map((row) => {
        const stage = stages.of(idOf(row));
        if (!stage) return row;
        // What was deleted from the calendar since, or refused by the server, goes by a press.
        const isKnown = stage === 'saved' && imports === null;
        return { ...row, selected: false, ...(isKnown && { status: 'already_synced' }) };
      }),
      byHand: imports === null || lastUser !== String(userId),
    };
  } catch (error) {
    if (isStale(error)) {
      await clearGarminAccess().catch(() => undefined);
      return { ...EMPTY, error: t('deviceFiles.stale') };
    }
    const message = error instanceof Error ? error.message : '';
    return { ...EMPTY, error: message || t('native.n9a6a8a998bcf') };
  }
}
