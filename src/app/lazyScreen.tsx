import type { ComponentType } from 'react';
import { View } from 'react-native';
import { AfterMoment } from '#/design/motion/AfterMoment';
import { NmLoader } from '#/design/sheets/NmLoader';
import { useXeltoTheme } from '#/design/theme/provider';
import { DSRequestError } from '#/shell/chrome/DSRequestError';
import { type LateState, late } from '#/shell/late/late';

/**
 * A screen whose code loads when it is first opened, or earlier through `preload`. `atOnce` is for those
 * that the app starts with.
 */
export const lazyScreen = (
  // biome-ignore lint/suspicious/noExplicitAny: each screen types its own navigation and params
  load: () => Promise<ComponentType<any>>,
  { atOnce = false } = {},
) => late(load, ScreenMeanwhile, { afterPress: !atOnce });

function ScreenMeanwhile({ error, tryAgain }: LateState) {
  const theme = useXeltoTheme();
  return (
    <View
      style={{
        flex: 1,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: theme.surface,
      }}
    >
      {error ? (
        <DSRequestError error={error} tryAgain={tryAgain} />
      ) : (
        <AfterMoment>
          <NmLoader />
        </AfterMoment>
      )}
    </View>
  );
}
