import type { TextKey } from '#/locale/texts';
import { typedNumber } from '#/locale/typedNumber';
import { positiveNumber } from '../numbers';
import { parseRaceTimeString } from './speedZones';
import type { ZoneKind } from './zoneKinds';

/** The thresholds as they are typed. */
export interface ThresholdForm {
  ftp: string;
  lt_hr: string;
  max_hr: string;
  rest_hr: string;
  pace: string;
  race5: string;
  race10: string;
}

export const emptyThresholdForm: Readonly<ThresholdForm> = {
  ftp: '',
  lt_hr: '',
  max_hr: '',
  rest_hr: '',
  pace: '',
  race5: '',
  race10: '',
};

export interface ThresholdField {
  name: keyof ThresholdForm;
  /** A text key. */
  label: TextKey;
  /** A time has an example to follow; all else is a number. */
  example?: string;
}

const paceFields: readonly ThresholdField[] = [
  { name: 'pace', label: 'athleteSettings.trainingEditor.threshold', example: '5:15' },
];

const fieldsOfKind: Readonly<Record<ZoneKind, readonly ThresholdField[]>> = {
  power: [{ name: 'ftp', label: 'athleteSettings.powerEditor.ftpLabel' }],
  heart_rate: [
    { name: 'lt_hr', label: 'athleteSettings.trainingEditor.lthr' },
    { name: 'max_hr', label: 'athleteSettings.trainingEditor.maxHr' },
    { name: 'rest_hr', label: 'athleteSettings.trainingEditor.restHr' },
  ],
  speed: paceFields,
};

const raceFields: readonly ThresholdField[] = [
  { name: 'race5', label: 'athleteSettings.trainingEditor.race5', example: '25:00' },
  { name: 'race10', label: 'athleteSettings.trainingEditor.race10', example: '52:00' },
];

export const thresholdFields = (kind: ZoneKind, fromRaces = false): readonly ThresholdField[] =>
  kind === 'speed' && fromRaces ? raceFields : fieldsOfKind[kind];

/** Whether a field may hold the text while it is typed. */
export const isNumberInput = (text: string): boolean => /^\d*[.,]?\d*$/.test(text);
export const isTimeInput = (text: string): boolean => /^[\d:]*$/.test(text);

type ZoneThresholds = Partial<
  Record<'ftp' | 'lt_hr' | 'max_hr' | 'rest_hr' | 'pace_seconds_per_km', number>
>;

/** The thresholds to send, or the key of the text that asks for the one that is missing. */
export function readThresholds(
  kind: ZoneKind,
  form: ThresholdForm,
): { thresholds: ZoneThresholds } | { error: TextKey } {
  if (kind === 'speed') {
    const pace = positiveNumber(parseRaceTimeString(form.pace));
    if (pace === null) return { error: 'athleteSettings.trainingEditor.paceRequired' };
    return { thresholds: { pace_seconds_per_km: pace } };
  }
  if (kind === 'power') {
    const ftp = positiveNumber(typedNumber(form.ftp));
    return ftp === null
      ? { error: 'athleteSettings.powerEditor.invalidFtp' }
      : { thresholds: { ftp } };
  }
  const lt_hr = positiveNumber(typedNumber(form.lt_hr));
  if (lt_hr === null) return { error: 'athleteSettings.trainingEditor.lthrRequired' };
  const max_hr = typedNumber(form.max_hr);
  const rest_hr = typedNumber(form.rest_hr);
  if (Number.isNaN(max_hr) || Number.isNaN(rest_hr))
    return { error: 'workoutBuilder.intensityInputs.numberRequired' };
  if (max_hr && max_hr < lt_hr) return { error: 'athleteSettings.trainingEditor.lthrAboveMax' };
  return { thresholds: { lt_hr, ...(max_hr && { max_hr }), ...(rest_hr && { rest_hr }) } };
}
