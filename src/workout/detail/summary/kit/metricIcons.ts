import type { IconName } from '#/design/text/Icon';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

interface MetricLook {
  icon: IconName;
  color: string;
}

const looks: readonly { names?: string[]; keys: TextKey[]; look: MetricLook }[] = [
  { keys: ['native.n9699c34220a4'], look: { icon: 'mci/clock-outline', color: '#6AD5F5' } },
  { keys: ['native.n53e4b74e582d'], look: { icon: 'mci/map-marker-distance', color: '#B8E87F' } },
  {
    names: ['TSS', 'rTSS', 'hrTSS'],
    keys: ['native.n943d7080a147'],
    look: { icon: 'mci/lightning-bolt', color: '#F0CA70' },
  },
  {
    names: ['IF'],
    // The second is how Persian tables write IF.
    keys: ['native.n32f2f8ba7185', 'workoutDetailParity.intensity'],
    look: { icon: 'mci/speedometer', color: '#C6A0EE' },
  },
  { keys: ['native.nf266486560d8'], look: { icon: 'mci/fire', color: '#F3A07E' } },
];

/** The icon that goes with a metric's name, as it is written in the current language. */
export const workoutMetricForLabel = (label: string): MetricLook | undefined =>
  looks.find(({ names, keys }) => names?.includes(label) || keys.some((key) => t(key) === label))
    ?.look;
