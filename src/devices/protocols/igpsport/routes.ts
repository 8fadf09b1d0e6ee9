import { BluetoothFailure } from '#/platform/bluetoothRadio';
import { isIgp520 } from './igp520';
import type { IgpDeviceIdentity } from './link';

/** One way of talking to a computer. */
export interface IgpRoute {
  id: 'modern' | 'modern-safe' | 'legacy';
  /** Headers and contents travel apart, in small pieces. */
  legacy: boolean;
  requestMTU?: number;
  /** The device wants to be greeted first. */
  initialize: boolean;
}

export const IGP_ROUTES: readonly IgpRoute[] = [
  { id: 'modern', legacy: false, requestMTU: 247, initialize: true },
  { id: 'modern-safe', legacy: false, initialize: false },
  { id: 'legacy', legacy: true, initialize: false },
];

export const igpRoute = (id: unknown): IgpRoute | undefined =>
  IGP_ROUTES.find((route) => route.id === id);

/** What worked last with a device, and which device that was. */
export interface IgpRouteProfile extends IgpDeviceIdentity {
  version: 1;
  route: IgpRoute['id'];
}

const LONGEST_TEXT = 128;

export function validIgpRouteProfile(value: unknown): value is IgpRouteProfile {
  const profile = (value ?? {}) as Partial<IgpRouteProfile>;
  return (
    profile.version === 1 &&
    igpRoute(profile.route) !== undefined &&
    [profile.model, profile.firmware, profile.serial].every(
      (text) => text === undefined || (typeof text === 'string' && text.length <= LONGEST_TEXT),
    )
  );
}

/** The routes in the order in which they are worth trying. */
export function routeOrder(
  profile: IgpRouteProfile | null,
  name: string | null | undefined,
): IgpRoute[] {
  const preferred = profile?.route ?? (isIgp520(name) ? 'legacy' : 'modern');
  return [...IGP_ROUTES].sort((a, b) => Number(b.id === preferred) - Number(a.id === preferred));
}

const WRONG_ROUTE = new Set([
  'DEVICE_UNSUPPORTED',
  'DEVICE_TIMEOUT',
  'IGP_HEADER',
  'IGP_HEADER_CRC',
  'IGP_PAYLOAD_CRC',
  'IGP_FRAME_LIMIT',
  'IGP_TRUNCATED',
  'IGP_TAG',
  'IGP_VARINT',
  'IGP_LENGTH',
]);

/** Whether the failure may be the route's fault. */
export function retryIgpRoute(error: unknown): boolean {
  const { errorCode, message } = (error ?? {}) as { errorCode?: unknown; message?: unknown };
  return errorCode === BluetoothFailure.mtuRefused || WRONG_ROUTE.has(String(message));
}
