import type { FoundDevice, Radio } from './bluetoothRadio';

export interface ScanOptions {
  /** Only devices that announce one of these services. */
  services?: readonly string[];
  /** Reports a device again and again, so that its signal strength stays current. */
  repeats?: boolean;
}

export type Scan = (
  options: ScanOptions,
  found: (device: FoundDevice) => void,
  failed?: (error: Error) => void,
) => () => void;

interface Wish {
  services: readonly string[] | null;
  repeats: boolean;
  found: (device: FoundDevice) => void;
  failed: ((error: Error) => void) | undefined;
  seen: Set<string>;
}

interface Running {
  services: readonly string[] | null;
  repeats: boolean;
  stop: () => void;
}

const covers = (running: Running, wish: Wish): boolean =>
  (running.repeats || !wish.repeats) &&
  (running.services === null ||
    (wish.services?.every((uuid) => running.services?.includes(uuid)) ?? false));

/** A radio scans once at a time: this lets several users do so, each until it stops its own scan. */
export function shareScans(radio: Radio): Scan {
  const wishes = new Set<Wish>();
  let running: Running | null = null;

  function report(device: FoundDevice): void {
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
    const repeats = all.some((wish) => wish.repeats);
    const next: Running = { services, repeats, stop: () => undefined };
    running = next;
    next.stop = radio.scan(
      services,
      repeats,
      (device) => running === next && report(device),
      (error) => running === next && fail(error),
    );
  }

  return ({ services, repeats = false }, found, failed) => {
    const wish: Wish = { services: services ?? null, repeats, found, failed, seen: new Set() };
    wishes.add(wish);
    // A scan that reports each device once has perhaps reported the one that is looked for.
    if (!running?.repeats || !covers(running, wish)) restart();
    return () => {
      if (wishes.delete(wish) && wishes.size === 0) stop();
    };
  };
}
