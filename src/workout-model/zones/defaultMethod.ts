import type { Id, ZoneMethod, ZoneSet } from '#/backend/types';
import { serverNumber } from '../numbers';
import type { ZoneKind } from './zoneKinds';

/** The authors whose method a kind starts with; the second pattern is the method itself. */
const AUTHORS: Readonly<Record<ZoneKind, readonly [RegExp, RegExp] | null>> = {
  power: [/coggan/i, /^(?:andy\s+)?coggan(?:\s+\(\d+\))?$/i],
  heart_rate: [/friel/i, /^(?:joe\s+)?friel(?:\s+\(\d+\))?$/i],
  speed: null,
};

/** The method that a screen has selected at first; null when the athlete is to choose. */
export function defaultZoneMethod(
  kind: ZoneKind,
  methods: readonly ZoneMethod[],
  stored?: ZoneSet['calculation_method_id'],
  current?: Id | null,
): number | null {
  const available = (id: unknown) => {
    const wanted = serverNumber(id);
    return wanted !== null && methods.some((method) => serverNumber(method.id) === wanted)
      ? wanted
      : null;
  };
  const storedId = typeof stored === 'object' ? stored?.id : stored;
  const known = available(current) ?? available(storedId);
  const author = AUTHORS[kind];
  if (known !== null || !author) return known;
  const [anyOfAuthor, plain] = author;
  const candidates = methods.filter(({ name }) => anyOfAuthor.test(name ?? ''));
  const chosen = candidates.find(({ name }) => plain.test(name?.trim() ?? '')) ?? candidates[0];
  return serverNumber(chosen?.id);
}
