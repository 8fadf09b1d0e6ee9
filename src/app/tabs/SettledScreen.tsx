import { useIsFocused, useRoute } from '@react-navigation/native';
import { type ReactNode, useContext, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ScreenInFront } from '#/design/sheets/modalTurns';
import { FloatingBarSpace } from '#/design/surfaces/SafeArea';
import { ScreenHeading } from '#/design/text/arrival';
import { SeenFirst } from '#/design/theme/provider';
import { useLocale } from '#/locale/useLocale';
import { inertProps } from '#/platform/inert';
import { useScreenFocus } from '#/platform/screenFocus';
import { screenTitle } from '../pageTitle';

const DOUBLE_TAP_MS = 300;

/**
 * Takes no presses just after it came up: the second of two quick taps was meant for the screen
 * before it. While another screen covers it, no key leads there either, and whoever doesn't see it come up
 * goes on at its heading.
 */
export function SettledScreen({ children }: { children: ReactNode }) {
  const focused = useIsFocused();
  useLocale();
  const { heading, view } = useScreenFocus(
    focused,
    screenTitle(useRoute().name),
    useContext(FloatingBarSpace),
  );
  const [settled, setSettled] = useState(false);
  useEffect(() => {
    if (!focused) return undefined;
    const timer = setTimeout(() => setSettled(true), DOUBLE_TAP_MS);
    return () => {
      clearTimeout(timer);
      setSettled(false);
    };
  }, [focused]);
  return (
    <View {...inertProps(!focused)} style={[styles.fill, !settled && styles.deaf]}>
      <View {...view} style={styles.fill}>
        <ScreenHeading value={heading}>
          <ScreenInFront value={focused}>
            <SeenFirst seen={focused}>{children}</SeenFirst>
          </ScreenInFront>
        </ScreenHeading>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 }, deaf: { pointerEvents: 'none' } });
