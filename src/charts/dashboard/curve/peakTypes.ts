import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

/** The kinds of best efforts, in the order of their tabs; the server names them so. */
export const PEAK_TYPES = ['pw_peak', 'hr_peak', 'sd_peak', 'cd_peak', 'eg_peak'] as const;

export type PeakType = (typeof PEAK_TYPES)[number];

/** The effort that tells most of an athlete, by sport. */
export type CurveMetric = 'power' | 'heart' | 'pace';

export const METRIC_PEAKS: Record<CurveMetric, PeakType> = {
  power: 'pw_peak',
  heart: 'hr_peak',
  pace: 'sd_peak',
};

export const PDC_COMPARE_PRESET_DAYS = [7, 14, 28, 90, 180, 365] as const;

/** So many days back, everything there is, or days of the user's choice. */
export type ComparePreset = (typeof PDC_COMPARE_PRESET_DAYS)[number] | 'all' | 'custom';

const TABS: Record<PeakType, TextKey> = {
  pw_peak: 'display.s191408bbdf45',
  hr_peak: 'display.sa85ad6426b58',
  sd_peak: 'display.s0a1352219dd5',
  cd_peak: 'display.sc825d7aadabe',
  eg_peak: 'workoutDetail.metrics.ascent',
};

const UNITS: Record<PeakType, string> = {
  pw_peak: 'W',
  hr_peak: 'bpm',
  sd_peak: 'km/h',
  cd_peak: 'rpm',
  eg_peak: 'm',
};

/** The words of all peak curves, in the language of the moment. */
export const PDC_LABELS = {
  get title() {
    return t('display.s15a46d90842d');
  },
  get compare() {
    return t('display.se4fdcb6234a9');
  },
  get from() {
    return t('display.s77e7a9224bb9');
  },
  get to() {
    return t('display.sb1e000640da2');
  },
  get customRangeTitle() {
    return t('display.sbcb3c59d16d5');
  },
  get applyRange() {
    return t('display.s33fefce6f07e');
  },
  get empty() {
    return t('display.sbee0dc229026');
  },
  get expand() {
    return t('display.s7e4855a72850');
  },
  get close() {
    return t('display.s313cbecb4dd3');
  },
  get rotateHint() {
    return t('display.sf8f5b867f87b');
  },
  range(preset: ComparePreset): string {
    if (preset === 'all') return t('display.s15270886eadd');
    return preset === 'custom' ? t('display.sa7ce6ad2a9a4') : String(preset);
  },
  tab: (type: PeakType): string => t(TABS[type]),
  unit: (type: PeakType): string => UNITS[type],
};
