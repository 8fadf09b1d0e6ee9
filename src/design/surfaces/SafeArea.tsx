import type { ReactNode } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { appLayoutDirection } from '#/locale/translate';
import { BlurScope } from '#/platform/Blur';
import { CardEntranceGroup } from '../motion/cardEntrance';
import { useXeltoTheme } from '../theme/provider';
import { GraphiteBackground } from './GraphiteBackground';

interface SafeAreaProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** For a screen that paints its own background in the dark theme. */
  plain?: boolean;
}

/** Browsers keep a page clear of the window's edges themselves. */
const Container = Platform.OS === 'web' ? View : SafeAreaView;

/** What a screen draws itself in: clear of clock and notch, on the app's background. */
export function SafeArea({ children, style, plain = false }: SafeAreaProps) {
  const theme = useXeltoTheme();
  const graphite = theme.name === 'dark' && !plain;
  return (
    <Container
      style={[
        styles.screen,
        style,
        appLayoutDirection,
        graphite && { backgroundColor: theme.surface },
      ]}
    >
      <BlurScope behind={graphite && <GraphiteBackground />}>
        <CardEntranceGroup>{children}</CardEntranceGroup>
      </BlurScope>
    </Container>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#FBFBFB' },
});
