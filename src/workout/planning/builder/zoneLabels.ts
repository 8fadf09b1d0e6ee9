import { foldDigits } from '#/locale/digits';

const PREFIX = '(?:(?:z|zone|ناحیه|زون|منطقه|منطقة)\\s*[-:]?\\s*)?';
const NUMBER = '\\d+(?:[.٫]\\d+)?';
const zoneNumber = new RegExp(`^${PREFIX}([1-9]\\d*)$`, 'i');
const numbersOnly = new RegExp(`^${PREFIX}${NUMBER}(?:\\s*[-–—:]\\s*${NUMBER})?\\s*[%٪]?$`, 'i');

/** The number in a label such as "Z3", "zone: 12" or "ناحیه ۲". */
export function trainingZoneNumber(label: string): number | undefined {
  const found = zoneNumber.exec(foldDigits(label).trim())?.[1];
  return found ? Number(found) : undefined;
}

/** The label when it is a name of its own, and not just the zone's number or bounds. */
export function trainingZoneCustomName(label: string): string | undefined {
  const name = label.replace(/[\u202A-\u202E\u2066-\u2069]/g, '').trim();
  const plain = foldDigits(name);
  return name === '' || zoneNumber.test(plain) || numbersOnly.test(plain) ? undefined : name;
}
