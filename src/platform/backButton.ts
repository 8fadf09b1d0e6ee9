import { BackHandler } from 'react-native';

/** The phone's back button; a handler that answers true keeps the press for itself. */
export function subscribeBackButton(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}

/** Has a browser's own Back lead through the app. On phones the navigation hears the button itself. */
export const followBrowserBack =
  (_goBack: () => boolean): (() => void) =>
  () =>
    undefined;
