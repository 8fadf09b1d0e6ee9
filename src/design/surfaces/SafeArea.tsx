import { createContext, type ReactNode, useContext } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { appLayoutDirection } from '#/locale/translate';
import { BlurScope } from '#/platform/Blur';
import { CardEntranceGroup } from '../motion/cardEntrance';
import { useXeltoTheme } from '../theme/provider';
import { GraphiteBackground } from './GraphiteBackground';
import { AboveKeyboard, useKeyboardRoom } from './keyboardRoom';
import { ReplayMask } from './replayMask';

interface SafeAreaProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** For a screen that paints its own background in the dark theme. */
  plain?: boolean;
  /** For a screen that tells nothing of a person: recordings of the app may show it. */
  recordable?: boolean;
}

/** The bar keeps clear of the bottom edge itself, and so does the keyboard. */
const besideTheBar = ['top', 'left', 'right'] as const;

/** Browsers keep a page clear of the window's edges themselves. */
const Container = Platform.OS === 'web' ? View : SafeAreaView;

/** Room that a screen leaves free at its bottom for a bar floating there; its background doesn't. */
export const FloatingBarSpace = createContext(0);

/** What a screen draws itself in: clear of clock, notch and keyboard, on the app's background. */
export function SafeArea({ children, style, plain = false, recordable = false }: SafeAreaProps) {
  const theme = useXeltoTheme();
  const graphite = theme.name === 'dark' && !plain;
  const barSpace = useContext(FloatingBarSpace);
  const { room, watch } = useKeyboardRoom();
  const below = Math.max(barSpace, room);
  const screen = (
    <Container
      {...watch}
      edges={below > 0 ? besideTheBar : undefined}
      style={[
        styles.screen,
        style,
        appLayoutDirection,
        graphite && { backgroundColor: theme.surface },
        below > 0 && { paddingBottom: below },
      ]}
    >
      <BlurScope behind={graphite && <GraphiteBackground />}>
        <FloatingBarSpace value={0}>
          <CardEntranceGroup>
            <AboveKeyboard room={room}>{children}</AboveKeyboard>
          </CardEntranceGroup>
        </FloatingBarSpace>
      </BlurScope>
    </Container>
  );
  return recordable ? screen : <ReplayMask style={styles.fill}>{screen}</ReplayMask>;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  screen: { flex: 1, backgroundColor: '#FBFBFB' },
});
