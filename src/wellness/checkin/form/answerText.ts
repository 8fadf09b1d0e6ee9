import { t, textFor } from '#/locale/translate';
import type { QuestionKey } from '../types';

const answerText = (list: 'rating' | 'hint') => (key: QuestionKey, answer?: number | null) =>
  answer
    ? textFor(`dailyCheckin.experience.${list}.${key}.${answer - 1}`)
    : t('dailyCheckin.experience.choose');

/** What an answer from 1 to 5 means, such as "Energetic". */
export const ratingText = answerText('rating');

/** The same as the athlete would say it. */
export const hintText = answerText('hint');

export const shortText = (key: QuestionKey): string => t(`dailyCheckin.short.${key}`);
