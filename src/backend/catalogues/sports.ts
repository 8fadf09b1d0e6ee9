import type { SportTypeNode } from '#/backend/types';
import { persianName } from '#/locale/digits';
import { getLocale } from '#/locale/translate';

/** The server's sport types: id, English, Arabic and Persian name. */
const SPORTS: readonly (readonly [id: number, en: string, ar: string, fa: string])[] = [
  [1, 'Cycling', 'ركوب الدراجات', 'دوچرخه سواری'],
  [2, 'Swimming', 'السباحة', 'شنا'],
  [3, 'Running', 'الجري', 'دوندگی'],
  [4, 'Multisport', 'رياضات متعددة', 'ورزش‌های چندگانه'],
  [5, 'Rowing', 'التجديف', 'پاروسواری'],
  [6, 'Snow sports', 'رياضات الثلج', 'برفی'],
  [7, 'Other', 'أخرى', 'سایر'],
  [8, 'Road running', 'الجري على الطرق', 'دوندگی جاده'],
  [9, 'Trail running', 'الجري على المسارات', 'دوندگی طبیعت'],
  [10, 'Track and field', 'ألعاب القوى', 'دوومیدانی'],
  [11, 'Cross-country running', 'العدو الريفي', 'کراس کانتری'],
  [12, 'Running', 'الجري', 'دوندگی'],
  [13, 'Road cycling', 'دراجات الطرق', 'دوچرخه جاده'],
  [14, 'Mountain biking', 'الدراجات الجبلية', 'دوچرخه کوهستان'],
  [15, 'Cyclocross', 'السيكلوكروس', 'سایکلو کراس'],
  [16, 'Track cycling', 'دراجات المضمار', 'دوچرخه پیست'],
  [17, 'Cycling', 'ركوب الدراجات', 'دوچرخه سواری'],
  [18, 'Open-water swimming', 'السباحة في المياه المفتوحة', 'شنا آب‌های آزاد'],
  [19, 'Pool swimming', 'السباحة في المسبح', 'شنا استخر'],
  [20, 'Triathlon', 'الترياثلون', 'سه‌گانه'],
  [21, 'XTERRA', 'إكستيرا', 'اکسترا'],
  [22, 'Duathlon', 'الدواثلون', 'دوگانه'],
  [23, 'Aquabike', 'الأكوابايك', 'آکوا بایک'],
  [24, 'Aquathlon', 'الأكواثلون', 'آکواتلون'],
  [25, 'Multisport', 'رياضات متعددة', 'چندرشته‌ای'],
  [26, 'Regatta', 'سباق القوارب', 'رگاتا'],
  [27, 'Rowing', 'التجديف', 'پاروسواری'],
  [28, 'Alpine skiing', 'التزلج الألبي', 'اسکی آلپاین'],
  [29, 'Nordic skiing', 'التزلج النوردي', 'اسکی نوردیک'],
  [30, 'Ski mountaineering', 'تسلق الجبال بالتزلج', 'اسکی کوهنوردی'],
  [31, 'Snowshoeing', 'المشي بالأحذية الثلجية', 'پیاده‌روی برفی'],
  [32, 'Snow sports', 'رياضات الثلج', 'ورزش برفی'],
  [33, 'Adventure racing', 'المغامرات', 'ماجراجویی'],
  [34, 'Obstacle course racing', 'سباق الحواجز', 'مسیر با مانع'],
  [35, 'Speed skating', 'التزلج السريع', 'اسکیت سرعت'],
  [36, 'Other', 'أخرى', 'سایر'],
];

const labels = new Map(SPORTS.map(([id, en, ar, fa]) => [id, { en, ar, fa }]));

export const SPORT_TYPE_PERSIAN_BY_ID: Readonly<Record<number, string>> = Object.fromEntries(
  SPORTS.map(([id, , , fa]) => [id, fa]),
);

/** Lower-case English names to ids. Of ids that share a name the first counts. */
const idsByName = new Map([
  ...[...SPORTS].reverse().map(([id, en]) => [en.toLowerCase(), id] as const),
  ['bike', 1],
  ['mountain bike', 14],
  ['road cycling', 13],
  ['run', 3],
  ['swim', 2],
]);

const clean = (text: unknown): string => (typeof text === 'string' ? text.trim() : '');

/** The sport's name in the current language, or a dash. */
export function sportTypeDisplayLabel(sport?: Partial<SportTypeNode> | null): string {
  const locale = getLocale();
  return (
    persianName(sport ?? {}, locale) ||
    labels.get(Number(sport?.id))?.[locale] ||
    clean(sport?.name) ||
    clean(sport?.title) ||
    '—'
  );
}

/** The same for a sport of which only a name is known. */
export function sportNameDisplayLabel(name?: string | null): string {
  return sportTypeDisplayLabel({ id: idsByName.get(clean(name).toLowerCase()), name });
}

/** A copy of the node, and of those below it, with the Persian names the server left out. */
export function enrichSportTypeNode(node: SportTypeNode): SportTypeNode {
  return {
    ...node,
    persian_name: clean(node.persian_name) || (labels.get(Number(node.id))?.fa ?? null),
    ...(Array.isArray(node.child) && { child: enrichSportTypeTree(node.child) }),
  };
}

export const enrichSportTypeTree = (nodes: readonly SportTypeNode[]): SportTypeNode[] =>
  nodes.filter(Boolean).map(enrichSportTypeNode);
