import { encodePng } from '../http/png.ts';
import type { Sport } from './people.ts';

type Row = [id: number, names: [string, string], gender: number, sport: Sport];

/** Coaches whom athletes without one can choose from. */
export const MORE_COACHES: Row[] = [
  [204, ['شیما', 'رحیمی'], 2, 'run'],
  [205, ['بهروز', 'نجفی'], 1, 'bike'],
  [206, ['نیلوفر', 'صالحی'], 2, 'swim'],
  [207, ['سامان', 'فرهادی'], 1, 'run'],
  [208, ['Dana', 'Whitfield'], 2, 'bike'],
  [209, ['فرزاد', 'یزدانی'], 1, 'swim'],
  [210, ['هانیه', 'ابراهیمی'], 2, 'run'],
  [211, ['سیاوش', 'فرجی'], 1, 'bike'],
];

/** The athletes of a coach who compares them: three riders and three runners. */
export const COMPARED: Row[] = [
  [504, ['جواد', 'بهمنی'], 1, 'bike'],
  [505, ['رها', 'کیانی'], 2, 'bike'],
  [506, ['Jonas', 'Albrecht'], 1, 'bike'],
  [501, ['لیلی', 'آذری'], 2, 'run'],
  [502, ['فرهاد', 'سبحانی'], 1, 'run'],
  [503, ['ندا', 'رفیعی'], 2, 'run'],
];

/** The athletes of the coach who has thirty: two share a name, and one has never given any. */
export const SQUAD: Row[] = [
  [401, ['محمد', 'حیدری'], 1, 'run'],
  [402, ['نگار', 'قاسمی'], 2, 'bike'],
  [403, ['محمد', 'حیدری'], 1, 'bike'],
  [404, ['یاسمن', 'عباسی'], 2, 'run'],
  [405, ['سینا', 'طاهری'], 1, 'run'],
  [406, ['', ''], 0, 'run'],
  [407, ['فاطمه', 'مرادی'], 2, 'swim'],
  [408, ['کامران', 'سلیمانی'], 1, 'bike'],
  [409, ['مهسا', 'یوسفی'], 2, 'run'],
  [410, ['آرمان', 'شیرازی'], 1, 'bike'],
  [411, ['ترانه', 'بهرامی'], 2, 'run'],
  [412, ['Omar', 'Haddad'], 1, 'run'],
  [413, ['پریسا', 'خسروی'], 2, 'bike'],
  [414, ['نوید', 'رستگار'], 1, 'swim'],
  [415, ['سپیده', 'کمالی'], 2, 'run'],
  [416, ['بابک', 'امینی'], 1, 'bike'],
  [417, ['رویا', 'فتحی'], 2, 'run'],
  [418, ['میلاد', 'غلامی'], 1, 'run'],
  [419, ['شقایق', 'سلطانی نژاد مقدم تهرانی'], 2, 'bike'],
  [420, ['داود', 'زارع'], 1, 'run'],
  [421, ['غزل', 'نیکو'], 2, 'swim'],
  [422, ['پدرام', 'باقری'], 1, 'bike'],
  [423, ['لاله', 'مهدوی'], 2, 'run'],
  [424, ['Elena', 'Marsh'], 2, 'bike'],
  [425, ['حمید', 'پارسا'], 1, 'run'],
  [426, ['مینا', 'دهقان'], 2, 'run'],
  [427, ['شهاب', 'نادری'], 1, 'bike'],
];

/** How many days they have trained for, which is a season at most; some only just began. */
export const daysInSquad = (id: number): number => (id % 9 === 1 ? 0 : 40 + (id % 5) * 25);

/** Who woke up ill today. */
export const isIll = (id: number): boolean => id === 405 || id === 413 || id === 422;

const SIDE = 72;
const SKIN = ['E8B998', 'C98F6B', 'F1CDB0'];
const HAIR = ['2B211C', '5A3A26', '15171C'];
const SHIRT = ['4E7C59', '3D5A80', 'B5533C', '7A5C99'];
const WALL = ['DCE6D2', 'D5DEE8', 'EFE3D0'];

/** Broken, as pictures of a former server can be. */
const LOST = 'data:image/png;base64,AAAA';

/** A drawn portrait; every third person has none. */
export function portraitOf(id: number): string | null {
  if (id === 207) return LOST;
  if (id % 3 === 0) return null;
  const pick = (colours: string[]) => colours[id % colours.length] ?? '000000';
  const within = (x: number, y: number, radius: number, flat = 1) =>
    Math.hypot(x - SIDE / 2, y * flat) < radius;
  const colours = [pick(WALL), pick(SHIRT), pick(HAIR), pick(SKIN)];
  const picture = encodePng(SIDE, SIDE, colours, (x, y) => {
    if (within(x, y - 33, 13, 0.85)) return 3;
    if (within(x, y - 27, 17)) return 2;
    if (y < 56 && Math.abs(x - SIDE / 2) < 6 && y > 40) return 3;
    return within(x, y - SIDE, 27, 1.3) ? 1 : 0;
  });
  return `data:image/png;base64,${picture.toString('base64')}`;
}
