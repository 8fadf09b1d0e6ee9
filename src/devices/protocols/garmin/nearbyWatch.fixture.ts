// Tests run on the browser's side, where devices can be plugged in.
import { plugRadio } from '#/platform/radio.fixture';
import { createAir } from '../../../../sandbox/radio/air';
import type { Peer, Phone } from '../../../../sandbox/radio/peer';
import { GARMIN_V1, garminUuid } from './services';
import { agree, introduction, streamingWatch } from './watch.fixture';

export const ADDRESS = 'A0:00:00:00:00:01';
export const TAG = [2, 0, 0, 0, 0, 0, 0, 0];
/**
 * Must not be 0, since a first byte of 0 marks control messages on the shared route.
 */
export const HANDLE = 9;

export const V1 = {
  [garminUuid('4c80')]: ['writeWithoutResponse'],
  [garminUuid('cd28')]: ['notify'],
};
export const ML = {
  [garminUuid('2821')]: ['writeWithoutResponse'],
  [garminUuid('2811')]: ['notify'],
};

/**
 * With `silent` the watch still answers control messages but does not introduce itself.
 */
interface Wishes {
  routes?: Record<string, Record<string, string[]>>;
  answer?: typeof agree;
  silent?: boolean;
  addresses?: number[][];
}

/** A watch that speaks without encryption, over either of its services. */
export function nearbyWatch({
  routes = { [GARMIN_V1]: V1 },
  answer = agree,
  silent,
  addresses,
}: Wishes = {}) {
  const writes: number[][] = [];
  let phone: Phone | undefined;
  const notify = (characteristic: string, ...bytes: number[]) =>
    phone?.notify(garminUuid(characteristic), Uint8Array.from(bytes));
  // Follows the latest subscription and decides how bytes are framed in both directions.
  let shared = false;
  // The callback looks at `shared` on each call, so one stream serves either route; on the shared
  // one the handle goes before the bytes.
  const stream = streamingWatch(
    (bytes) => (shared ? notify('2811', HANDLE, ...bytes) : notify('cd28', ...bytes)),
    answer,
  );
  const greet = () => silent || stream.tell(5024, introduction(addresses));
  // Plays the device's side of handle 0: type 5 is answered with 6, and type 0 with 1, service 1,
  // status 0 and the handle. The last 0 turns numbered packets down, even if the phone offered
  // them. The greeting has to follow this answer, because a phone ignores data on a handle it has
  // not been given yet.
  const control = (bytes: Uint8Array) => {
    if (bytes[1] === 5) notify('2811', 0, 6, ...TAG);
    if (bytes[1] !== 0) return;
    notify('2811', 0, 1, ...TAG, 1, 0, 0, HANDLE, 0);
    greet();
  };
  const peer = {
    id: ADDRESS,
    name: 'Edge 530',
    advertises: [],
    mtu: 517,
    services: routes,
    connect(caller: Phone) {
      phone = caller;
      return {
        subscribed(characteristic: string) {
          shared = characteristic === garminUuid('2811');
          // The older service has no registration, so subscribing is the cue to greet there;
          // otherwise `control` greets.
          if (!shared) greet();
        },
        write(_: string, bytes: Uint8Array) {
          // Kept as written, with handle byte and control messages, before the stream gets its
          // part.
          writes.push([...bytes]);
          if (shared && bytes[0] === 0) control(bytes);
          else stream.read(shared ? bytes.subarray(1) : bytes);
        },
      };
    },
  } as unknown as Peer;
  plugRadio(createAir([peer]));
  const close = (status: number) => notify('2811', 0, 3, ...TAG, 1, 0, HANDLE, status);
  return { ...stream, writes, close, hangUp: () => phone?.hangUp() };
}
