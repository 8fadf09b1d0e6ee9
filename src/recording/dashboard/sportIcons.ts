/*
 * Gives each sport its icon; the `Record` type demands an entry for every `RecordingSport`.
 */
import type { IconName } from '#/design/text/Icon';
import type { RecordingSport } from '../types';

export const sportIcons: Record<RecordingSport, IconName> = {
  cycling: 'ion/bicycle',
  running: 'mci/run',
  heartRate: 'mci/heart-pulse',
};
