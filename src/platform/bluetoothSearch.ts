import { after } from './after';
import type { Radio } from './bluetoothRadio';
import type { Scan } from './bluetoothScans';
import type { Turn } from './bluetoothTurns';

const PATIENCE_MS = 5000;

export interface Search {
  /** Notes that the phone knows this device. */
  hear(id: string): void;
  /** Settles once the device may be connected: it was heard, or isn't going to be. */
  find(id: string, wish: Wish, signal: AbortSignal): Promise<void>;
}

interface Wish {
  announces?: readonly string[] | null;
  isLasting?: boolean;
}

/**
 * Most devices have a random address. Android connects those only if it has heard them in a scan since
 * Bluetooth came on.
 */
export function createSearch(radio: Radio, scan: Scan, nextTurn: () => Turn): Search {
  const heard = new Set<string>();
  const waiting = new Map<string, () => void>();
  const missed = new Set<string>();
  let isOff = false;
  radio.watchState((state) => {
    isOff = state !== 'on';
    if (!isOff) return;
    heard.clear();
    missed.clear();
  });

  return {
    hear(id) {
      heard.add(id);
      missed.delete(id);
      waiting.get(id)?.();
    },
    async find(id, { announces, isLasting = false }, signal) {
      if (announces === undefined || heard.has(id)) return;
      // A scan that begins while another device is tried hears nothing until that is over. Once it
      // runs, it keeps nobody waiting.
      const turn = nextTurn();
      turn.pass();
      await turn.before;
      if (isOff || signal.aborted || heard.has(id)) return;
      await new Promise<void>((resolve) => {
        let stopScan = () => {};
        const end = () => {
          waiting.delete(id);
          stopScan();
          stopTimer();
          signal.removeEventListener('abort', end);
          resolve();
        };
        // A device that is connected to the phone already is silent.
        const stopTimer = after(PATIENCE_MS, () => {
          missed.add(id);
          end();
        });
        signal.addEventListener('abort', end);
        waiting.set(id, end);
        const sparing = isLasting && missed.has(id);
        const options = { services: announces, repeats: true, yields: true, sparing };
        // Where no scan is allowed, the device may be one that the phone knows all the same.
        stopScan = scan(options, () => undefined, end);
      });
    },
  };
}
