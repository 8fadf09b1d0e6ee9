import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';

/** Asks an athlete who has a coach already. */
export const askToChangeCoach = (name: string, onAgreed: () => void): void =>
  systemAlert(t('native.n6298f0ce33d9'), t('native.n86f64ba27cc1', { p0: name }), [
    { text: t('native.nfa7af603d430'), cancel: true },
    { text: t('native.ndf535a7ee41d'), onPress: onAgreed },
  ]);
