import type { RingHistory } from '#/devices/protocols/ring/history';
import type { RingBattery } from '#/devices/protocols/ring/packets';

// What a ring tells is known only from here on; the screens below see it in the same state.
declare module '#/shell/chrome/deviceConnections' {
  interface RingConnectionState {
    /** As last read. */
    battery: RingBattery | null;
    /** What the phone keeps of the remembered ring. */
    history: RingHistory | null;
  }
}
