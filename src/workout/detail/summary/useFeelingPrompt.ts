import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';
import { isAppModalOpen } from '#/design/sheets/AppModal';

const DELAY_MS = 320;

/** Calls back once, shortly after the question is due, when the screen is free for it. */
export function useFeelingPrompt(due: boolean, onAsk: () => void): void {
  const navigation = useContext(NavigationContext);
  const ask = useEffectEvent(onAsk);
  useEffect(() => {
    if (!due) return undefined;
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        // A covered screen goes on when it is in front again.
        if (navigation?.isFocused() === false) return;
        if (isAppModalOpen()) wait();
        else ask();
      }, DELAY_MS);
    };
    wait();
    const stop = navigation?.addListener('focus', wait);
    return () => {
      clearTimeout(timer);
      stop?.();
    };
  }, [due, navigation]);
}
