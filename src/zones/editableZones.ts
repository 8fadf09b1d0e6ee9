import { recordsOf } from '#/backend/api/readers';
import type { AthleteZones, Id, ZoneMethod, ZoneRange } from '#/backend/types';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { formatPaceSeconds } from '#/workout-model/pace';
import { defaultZoneMethod } from '#/workout-model/zones/defaultMethod';
import { emptyThresholdForm, type ThresholdForm } from '#/workout-model/zones/thresholdForm';
import { type ZoneKind, zoneKinds } from '#/workout-model/zones/zoneKinds';

/** An athlete's zones of one kind, as the editor starts from them. */
export interface EditableZones {
  methods: ZoneMethod[];
  methodId: number | null;
  zones: ZoneRange[];
  /** They are percent of a threshold that nobody knows. */
  inPercent: boolean;
  /** Watts; 0 when it isn't set. */
  ftp: number;
  /** The saved threshold pace as text; empty when there is none. */
  savedPace: string;
  form: ThresholdForm;
}

const textOf = (value: unknown): string => String(serverNumber(value) ?? '');

/**
 * @param chosen The method that the user has chosen.
 * @param known The method where the record names none.
 */
export function editableZones(
  kind: ZoneKind,
  record: AthleteZones,
  chosen: Id | null,
  known?: Id | null,
): EditableZones {
  const { type, set: setName } = zoneKinds[kind];
  const saved = record.zones ?? {};
  const set = saved[setName] ?? {};
  const methods = recordsOf(record.types)
    .filter((entry) => serverNumber(entry.type) === type)
    .flatMap((entry) => recordsOf(entry.methods))
    .map((method) => ({ ...method, id: Number(method.id) }));
  const storedMethod =
    set.calculation_method_id ?? set.calculation_method ?? set.method_id ?? known;
  const speed = positiveNumber(set.threshold);
  const pace = positiveNumber(set.pace_seconds_per_km) ?? (speed && 1000 / speed);
  const savedPace = kind === 'speed' && pace ? formatPaceSeconds(pace) : '';
  const ftp = saved.ftp ?? set.threshold;
  return {
    methods,
    methodId: defaultZoneMethod(kind, methods, storedMethod, chosen),
    zones: set.zones ?? [],
    inPercent: set.in_percent === true,
    ftp: serverNumber(ftp) ?? 0,
    savedPace,
    form: {
      ...emptyThresholdForm,
      ftp: textOf(ftp),
      lt_hr: textOf(saved.lt_hr),
      max_hr: textOf(saved.max_hr),
      rest_hr: textOf(saved.rest_hr),
      pace: savedPace,
    },
  };
}
