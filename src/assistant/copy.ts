import { useLocale } from '#/locale/useLocale';
import texts from './assistantTexts.json';

/** Questions to begin with; a press writes one into the field, to be changed and sent. */
export const assistantStarters = texts.starters;

export const useVoiceCopy = () => texts.voice[useLocale().locale];
