import type { ZoneSettings } from '#/backend/types';
import type { IconName } from '#/design/text/Icon';
import type { TextKey } from '#/locale/texts';

export type ZoneKind = 'heart_rate' | 'power' | 'speed';

interface KindRule {
  route: 'HeartZone' | 'PowerZone' | 'SpeedZone';
  /** The number that the server gives the kind's methods. */
  type: number;
  set: keyof ZoneSettings & `${ZoneKind}_zones`;
  icon: IconName;
  /** Text keys. */
  title: TextKey;
  menuLabel: TextKey;
  unit: TextKey;
  empty: TextKey;
}

/** In the order of the menu. */
export const zoneKinds: Readonly<Record<ZoneKind, KindRule>> = {
  heart_rate: {
    route: 'HeartZone',
    type: 1,
    set: 'heart_rate_zones',
    icon: 'ion/heart-outline',
    title: 'athleteSettings.trainingEditor.heartTitle',
    menuLabel: 'display.s048e35d22100',
    unit: 'athleteSettings.trainingEditor.bpm',
    empty: 'athleteSettings.trainingEditor.empty',
  },
  power: {
    route: 'PowerZone',
    type: 2,
    set: 'power_zones',
    icon: 'ion/flash-outline',
    title: 'athleteSettings.powerEditor.title',
    menuLabel: 'display.sc747d8f2b91c',
    unit: 'athleteSettings.powerEditor.watts',
    empty: 'athleteSettings.powerEditor.empty',
  },
  speed: {
    route: 'SpeedZone',
    type: 3,
    set: 'speed_zones',
    icon: 'ion/speedometer-outline',
    title: 'athleteSettings.trainingEditor.paceTitle',
    menuLabel: 'display.s129441406507',
    unit: 'athleteSettings.trainingEditor.metersSecond',
    empty: 'athleteSettings.trainingEditor.empty',
  },
};
