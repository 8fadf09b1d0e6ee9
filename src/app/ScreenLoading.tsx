/*
 * Fills the space with the surface colour and centres a loader in it; only the loader is inside
 * AfterMoment, so the background doesn't depend on it.
 */
import { View } from 'react-native';
import { NmLoader } from '#/design/sheets/NmLoader';
import { useXeltoTheme } from '#/design/theme/provider';
import { AfterMoment } from './AfterMoment';

export function ScreenLoading() {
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
      <AfterMoment>
        <NmLoader />
      </AfterMoment>
    </View>
  );
}
