/*
 * Picks a device's icon: a ring for kind `ring`, a bike for any other.
 */
import type { IconName } from '#/design/text/Icon';
import type { DeviceKind } from '#/shell/chrome/deviceConnections';

export const deviceIcon = (kind: DeviceKind): IconName =>
  kind === 'ring' ? 'mci/ring' : 'mci/bike';
