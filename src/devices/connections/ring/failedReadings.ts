/*
 * Turns the failures of a ring's history into translated names for the user.
 */
import { kindOf, type RingHistory } from '#/devices/protocols/ring/history';
import { t } from '#/locale/translate';

const names = {
  heart_rate: 'pulse',
  hrv_proxy: 'hrvSource',
  activity: 'steps',
  sleep: 'sleep',
  stress: 'stress',
  spo2: 'oxygen',
  temperature: 'temperature',
} as const;

/** What the ring's last sync couldn't read, each kind once. */
export function failedReadings({ failures }: Pick<RingHistory, 'failures'>): string[] {
  const kinds = new Set(failures.map(({ key }) => kindOf(key)));
  // Several failures of one kind give one name, in order of first appearance; a kind without an
  // entry in `names` is dropped.
  return [...kinds].flatMap((kind) =>
    Object.hasOwn(names, kind) ? [t(`ring.${names[kind as keyof typeof names]}`)] : [],
  );
}
