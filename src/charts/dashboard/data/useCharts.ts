import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react';
import { useToday } from '#/backend/services/appReturn';
import { useLocale } from '#/locale/useLocale';
import { useAppReturn, useSaves } from '#/shell/requests/useSignals';
import { type ChosenRange, rangeFault } from '../range/ranges';
import { type ChartSubject, createChartLoader } from './chartLoader';

/** What is saved together is asked for once. */
const GATHER_MS = 250;

/** The charts of a user over the chosen days, and what can be done with them. */
export function useCharts(subject: ChartSubject, chosen: ChosenRange) {
  const [held, setLoader] = useState(() => createChartLoader(subject));
  const loader = held.isAbout(subject) ? held : createChartLoader(subject);
  if (loader !== held) setLoader(loader);
  const shown = useSyncExternalStore(loader.subscribe, loader.read, loader.read);
  const { locale } = useLocale();
  const today = useToday();
  const fault = rangeFault(chosen);
  const { range, customStart, customEnd } = chosen;

  const load = useEffectEvent(() => {
    if (!fault) void loader.load(chosen);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: other days, another language and a new day are read anew
  useEffect(() => load(), [loader, range, customStart, customEnd, locale, today]);

  const gathering = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(
    () => () => {
      clearTimeout(gathering.current);
      loader.stop();
    },
    [loader],
  );
  useSaves(subject.userId, () => {
    clearTimeout(gathering.current);
    gathering.current = setTimeout(() => void loader.load(undefined, true), GATHER_MS);
  });
  // A watch may have brought a ride meanwhile.
  useAppReturn(() => load());
  return { ...shown, loader, fault };
}
