/*
 * Turns an athlete's training load into three short remarks: how fitness moved over four weeks,
 * today's form, and how many planned workouts were missed. The numbers come from the store and are
 * put into sentences by the words of the request's language. If the load of today or of the day
 * four weeks back is missing, there are no remarks at all.
 */
import { addDays } from '../data/days.ts';
import type { Person } from '../data/people.ts';
import type { Call } from '../http/session.ts';
import { languageOf } from '../http/texts.ts';

/**
 * Each language needs the same keys with the same parameters, because insightsFor uses them
 * without a fallback.
 */
const WORDS = {
  fa: {
    rising: 'آمادگی رو به رشد',
    falling: 'آمادگی رو به کاهش',
    change: (name: string, change: number) =>
      `آمادگی ${name} در چهار هفته ${Math.abs(change)} واحد ${change >= 0 ? 'بیشتر' : 'کمتر'} شده است.`,
    tired: 'خستگی زیاد',
    form: 'ظرفیت تمرین',
    today: (name: string, form: number) => `ظرفیت تمرین ${name} امروز ${form} است.`,
    plan: 'پایبندی به برنامه',
    missed: (name: string, count: number) =>
      `${name} در دو هفتهٔ گذشته ${count} تمرین را از دست داده است.`,
  },
  en: {
    rising: 'Fitness is rising',
    falling: 'Fitness is falling',
    change: (name: string, change: number) =>
      `${name}’s fitness is ${Math.abs(change)} points ${change >= 0 ? 'higher' : 'lower'} than four weeks ago.`,
    tired: 'Very tired',
    form: 'Form',
    today: (name: string, form: number) => `${name}’s form is ${form} today.`,
    plan: 'Following the plan',
    missed: (name: string, count: number) => `${name} missed ${count} workouts in two weeks.`,
  },
  ar: {
    rising: 'اللياقة في ارتفاع',
    falling: 'اللياقة في انخفاض',
    change: (name: string, change: number) =>
      `لياقة ${name} ${change >= 0 ? 'أعلى' : 'أدنى'} بمقدار ${Math.abs(change)} مما كانت عليه قبل أربعة أسابيع.`,
    tired: 'إرهاق شديد',
    form: 'الجاهزية',
    today: (name: string, form: number) => `جاهزية ${name} اليوم ${form}.`,
    plan: 'الالتزام بالخطة',
    missed: (name: string, count: number) => `التمارين التي فاتت ${name} خلال أسبوعين: ${count}.`,
  },
};

/** Three short remarks on how training is going, worked out from the load. */
export function insightsFor(c: Call, person: Person) {
  const { store } = c.var;
  const now = store.load(person.id).get(store.today);
  const before = store.load(person.id).get(addDays(store.today, -28));
  if (!now || !before) return [];
  // Rounded before its sign is tested, so a drop of 0.4 counts as no change and gets the rising
  // title with 0 points.
  const change = Math.round(now.ctl - before.ctl);
  // Today is left out, since its workout may still be done. A workout counts as missed if it has a
  // structure but neither a recording nor an outcome.
  const missed = store
    .workoutsBetween(person.id, addDays(store.today, -14), addDays(store.today, -1))
    .filter((each) => each.structure && !each.recording && !each.athlete_outcome).length;
  const words = WORDS[languageOf(c)];
  const name = person.first_name;
  const remark = (type: string, title: string, text: string) => ({ type, title, text });
  // The title goes by the exact form and the text by the rounded one: -15.3 reads as -15 but is
  // already very tired.
  return [
    remark('fitness', change >= 0 ? words.rising : words.falling, words.change(name, change)),
    remark(
      'form',
      now.tsb < -15 ? words.tired : words.form,
      words.today(name, Math.round(now.tsb)),
    ),
    remark('compliance', words.plan, words.missed(name, missed)),
  ].map((each) => ({ id: `${person.id}-${each.type}`, athlete_id: person.id, ...each }));
}
