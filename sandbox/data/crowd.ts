import { randomFrom } from './random.ts';

/** An athlete of whom the server tells no more than how the others compare with him. */
export interface CrowdAthlete {
  gender: number;
  age: number;
  weight: number;
  /** How strong, beside the usual athlete of this gender and age. */
  ability: number;
}

const SIZE = 200;

/** Those who train with the app besides the sample accounts, from club riders to professionals. */
export function makeCrowd(seed: number): CrowdAthlete[] {
  const random = randomFrom(seed + 77);
  return Array.from({ length: SIZE }, () => {
    const gender = random.chance(0.4) ? 2 : 1;
    const age = Math.round(19 + (random() + random()) * 27);
    // The sum of three is near the middle more often than far from it.
    const ability = 0.72 + ((random() + random() + random()) / 3) * 0.56;
    const weight = Math.round(gender === 2 ? random.between(48, 68) : random.between(60, 88));
    return { gender, age, weight, ability };
  });
}

/** What gender and age cost of a power over all. */
export const strengthOf = ({ gender, age, ability }: CrowdAthlete): number =>
  ability * (gender === 2 ? 0.8 : 1.08) * (1 - Math.max(0, age - 35) * 0.007);
