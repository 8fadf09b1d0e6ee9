/*
 * Holds, for each language, the preferred word for a thing, a pattern for the words it replaces
 * and the text keys that are exempt. It is plain data with no logic of its own. The record is
 * typed by language code, so a new language doesn't compile until it has a list, even an empty
 * one.
 */
import type { LocaleCode } from './texts';

/**
 * One entry covers one concept, though the preferred wording may name a pair, as in "sign in, sign
 * out". An exemption that ends in a dot, such as "nearby.error.", stands for a whole group of
 * keys; a full key names a single text.
 */
interface Word {
  /** How the app calls the thing. */
  word: string;
  /**
   * Must not match the preferred word itself, even where one contains the other: the Arabic
   * pattern for training load has a lookahead that lets the preferred ending pass. Lookaheads also
   * spare fixed phrases: "bike" is matched, "bike computer" isn't. None has the g flag, so test()
   * keeps no position between texts. The English ones ignore case.
   */
  not: RegExp;
  /** Texts that keep the other word, by their keys or how those begin. */
  but?: readonly string[];
}

/** One name for one thing. A new text takes the word that stands here. */
export const glossary: Record<LocaleCode, readonly Word[]> = {
  fa: [
    {
      word: 'توان',
      not: /پاور/,
      but: [
        'charts.powerProfile.empty',
        'display.s4ab19140e223',
        'display.sd08acf8663be',
        'native.na7a8cc4072fa',
        'native.nb78d612daa68',
        'parity.powerReference',
        'records.metrics.power',
      ],
    },
    {
      word: 'زون',
      not: /ناحیه|نواحی/,
      // The page on which they are set calls them so throughout, and so does the way to it.
      but: [
        'athleteSettings.',
        'zoneEducation.',
        'athleteThresholdHeader.openZones',
        'display.s048e35d22100',
        'display.s129441406507',
        'display.sc747d8f2b91c',
        'native.n9f269a951ffa',
        'native.nbf7b963e76cc',
        'native.nc83c9020a828',
        'native.neb6cc3944778',
      ],
    },
    {
      word: 'کمترین، بیشترین',
      not: /مینیمم|ما[کك][زس]یمم/,
      but: ['native.n38e3e2c970df', 'workoutCurve.maximum'],
    },
    {
      word: 'لغو',
      not: /انصراف/,
      but: [
        'display.sfa7af603d430',
        'native.nfa7af603d430',
        'nearby.removal.cancel',
        'connections.cancel',
      ],
    },
    {
      word: 'نظر',
      not: /کامنت/,
      but: [
        'native.n1373b3a6b1c7',
        'native.n357f94497a95',
        'native.n4d21ed7b1129',
        'native.n92db4e45b77e',
        'native.nd55b7cdba180',
      ],
    },
    { word: 'مخزن', not: /قالب‌های آماده/, but: ['addWorkout.library'] },
    {
      word: 'تمرین',
      not: /ورکاوت/,
      but: [
        'deviceSync.phase.sending',
        'deviceSync.sendingUnavailable',
        'nearby.error.',
        'nearby.status.sending',
        'nearby.workouts.unsupported',
      ],
    },
    {
      word: 'همگام‌سازی',
      not: /سینک/,
      but: ['nearby.card.connected', 'nearby.error.other'],
    },
    {
      word: 'نمودار',
      not: /چارت/,
      but: ['native.n80b355b7620f', 'profileCurves.cardTitle'],
    },
    { word: 'بار تمرین', not: /بار تمرینی/, but: ['display.s4655e78beb3d'] },
    { word: 'کادنس', not: /کیدنس|کدنس/, but: ['metricTabs.cadenceShort'] },
    { word: 'توان نرمالایز', not: /توان نرمال‌شده/, but: ['recorder.metric.normalizedPower'] },
  ],
  ar: [
    {
      word: 'الحمل التدريبي',
      not: /حمل الت(?:مرين|دريب)(?!ي)/,
      but: ['assistant.starters.load.'],
    },
    // "القدرة" is power.
    { word: 'الفورمة', not: /القدرة التدريبية/ },
    { word: 'ركوب الدراجات', not: /ركوب الدراجة/ },
    { word: 'د، س', not: /\/(?:دقيقة|ساعة)|دقيقة\/كم/ },
    { word: 'الاتصالات', not: /التطبيقات والأجهزة/ },
    { word: 'نبض القلب', not: /ضربات القلب/ },
  ],
  en: [
    { word: 'training load', not: /training stress/i, but: ['recorder.metric.trainingStress'] },
    { word: 'Connections', not: /apps and devices/i },
    { word: 'warm up, cool down', not: /warm-up|cool-down/i },
    { word: 'heart rate', not: /heartbeat|\bpulse\b/i },
    { word: 'sign in, sign out', not: /\blog ?(?:in|out)\b/i },
    { word: 'mobile number', not: /phone number/i },
    {
      word: 'cycling',
      not: /\bbiking\b|\bbike\b(?! computer)/i,
      but: ['workoutForm.type.brick.label'],
    },
  ],
};
