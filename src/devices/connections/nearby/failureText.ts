/*
 * Turns a failure code into the sentence the user reads. An ordered table pairs each text key with
 * a test on the code, the device family and the sync stage, and the first test that passes gives
 * the key; a code that fits none gets `other`. The order carries meaning: exact codes stand ahead
 * of prefixes that would swallow them, as `IGP_WORKOUT_UNSUPPORTED` before `IGP_WORKOUT` before
 * `IGP_`. The same lookup tells whether a failure counts as a refused permission.
 */
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { DeviceKind, SyncStage } from '#/shell/chrome/deviceConnections';

/**
 * Without a stage, as when `isRefusal` asks, a `DEVICE_HTTP_` code can't fit the rule for `send`
 * and goes on to `refused` or `upload`.
 */
type Test = (code: string, kind: DeviceKind | null, stage?: SyncStage) => boolean;

const is =
  (...codes: string[]): Test =>
  (code) =>
    codes.includes(code);
const begins =
  (...starts: string[]): Test =>
  (code) =>
    starts.some((start) => code.startsWith(start));
/**
 * Matches anywhere in the code and minds the case, which is why the table lists both `PERMISSION`
 * and `permission`.
 */
const holds =
  (...parts: string[]): Test =>
  (code) =>
    parts.some((part) => code.includes(part));

/** The first that fits has the text. */
const rules: readonly (readonly [text: KeyBelow<'nearby.error'>, test: Test])[] = [
  ['identity', is('IGP_ROUTE_IDENTITY')],
  ['unsupported', is('IGP_SERVICE_UNSUPPORTED', 'IGP_PROTOCOL_UNSUPPORTED', 'DEVICE_UNSUPPORTED')],
  ['garminService', is('GARMIN_SERVICE_UNSUPPORTED')],
  ['garminIdentity', is('GARMIN_ROUTE_IDENTITY')],
  ['garminAlgorithm', is('GARMIN_AUTH_ALGORITHM')],
  ['garminWorkout', begins('GARMIN_UPLOAD', 'GARMIN_WORKOUT')],
  ['garminKey', is('GARMIN_AUTH_KEY_REQUIRED')],
  ['garminOutOfBand', is('GARMIN_AUTH_OOB_REQUIRED')],
  ['garminKeyStorage', is('GARMIN_AUTH_STORAGE')],
  ['garminVersion', is('GARMIN_AUTH_NATIVE_REQUIRED')],
  ['garminPairing', is('GARMIN_PAIRING_KEY_NOT_SAVED')],
  [
    'garminTransfer',
    begins(
      ...['GARMIN_TRANSFER', 'GARMIN_FILE', 'GARMIN_DIRECTORY', 'GARMIN_DOWNLOAD', 'GARMIN_FILTER'],
      ...['GARMIN_PULL', 'GARMIN_PIPE', 'GARMIN_PROTOBUF', 'GARMIN_COMPRESSION'],
      ...['GARMIN_RELIABLE', 'GARMIN_CONFIGURATION'],
    ),
  ],
  [
    'garminConnection',
    (code, kind) =>
      code.startsWith('GARMIN_') || (kind === 'garmin' && code === 'DEVICE_DISCONNECTED'),
  ],
  ['otherJob', is('DEVICE_OTHER_JOB')],
  ['signIn', is('DEVICE_AUTH_REQUIRED')],
  ['permission', holds('PERMISSION', 'permission')],
  ['bluetooth', holds('BLUETOOTH', 'bluetooth')],
  ['location', holds('location')],
  ['pending', holds('PENDING')],
  ['phoneOnly', holds('NATIVE')],
  ['workoutUnsupported', is('IGP_WORKOUT_UNSUPPORTED')],
  ['workout', begins('IGP_WORKOUT')],
  ['file', begins('IGP_')],
  ['storageFull', is('DEVICE_STORAGE_ENOSPC')],
  ['storage', begins('DEVICE_STORAGE')],
  // The server was asked for the planned workouts: no ride was on its way.
  ['workout', (code, _, stage) => stage === 'send' && /^DEVICE_(HTTP_|NETWORK)/.test(code)],
  [
    'refused',
    is(
      ...['DEVICE_HTTP_400', 'DEVICE_HTTP_413', 'DEVICE_HTTP_422'],
      ...['DEVICE_UPLOAD_RECEIPT', 'DEVICE_PROCESSING_FAILED'],
    ),
  ],
  ['upload', begins('DEVICE_HTTP_', 'DEVICE_NETWORK')],
];

/**
 * `DEVICE_HTTP_413` gives `workout` at the stage `send` and `refused` at another, while
 * `DEVICE_HTTP_500` outside `send` falls through to `upload`.
 */
const reasonOf = (...failure: Parameters<Test>) =>
  rules.find(([, test]) => test(...failure))?.[0] ?? 'other';

/** Whether the user, or the phone, has refused what a search or a connection takes. */
export const isRefusal = (code: string, kind: DeviceKind | null): boolean =>
  reasonOf(code, kind) === 'permission';

/**
 * What the user reads of a failure; `kind` is the family whose screen shows it, `stage` what a sync was
 * doing.
 */
export function failureText(code: string, kind: DeviceKind | null, stage?: SyncStage): string {
  return t(`nearby.error.${reasonOf(code, kind, stage)}`);
}
