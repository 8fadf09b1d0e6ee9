import type { Sport } from './people.ts';
import { type Block, coolDown, repeat, type Step, steady, step, warmUp } from './structures.ts';

/** Words for how hard to go, hardest first, with the range each one stands for. */
const EFFORTS: [words: RegExp, low: number, high: number, title: string][] = [
  [/vo2|max|توان هوازی|بیشینه|اکسیژن|الأكسجين|خیلی سخت/i, 110, 118, 'تناوب توان هوازی'],
  [/threshold|آستانه|العتبة|ftp/i, 95, 100, 'تناوب آستانه'],
  [/tempo|تمپو/i, 80, 88, 'تمپو'],
  [/easy|recovery ride|سبک|آرام|سهل/i, 50, 60, 'ریکاوری سبک'],
];

const NUMBERS = [
  'two|دو(?! ?میدانی)|اثنين',
  'three|سه|ثلاثة',
  'four|چهار|أربعة',
  'five|پنج|خمسة',
  'six|شش|ستة',
  'seven|هفت|سبعة',
  'eight|هشت|ثمانية',
].map((words) => new RegExp(`(?<!\\p{L})(?:${words})(?!\\p{L})`, 'giu'));

/** A wish with all its numbers in Latin digits. */
function plain(wish: string): string {
  const digits = wish
    .replace(/[۰-۹]/g, (digit) => String(digit.charCodeAt(0) - 0x06f0))
    .replace(/[٠-٩]/g, (digit) => String(digit.charCodeAt(0) - 0x0660));
  return NUMBERS.reduce((text, word, at) => text.replace(word, String(at + 2)), digits);
}

const inMetres = (each: Step, metres: number): Step => ({
  ...each,
  length: { value: metres, unit: 'meter' },
});

const SETS =
  /(\d{1,2})\s*(?:[x×*]|تا|عدد|تکرار|در|مرات|تكرارات)\D{0,12}?(\d{1,4})\s*(m(?!\p{L})|met|متر)?/iu;
const PAUSE =
  /(\d{1,2})\s*(?:min\w*|دقیقه|دقائق|')?\s*(?:rest|recover|استراحت|بازیابی|ریکاوری|استشفاء)/i;

interface Wish {
  blocks: Block[];
  title: string;
  /** More was asked for than the metric can say. */
  eased: boolean;
}

/**
 * Builds steps from phrases such as "5x4 min threshold, 2 min rest", "8 × 400 m, rest until the lap
 * button", "2 hours in zone 2" or "۴۵ دقیقه سبک".
 */
export function blocksOf(prompt: string, hardest: number): Wish {
  const words = plain(prompt);
  const [, low = 62, high = 72, title = 'استقامت پایه'] =
    EFFORTS.find(([pattern]) => pattern.test(words)) ?? [];
  const range = [Math.min(low, hardest - 5), Math.min(high, hardest)] as const;
  const eased = high > hardest;
  const zone = /(?:\bz|zone|زون|ناحیه|المنطقة)\s*(\d+)/i.exec(words)?.[1];
  const called = (each: Step): Step => (zone ? { ...each, name: `Z${zone}` } : each);

  const [, count, length, metres] = SETS.exec(words) ?? [];
  if (count && length) {
    const minutes = metres ? 2 : Number(length);
    const work = called(step('interval', minutes, ...range));
    const pause = Number(PAUSE.exec(words)?.[1] ?? Math.max(2, Math.round(minutes / 2)));
    const rest = step('recovery', pause, 45, 55);
    if (/\blap\b|\bopen\b|دکمه|آزاد/i.test(words)) rest.openDuration = 'true';
    const sets = repeat(Number(count), metres ? inMetres(work, Number(length)) : work, rest);
    return {
      blocks: [warmUp(15), sets, coolDown(10)],
      title,
      eased,
    };
  }
  const hours = /(\d{1,2})\s*(?:hour|hr|ساعت)/i.exec(words)?.[1];
  const minutes = hours
    ? Number(hours) * 60
    : Number(/(\d{1,3})\s*(?:min|دق)/i.exec(words)?.[1] ?? 60);
  const main = steady(minutes, ...range);
  main.steps = main.steps.map(called);
  // Long steps are written in minutes.
  if (hours) for (const each of main.steps) each.length = { value: minutes, unit: 'minute' };
  return { blocks: [warmUp(10), main, coolDown(5)], title, eased };
}

const SPORTS: [words: RegExp, sport: Sport][] = [
  [/\brun|\btrack\b|دویدن|دو ?میدانی|الجري|مضمار/i, 'run'],
  [/\bbike|\bride|دوچرخه|دراج/i, 'bike'],
  [/\bswim|شنا|سباحة/i, 'swim'],
];

export const sportIn = (wish: string): Sport | undefined =>
  SPORTS.find(([words]) => words.test(wish))?.[1];

/** How many repeats a wish asks for, such as "make it six repeats". */
export function repeatsIn(wish: string): number | null {
  const words = plain(wish);
  const found =
    /(\d{1,2})\s*(?:repeat|times|تکرار|بار|تكرار)/i.exec(words) ??
    /تکرار\S* را به (\d{1,2})/.exec(words);
  return found && Number(found[1]);
}
