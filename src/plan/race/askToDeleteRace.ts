/*
 * Asks before a race is deleted; `onAgreed` runs only from the destructive button, and cancelling
 * calls nothing here.
 */
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';

export const askToDeleteRace = (name: string, onAgreed: () => void): void =>
  systemAlert(t('native.n5b4f1b666b2c'), t('native.nfc54a058c475', { p0: name }), [
    { text: t('native.nfa7af603d430'), cancel: true },
    { text: t('native.n59ca629220a6'), destructive: true, onPress: onAgreed },
  ]);
