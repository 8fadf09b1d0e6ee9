import type { IconName } from '#/design/text/Icon';
import { sportWithId } from './sportOf';
import { sports } from './sports';

/**
 * The icons with the words of a name that lead to them, in an order that settles what a name with
 * two of them means. Names are compared without blanks, hyphens and joiners.
 */
export const sportIcons = {
  bike: { glyph: 'mci/bike', words: /mountain|mtb|کوهستان/ },
  wall: { glyph: 'mci/wall', words: /brick|multisport|triathlon|duathlon|چندگانه|سهگانه|دوگانه/ },
  'weight-lifter': { glyph: 'mci/weight-lifter', words: /crosstrain|crossfit|ترکیبی/ },
  dumbbell: { glyph: 'mci/dumbbell', words: /strength|weight|gym|قدرت|بدنساز/ },
  swim: { glyph: 'mci/swim', words: /swim|سباحة|^شنا$|^شنای/ },
  walk: { glyph: 'mci/walk', words: /walk|پیاده|مشي/ },
  hiking: { glyph: 'mci/hiking', words: /hike|hiking|کوهنورد/ },
  rowing: { glyph: 'mci/rowing', words: /row|قایق|تجديف/ },
  'ski-cross-country': { glyph: 'mci/ski-cross-country', words: /ski|اسکی/ },
  'flag-checkered': { glyph: 'mci/flag-checkered', words: /race|مسابقه/ },
  'sofa-single': { glyph: 'mci/sofa-single', words: /dayoff|rest|استراحت/ },
  'timer-outline': { glyph: 'mci/timer-outline', words: /custom|سفارشی/ },
  'run-fast': {
    glyph: 'mci/run-fast',
    words: /run|athletics|trail|دویدن|جري|track(?:and|&)?field|دوو{0,2}میدانی/,
  },
  'bike-fast': { glyph: 'mci/bike-fast', words: /bike|cycl|ride|دوچرخ|دراج/ },
  yoga: { glyph: 'mci/yoga', words: /yoga|pilates|یوگا|پیلاتس/ },
  soccer: { glyph: 'mci/soccer', words: /football|soccer|فوتبال/ },
  basketball: { glyph: 'mci/basketball', words: /basketball|بسکتبال/ },
  tennis: { glyph: 'mci/tennis', words: /tennis|تنیس/ },
  'dots-horizontal': { glyph: 'mci/dots-horizontal', words: /^/ },
} as const satisfies Record<string, { glyph: IconName; words: RegExp }>;

export type SportIconName = keyof typeof sportIcons;

export function resolveSportIconName(typeId?: unknown, name?: string | null): SportIconName {
  const sport = sportWithId(typeId);
  if (sport) return sports[sport].icon;
  const squeezed = (name ?? '').toLowerCase().replace(/[\s_\-\u200C]/g, '');
  const found = Object.entries(sportIcons).find(([, { words }]) => words.test(squeezed));
  return (found?.[0] ?? 'dots-horizontal') as SportIconName;
}

/** The drawn icon of a sport. */
export const sportGlyph = (typeId?: unknown, name?: string | null): IconName =>
  sportIcons[resolveSportIconName(typeId, name)].glyph;
