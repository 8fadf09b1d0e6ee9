import { serverNumber } from '../numbers';

/** Icon names by the id of the workout type. */
export const SPORT_ICON_NAMES = {
  1: 'run-fast',
  2: 'bike-fast',
  3: 'swim',
  4: 'wall',
  5: 'weight-lifter',
  6: 'flag-checkered',
  7: 'sofa-single',
  8: 'bike',
  9: 'dumbbell',
  10: 'timer-outline',
  11: 'ski-cross-country',
  12: 'rowing',
  13: 'dots-horizontal',
  14: 'walk',
} as const;

export type SportIconName =
  | (typeof SPORT_ICON_NAMES)[keyof typeof SPORT_ICON_NAMES]
  | 'hiking'
  | 'yoga'
  | 'soccer'
  | 'basketball'
  | 'tennis';

/**
 * Words of a sport's name, in an order that settles what a name with two of them means. Names are
 * compared without blanks, hyphens and joiners.
 */
const words: readonly (readonly [RegExp, SportIconName])[] = [
  [/mountain|mtb|کوهستان/, 'bike'],
  [/brick|multisport|triathlon|duathlon|چندگانه|سهگانه|دوگانه/, 'wall'],
  [/crosstrain|crossfit|ترکیبی/, 'weight-lifter'],
  [/strength|weight|gym|قدرت|بدنساز/, 'dumbbell'],
  [/swim|سباحة|^شنا$|^شنای/, 'swim'],
  [/walk|پیاده|مشي/, 'walk'],
  [/hike|hiking|کوهنورد/, 'hiking'],
  [/row|قایق|تجديف/, 'rowing'],
  [/ski|اسکی/, 'ski-cross-country'],
  [/race|مسابقه/, 'flag-checkered'],
  [/dayoff|rest|استراحت/, 'sofa-single'],
  [/custom|سفارشی/, 'timer-outline'],
  [/run|athletics|trail|دویدن|جري|track(?:and|&)?field|دوو{0,2}میدانی/, 'run-fast'],
  [/bike|cycl|ride|دوچرخ|دراج/, 'bike-fast'],
  [/yoga|pilates|یوگا|پیلاتس/, 'yoga'],
  [/football|soccer|فوتبال/, 'soccer'],
  [/basketball|بسکتبال/, 'basketball'],
  [/tennis|تنیس/, 'tennis'],
];

export function resolveSportIconName(typeId?: unknown, name?: string | null): SportIconName {
  const id = serverNumber(typeId);
  if (id !== null && Object.hasOwn(SPORT_ICON_NAMES, id))
    return SPORT_ICON_NAMES[id as keyof typeof SPORT_ICON_NAMES];
  const squeezed = (name ?? '').toLowerCase().replace(/[\s_\-\u200C]/g, '');
  return words.find(([pattern]) => pattern.test(squeezed))?.[1] ?? 'dots-horizontal';
}
