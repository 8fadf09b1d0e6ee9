import type { ZoneMethod } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import {
  buildSpeedZoneCalculatePayload,
  isDistanceTimeMethod,
} from '#/workout-model/zones/speedZones';
import { readThresholds, type ThresholdForm } from '#/workout-model/zones/thresholdForm';
import type { ZoneKind } from '#/workout-model/zones/zoneKinds';

/** What the server calculates the zones from, or the key of the text that says what is missing. */
export function calculationBody(
  kind: ZoneKind,
  method: ZoneMethod | undefined,
  form: ThresholdForm,
): { body: object } | { error: TextKey } {
  if (!method) return { error: 'athleteSettings.trainingEditor.methodRequired' };
  if (kind === 'speed') {
    const body = buildSpeedZoneCalculatePayload(method, form.race5, form.race10, form.pace);
    if (body.speed) return { body };
    const missing = isDistanceTimeMethod(method.calculation_type_id) ? 'race' : 'pace';
    return { error: `athleteSettings.trainingEditor.${missing}Required` };
  }
  const read = readThresholds(kind, form);
  if ('error' in read) return read;
  return { body: { zone_type: kind, calculation_method: method.id, ...read.thresholds } };
}

/** The text that follows a calculation; power has none of its own. */
export const calculatedText: Readonly<Record<ZoneKind, TextKey>> = {
  heart_rate: 'athleteSettings.trainingEditor.heartCalculated',
  speed: 'athleteSettings.trainingEditor.paceCalculated',
  power: 'athleteSettings.trainingEditor.namesSaved',
};
