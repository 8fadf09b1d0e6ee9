import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import type { ImportAnswer } from '#/backend/api/workoutCalls';
import { holdRestart } from '#/backend/services/restartHolds';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { noteSaved } from '#/backend/store/saved';
import type { Answer, Id, SyncedFitFile } from '#/backend/types';
import { t } from '#/locale/translate';
import { asyncStore } from '#/platform/kv';
import { Toaster } from '#/shell/chrome/Toaster';
import { waitForWorkoutImport } from '../connections/workoutImport';
import { buildRows, type DeviceFileRow, isLocked } from './deviceRows';
import { uploadFitFile } from './uploadFitFile';
import {
  cleanGarminCache,
  clearGarminAccess,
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
  const [run, setRun] = useState<{ total: number; uploaded: number }>();
  const visit = useRef(0);
  const started = useRef(false);
  const sending = useRef(0);
  const { rows, loading, error } = listing;

  const change = (uri: string, next: Partial<DeviceFileRow>) =>
    setListing((before) => ({
      ...before,
      rows: before.rows.map((row) => (row.uri === uri ? { ...row, ...next } : row)),
    }));

  async function list(forcePick = false): Promise<void> {
    visit.current += 1;
    const own = visit.current;
    setListing({ ...EMPTY, loading: true });
    const next = await readListing(userId, forcePick);
    if (own === visit.current) setListing(next);
  }

  /** Sends one file and shows how it went; the answer is the server's, if it took the file. */
  async function send(row: DeviceFileRow, id: Id): Promise<Answer<ImportAnswer> | undefined> {
    change(row.uri, { status: 'uploading', error: undefined });
    sending.current += 1;
    const result = await uploadFitFile(row, id);
    sending.current -= 1;
    if (!result.success) {
      change(row.uri, { status: 'error', error: result.error });
      return undefined;
    }
    change(row.uri, { status: result.status, selected: false });
    return result.answer;
  }

  /** A file that is tried again beside others needs its copy until it is there. */
  async function cleanUp(): Promise<void> {
    if (sending.current === 0) await cleanGarminCache();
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
    const isSameSession = captureAuthSessionScope();
    const release = holdRestart();
    const answers: Answer<ImportAnswer>[] = [];
    setRun({ total: taken.length, uploaded: 0 });
    for (const row of taken) {
      if (!isSameSession()) break;
      const answer = await send(row, userId);
      if (answer) answers.push(answer);
      setRun({ total: taken.length, uploaded: answers.length });
    }
    release();
    setRun(undefined);
    await cleanUp();
    if (!isSameSession()) return;
    if (answers.length === 0) {
      const [text1, text2] = [t('native.ncbd8ed3b5b7c'), t('native.n198f394d06a1')];
      return Toaster({ type: 'error', text1, text2 });
    }
    void asyncStore.set(SYNCED_USER_KEY, String(userId)).catch(() => undefined);
    void showWhenImported(answers, userId, isSameSession);
    if (answers.length < taken.length) {
      const text2 = t('deviceFiles.partly', { sent: answers.length, total: taken.length });
      return Toaster({ type: 'error', text1: t('native.ncbd8ed3b5b7c'), text2 });
    }
    const text2 = t('native.na70bcc94c9ec', { p0: answers.length });
    Toaster({ type: 'success', text1: t('native.n6606ce246753'), text2 });
    onSyncComplete(answers.length);
  }

  async function retry(row: DeviceFileRow): Promise<void> {
    if (run || !userId) return;
    const isSameSession = captureAuthSessionScope();
    const answer = await send(row, userId);
    await cleanUp();
    if (!answer || !isSameSession()) return;
    const text2 = t('native.nf0fee5f1f383', { p0: row.name });
    Toaster({ type: 'success', text1: t('native.n6606ce246753'), text2 });
    void showWhenImported([answer], userId, isSameSession);
  }

  const open = useEffectEvent(() => void list());
  // biome-ignore lint/correctness/useExhaustiveDependencies: another athlete has other imports
  useEffect(() => {
    if (!visible) return undefined;
    started.current = false;
    open();
    return () => {
      visit.current += 1;
      setListing(EMPTY);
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
    setListing({
      ...listing,
      rows: rows.map((row) => (isLocked(row) ? row : { ...row, selected: next(row) })),
    });
  };

  return {
    ...listing,
    run,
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
    const lastUser = await asyncStore.get(SYNCED_USER_KEY).catch(() => null);
    return {
      loading: false,
      folderName,
      rows: buildRows(files, imports ?? []),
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

/** The server works on the files for a while: the calendar shows them once they are workouts. */
async function showWhenImported(
  answers: readonly Answer<ImportAnswer>[],
  userId: Id,
  isWanted: () => boolean,
): Promise<void> {
  const readList = () => ApiService.getSyncedFitFiles(userId).catch(() => []);
  for (const answer of answers) {
    if (isWanted()) await waitForWorkoutImport(answer, readList, { isWanted });
  }
  if (isWanted()) noteSaved(userId);
}
