/*
 * Runs one search at a time and gathers what it finds. Starting ends the search before it, holds
 * the automatic syncs and hands callbacks to the scan; a stop, a finish, a failure and unmounting
 * all go through the `end` ref, which stops the scan and releases that hold.
 */
import { useEffect, useRef, useState } from 'react';
import type { NearbyDevice } from '#/shell/chrome/deviceConnections';
import { holdAutomaticSync } from '../provider/deviceHub';
import { createNearbyDiscovery, type NearbyDiscovery } from './discovery';

/** A search for devices, which rests the app's own syncs meanwhile. */
export function useSearch(failed: (code: string) => void) {
  const [running, setRunning] = useState(false);
  const [begun, setBegun] = useState(false);
  const [found, setFound] = useState<NearbyDevice[]>([]);
  const discovery = useRef<NearbyDiscovery | null>(null);
  /** Ends the search that runs: what it still reports is dropped. */
  const end = useRef(() => {});

  useEffect(() => () => end.current(), []);

  function stop(): void {
    end.current();
    setRunning(false);
  }

  function start(): void {
    end.current();
    discovery.current ??= createNearbyDiscovery();
    const { scan, stop: stopScan } = discovery.current;
    const release = holdAutomaticSync();
    let live = true;
    end.current = () => {
      live = false;
      stopScan();
      release();
    };
    const finish = (failure?: Error) => {
      // The callback and a rejected promise can both report the end; the first clears `live`, so
      // the failure is told once.
      if (!live) return;
      stop();
      if (failure) failed(failure.message);
    };
    setFound([]);
    setBegun(true);
    setRunning(true);
    scan((device) => {
      if (!live) return;
      setFound((before) => [...before.filter(({ id }) => id !== device.id), device]);
    }, finish).catch(finish);
  }

  return { running, begun, found, start, stop };
}
