/*
 * Shows the loading overlay while `bootstrapSplashSession` works out where the app starts. The
 * bootstrap itself opens the tabs or the registration; only the way to the sign-in screen is taken
 * here.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { dispatch } from '#/backend/store/store';
import { AfterMoment } from '#/design/motion/AfterMoment';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { type Navigator, resetStack } from '#/shell/navigation/navigate';
import { bootstrapSplashSession } from './bootstrap';

/** Stands while the stored session decides between the tabs and the sign-in screen. */
export function Splash() {
  const navigation = useNavigation() as unknown as Navigator;
  const theme = useXeltoTheme();
  // Set to true when the storage has been silent for long and back to false once it answers, which
  // adds or removes the explanation on the overlay.
  const [isSilent, setIsSilent] = useState(false);

  useEffect(() => {
    let left = false;
    // Serves both an `anonymous` outcome and a failed bootstrap, so an error can't leave the user
    // on the splash. After unmounting it does nothing.
    const toSignIn = () => !left && void resetStack(navigation, 'loginRegister');
    const isCancelled = () => left;
    bootstrapSplashSession({ navigation, dispatch, isCancelled, onSilence: setIsSilent }).then(
      (outcome) => outcome === 'anonymous' && toSignIn(),
      toSignIn,
    );
    return () => {
      left = true;
    };
  }, [navigation]);

  return (
    <SafeArea
      plain
      recordable
      style={{ backgroundColor: theme.name === 'dark' ? theme.surface : '#EDF1F7' }}
    >
      <AfterMoment>
        <NmLoadingOverlay
          {...(isSilent && {
            message: t('splash.silentStorage.title'),
            detail: t('splash.silentStorage.body'),
          })}
        />
      </AfterMoment>
    </SafeArea>
  );
}
