import { useEffect, useRef, useState } from 'react';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { after } from '#/platform/after';
import { askLocationAccess, findPosition, locationAccess } from '#/platform/locationAccess';
import type { GpsCheck } from '../dashboard/StatusRow';
import { offerLocationSettings } from '../map/offerLocationSettings';

const PATIENCE_MS = 12_000;
const OLDEST_MS = 3000;
const LEAST_ACCURATE_M = 50;
/** What was found says little about the place half a minute later. */
const STANDS_MS = 30_000;

async function check(): Promise<GpsCheck> {
  const wrong = (reason: KeyBelow<'recorder.gps'>): GpsCheck => ({
    status: 'error',
    message: t(`recorder.gps.${reason}`),
  });
  try {
    let access = await locationAccess();
    // Android calls it final as well when somebody only taps beside its question.
    if (access === 'refused' || access === 'blocked') access = await askLocationAccess();
    if (access === 'blocked') offerLocationSettings();
    if (access === 'approximate') return wrong('approximate');
    if (access !== 'precise') return wrong('permission');
    const found = await findPosition({ timeoutMs: PATIENCE_MS, maxAgeMs: OLDEST_MS });
    if (!found) return wrong('notFound');
    const { accuracy } = found;
    return accuracy !== null && accuracy <= LEAST_ACCURATE_M
      ? { status: 'ready', accuracy }
      : wrong('inaccurate');
  } catch {
    return wrong('failed');
  }
}

/** Looks for the position before the start. The start doesn't depend on it. */
export function useGpsCheck() {
  const [gpsCheck, setGpsCheck] = useState<GpsCheck>({ status: 'unchecked' });
  const newest = useRef(0);
  useEffect(() => {
    if (gpsCheck.status !== 'ready') return undefined;
    return after(STANDS_MS, () => setGpsCheck({ status: 'unchecked' }));
  }, [gpsCheck]);
  const checkGps = async () => {
    newest.current += 1;
    const number = newest.current;
    setGpsCheck({ status: 'checking' });
    const answer = await check();
    if (number === newest.current) setGpsCheck(answer);
  };
  /** What the start has found out about it. */
  const noteGps = (answer: GpsCheck) => {
    newest.current += 1;
    setGpsCheck(answer);
  };
  return { gpsCheck, checkGps, noteGps };
}
