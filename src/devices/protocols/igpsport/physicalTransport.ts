/*
 * Opens a Bluetooth connection over one given route and turns it into an `IgpLink`. `connect`
 * makes sure the radio is on, aborts the attempt before it and connects; `open` then lists the
 * services, picks channels, starts the exchange, greets where the route asks for it and reads the
 * identity. Each attempt has its own abort signal, and link and exchange both close on it, so
 * `dispose` or a newer `connect` also ends a link already handed out.
 */
import { bluetooth } from '#/platform/bluetooth';
import type { BluetoothLink } from '#/platform/bluetoothCentral';
import { cancelled } from '../wire/deviceRequest';
import { DEVICE_INFORMATION } from '../wire/standardUuid';
import { usableChannels } from './channels';
import { type IgpExchange, openExchange } from './exchange';
import { igpCommand, payloadOf } from './frame';
import { readIdentity } from './identity';
import type { IgpLink } from './link';
import { createIgpLink } from './operations';
import type { IgpRoute } from './routes';
import { CONTROL } from './services';

const CONNECT_PATIENCE_MS = 15_000;
/** Commands that greet a device. It doesn't answer them. */
const GREETINGS = [
  [10, 1],
  [4, 1],
  [11, 6],
] as const;

/** One connection to one computer at a time, over one route. */
export interface IgpPhysicalTransport {
  /** `lost` is called when the device goes by itself. */
  connect(address: string, lost: () => void, name?: string | null): Promise<IgpLink>;
  /** Ends the connection, or the attempt, for good. */
  dispose(): void;
}

export function createIgpPhysicalTransport(route: IgpRoute): IgpPhysicalTransport {
  let disposed = false;
  let attempt = new AbortController();

  async function open(
    link: BluetoothLink,
    signal: AbortSignal,
    lost: () => void,
    name: string | null | undefined,
  ): Promise<IgpLink> {
    // Listens before the first wait, so that an abort while services are listed closes the link.
    // It stays on after `open` returns.
    signal.addEventListener('abort', () => void link.close());
    const services = await link.services();
    // A refusal to hurry is no reason to give up.
    if (route.legacy) await link.hurry().catch(() => undefined);
    // An abort during the waits above must not lead to a new exchange.
    if (signal.aborted) throw cancelled();
    const channels = usableChannels(services, route.legacy);
    const exchange = openExchange(link, channels, route.legacy, lost);
    signal.addEventListener('abort', () => void exchange.close());
    if (route.initialize && channels.has(CONTROL)) await greet(exchange);
    const tells = services.some(({ uuid }) => uuid === DEVICE_INFORMATION);
    return createIgpLink(exchange, name, tells ? await readIdentity(link, signal) : undefined);
  }

  return {
    async connect(address, lost, name) {
      const state = await bluetooth().state();
      // Looks at `disposed` only after the wait, as `dispose` may have come meanwhile.
      if (disposed || state !== 'on') throw new Error('DEVICE_BLUETOOTH');
      attempt.abort();
      attempt = new AbortController();
      const { signal } = attempt;
      let link: BluetoothLink | undefined;
      try {
        link = await bluetooth().connect(address, {
          timeoutMs: CONNECT_PATIENCE_MS,
          announces: null,
          mtu: route.requestMTU,
          signal,
        });
        return await open(link, signal, lost, name);
      } catch (error) {
        await link?.close().catch(() => undefined);
        // After an abort, whatever broke is told as a cancellation.
        throw signal.aborted ? cancelled() : error;
      }
    },
    dispose() {
      disposed = true;
      attempt.abort();
    },
  };
}

async function greet(exchange: IgpExchange): Promise<void> {
  for (const [command, sub] of GREETINGS) {
    await exchange.write(CONTROL, igpCommand(command, sub, payloadOf(command, sub)));
  }
}
