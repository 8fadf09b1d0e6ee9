import type { SportIconName } from './IconComp';
import { sportWithId } from './sportOf';
import { sports } from './sports';

/**
 * Words of a sport's name, in an order that settles what a name with two of them means. Names are
 * compared without blanks, hyphens and joiners.
 */
const words: Readonly<Record<Exclude<SportIconName, 'dots-horizontal'>, RegExp>> = {
  bike: /mountain|mtb|کوهستان/,
  wall: /brick|multisport|triathlon|duathlon|چندگانه|سهگانه|دوگانه/,
  'weight-lifter': /crosstrain|crossfit|ترکیبی/,
  dumbbell: /strength|weight|gym|قدرت|بدنساز/,
  swim: /swim|سباحة|^شنا$|^شنای/,
  walk: /walk|پیاده|مشي/,
  hiking: /hike|hiking|کوهنورد/,
  rowing: /row|قایق|تجديف/,
  'ski-cross-country': /ski|اسکی/,
  'flag-checkered': /race|مسابقه/,
  'sofa-single': /dayoff|rest|استراحت/,
  'timer-outline': /custom|سفارشی/,
  'run-fast': /run|athletics|trail|دویدن|جري|track(?:and|&)?field|دوو{0,2}میدانی/,
  'bike-fast': /bike|cycl|ride|دوچرخ|دراج/,
  yoga: /yoga|pilates|یوگا|پیلاتس/,
  soccer: /football|soccer|فوتبال/,
  basketball: /basketball|بسکتبال/,
  tennis: /tennis|تنیس/,
};

export function resolveSportIconName(typeId?: unknown, name?: string | null): SportIconName {
  const sport = sportWithId(typeId);
  if (sport) return sports[sport].icon;
  const squeezed = (name ?? '').toLowerCase().replace(/[\s_\-\u200C]/g, '');
  const found = Object.entries(words).find(([, pattern]) => pattern.test(squeezed));
  return found ? (found[0] as SportIconName) : 'dots-horizontal';
}
