import coachPicture from '#/assets/Images/onboarding_coach_v2.webp';
import cyclistPicture from '#/assets/Images/onboarding_cyclist_v2.webp';
import goalPicture from '#/assets/Images/onboarding_goal_hero_branded_v3.webp';
import runnerPicture from '#/assets/Images/onboarding_runner_v2.webp';
import swimmerPicture from '#/assets/Images/onboarding_swimmer_v2.webp';
import { getLocale, type LocaleCode } from '#/locale/translate';

type Said = Readonly<Record<LocaleCode, string>>;

/** The text in the language in use. */
export const say = (text: Said): string => text[getLocale()];

export const pictures = {
  runner: runnerPicture,
  cyclist: cyclistPicture,
  swimmer: swimmerPicture,
  coach: coachPicture,
  goal: goalPicture,
};

export const SIGNUP_ROLE_OPTIONS = [
  {
    key: '2',
    picture: pictures.runner,
    icon: 'mci/run-fast',
    label: 'native.n0a12fb4ffc71',
    help: 'native.n9b22a8ac0b66',
    figures: 'native.nb8708658cecc',
  },
  {
    key: '3',
    picture: pictures.coach,
    icon: 'mci/account-supervisor-outline',
    label: 'native.nfe93eedd4e6f',
    help: 'native.n872b2e87fcb6',
    figures: 'native.nc642ded89c5f',
  },
] as const;

export const SIGNUP_SPORT_OPTIONS = [
  {
    key: 'runner',
    picture: pictures.runner,
    icon: 'mci/run-fast',
    label: { en: 'Running', fa: 'دویدن', ar: 'الجري' },
    figures: [
      { en: '42 km this week', fa: '42 کیلومتر این هفته', ar: '42 كم هذا الأسبوع' },
      { en: 'Pace 4:48', fa: 'پیس 4:48', ar: 'الوتيرة 4:48' },
    ],
  },
  {
    key: 'cyclist',
    picture: pictures.cyclist,
    icon: 'mci/bike-fast',
    label: { en: 'Cycling', fa: 'دوچرخه‌سواری', ar: 'ركوب الدراجات' },
    figures: [
      { en: '180 km', fa: '180 کیلومتر', ar: '180 كم' },
      { en: 'FTP 268 W', fa: 'FTP 268 وات', ar: 'FTP 268 واط' },
    ],
  },
  {
    key: 'swimmer',
    picture: pictures.swimmer,
    icon: 'mci/swim',
    label: { en: 'Swimming', fa: 'شنا', ar: 'السباحة' },
    figures: [
      { en: '8.4 km', fa: '8.4 کیلومتر', ar: '8.4 كم' },
      { en: 'CSS 1:42', fa: 'CSS 1:42', ar: 'CSS 1:42' },
    ],
  },
] as const;

export const SIGNUP_GOAL_OPTIONS = [
  {
    key: 'performance',
    icon: 'mci/chart-timeline-variant-shimmer',
    label: { en: 'Improve performance', fa: 'عملکرد بهتر', ar: 'تحسين الأداء' },
    help: {
      en: 'Focused training with load and progress analysis',
      fa: 'تمرین هدفمند با تحلیل بار و پیشرفت',
      ar: 'تدريب موجّه مع تحليل الحمل والتقدم',
    },
  },
  {
    key: 'race',
    icon: 'mci/trophy-outline',
    label: { en: 'Prepare for a race', fa: 'آمادگی مسابقه', ar: 'الاستعداد للسباق' },
    help: {
      en: 'Build a training plan up to your main race',
      fa: 'ساخت برنامه تا روز مسابقه اصلی',
      ar: 'خطة تدريب حتى يوم السباق الرئيسي',
    },
  },
  {
    key: 'consistency',
    icon: 'mci/heart-pulse',
    label: { en: 'Train consistently', fa: 'تمرین مستمر', ar: 'الانتظام في التدريب' },
    help: {
      en: 'A steady training rhythm with better recovery',
      fa: 'ریتم پایدار با ریکاوری بهتر',
      ar: 'انتظام في التدريب مع تعافٍ أفضل',
    },
  },
] as const;

export const SIGNUP_EXPERIENCE_OPTIONS = [
  {
    key: 'new',
    icon: 'mci/sprout-outline',
    label: { en: 'Beginner', fa: 'شروع تازه', ar: 'مبتدئ' },
    help: { en: 'Less than 1 year', fa: 'کمتر از 1 سال', ar: 'أقل من سنة' },
  },
  {
    key: 'consistent',
    icon: 'mci/calendar-check-outline',
    label: { en: 'Consistent', fa: 'منظم', ar: 'منتظم' },
    help: { en: '1–3 years', fa: '1 تا 3 سال', ar: 'من سنة إلى 3 سنوات' },
  },
  {
    key: 'advanced',
    icon: 'mci/lightning-bolt-outline',
    label: { en: 'Advanced', fa: 'حرفه‌ای', ar: 'متقدم' },
    help: { en: 'More than 3 years', fa: 'بیش از 3 سال', ar: 'أكثر من 3 سنوات' },
  },
] as const;
