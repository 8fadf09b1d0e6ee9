import { BluetoothError, BluetoothFailure, type FoundDevice, type Radio } from './bluetoothRadio';
import { monotonicNow } from './device';

export interface ScanOptions {
  /** Only devices that announce one of these services. */
  services?: readonly string[] | null;
  /** Reports a device again and again, so that its signal strength stays current. */
  repeats?: boolean;
  /** Hears less, for less of the battery. */
  sparing?: boolean;
  /** Nobody waits for it: it fails where the user may want to begin the next one. */
  yields?: boolean;
}

export type Scan = (
  options: ScanOptions,
  found: (device: FoundDevice) => void,
  failed?: (error: Error) => void,
) => () => void;

/** Android refuses a scan after five that began within half a minute. */
const MOST_STARTS = 5;
const STARTS_MS = 30_000;

interface Wish extends Required<ScanOptions> {
  found: (device: FoundDevice) => void;
  failed: ((error: Error) => void) | undefined;
  seen: Set<string>;
}

interface Running extends Required<Omit<ScanOptions, 'yields'>> {
  stop: () => void;
}

const covers = (running: Running, wish: Wish): boolean =>
  (running.repeats || !wish.repeats) &&
  (!running.sparing || wish.sparing || wish.yields) &&
  (running.services === null ||
    (wish.services?.every((uuid) => running.services?.includes(uuid)) ?? false));

/**
 * A radio scans once at a time: this lets several users do so, each until it stops its own scan.
 * `heard` is told of every device, whoever looks for it.
 */
export function shareScans(radio: Radio, heard: (id: string) => void): Scan {
  const wishes = new Set<Wish>();
  let running: Running | null = null;
  let starts: number[] = [];

  function report(device: FoundDevice): void {
    heard(device.id);
    for (const wish of [...wishes]) {
      // The system has looked at the services where it scans for just these, and sees more of them.
      const wanted =
        !wish.services ||
        running?.services === wish.services ||
        wish.services.some((uuid) => device.serviceUUIDs.includes(uuid));
      if (!wanted || (!wish.repeats && wish.seen.has(device.id))) continue;
      wish.seen.add(device.id);
      wish.found(device);
    }
  }

  function fail(error: Error): void {
    const failed = [...wishes];
    wishes.clear();
    stop();
    for (const wish of failed) wish.failed?.(error);
  }

  function stop(): void {
    running?.stop();
    running = null;
  }

  /** A wider scan than needed goes on: Android refuses those that begin too often. */
  function restart(): void {
    const all = [...wishes];
    stop();
    const services =
      all.length === 1
        ? (all[0]?.services ?? null)
        : all.some((wish) => !wish.services)
          ? null
          : [...new Set(all.flatMap((wish) => wish.services ?? []))];
    // Android reports them again and again in any case.
    const repeats = radio.oneAtATime || all.some((wish) => wish.repeats);
    const sparing = all.every((wish) => wish.sparing);
    const next: Running = { services, repeats, sparing, stop: () => undefined };
    running = next;
    starts.push(monotonicNow());
    next.stop = radio.scan(
      services,
      repeats,
      (device) => running === next && report(device),
      (error) => running === next && fail(error),
      sparing,
    );
  }

  /** Whether the user could begin no scan after the next one. */
  function isCrowded(): boolean {
    starts = starts.filter((start) => monotonicNow() - start < STARTS_MS);
    return radio.oneAtATime && starts.length >= MOST_STARTS - 1;
  }

  return (options, found, failed) => {
    const { services = null, repeats = false, sparing = false, yields = false } = options;
    const wish: Wish = { services, repeats, sparing, yields, found, failed, seen: new Set() };
    // A scan that reports each device once has perhaps reported the one that is looked for.
    const joins = running?.repeats && covers(running, wish);
    if (!joins && yields && isCrowded()) {
      const refused = new BluetoothError(BluetoothFailure.scanRefused, 'Too many scans');
      queueMicrotask(() => failed?.(refused));
      return () => undefined;
    }
    wishes.add(wish);
    if (!joins) restart();
    return () => {
      if (wishes.delete(wish) && wishes.size === 0) stop();
    };
  };
}
