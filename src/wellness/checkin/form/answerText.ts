import { t } from '#/locale/translate';
import type { QuestionKey } from '../types';

/** From 1 on, by the ends of their keys. */
const ANSWERS = [undefined, 0, 1, 2, 3, 4] as const;

const answerText = (list: 'rating' | 'hint') => (key: QuestionKey, answer?: number | null) => {
  const place = ANSWERS[answer ?? 0];
  return place === undefined
    ? t('dailyCheckin.experience.choose')
    : t(`dailyCheckin.experience.${list}.${key}.${place}`);
};

/** What an answer from 1 to 5 means, such as "Energetic". */
export const ratingText = answerText('rating');

/** The same as the athlete would say it. */
export const hintText = answerText('hint');

export const shortText = (key: QuestionKey): string => t(`dailyCheckin.short.${key}`);
