import { isRecord } from '#/backend/api/readers';

export type CheckinSport = 'cycling' | 'swimming' | 'running' | 'multisport';

/** Where a profile names its sport, the surest place first. */
const SPORT_FIELDS = [
  'primary_sport',
  'primary_sport_id',
  'sport_type',
  'sport_type_id',
  'sports',
  'sport_types',
];
const NAME_FIELDS = ['discipline', 'name', 'title', 'english_name', 'persian_name', 'id'];

/** What a profile may be wrapped in. */
const WRAPPERS = ['data', 'details', 'athlete', 'user'];
const MOST_LEVELS = 4;

/** The first that a name fits, or the server's id of the sport type. */
const SPORTS: readonly [RegExp, CheckinSport][] = [
  [/triathlon|multisport|سه.?گانه|چند.?رشته/, 'multisport'],
  [/^1$|cycl|bike|دوچرخه/, 'cycling'],
  [/^2$|swim|شنا/, 'swimming'],
  [/^3$|^run$|running|runner|athletics|دو.?و?.?میدانی|دویدن/, 'running'],
];

const firstOf = <Value>(
  values: readonly Value[],
  read: (value: Value) => CheckinSport | undefined,
): CheckinSport | undefined => {
  for (const value of values) {
    const sport = read(value);
    if (sport) return sport;
  }
  return undefined;
};

function sportOf(value: unknown): CheckinSport | undefined {
  if (Array.isArray(value)) {
    const sports = new Set(value.flatMap((each) => sportOf(each) ?? []));
    return sports.size > 1 ? 'multisport' : [...sports][0];
  }
  if (isRecord(value)) return firstOf(NAME_FIELDS, (name) => sportOf(value[name]));
  const name = String(value ?? '')
    .trim()
    .toLowerCase();
  return SPORTS.find(([pattern]) => pattern.test(name))?.[1];
}

/** The sport that a profile is about, which decides what its owner is asked and shown. */
export function resolveCheckinSport(profile: unknown, level = 0): CheckinSport | undefined {
  if (!isRecord(profile) || level > MOST_LEVELS) return undefined;
  return (
    firstOf(SPORT_FIELDS, (name) => sportOf(profile[name])) ??
    firstOf(WRAPPERS, (name) => resolveCheckinSport(profile[name], level + 1))
  );
}
