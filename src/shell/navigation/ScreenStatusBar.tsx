import { NavigationContext } from '@react-navigation/native';
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { useContext, useEffect } from 'react';
import { Platform, StatusBar } from 'react-native';

/** What iPhones are told of a screen's status bar. Others go by `StatusBar` alone. */
export const statusBarOptions = (
  look: Pick<NativeStackNavigationOptions, 'statusBarStyle' | 'statusBarHidden'>,
): NativeStackNavigationOptions => (Platform.OS === 'ios' ? look : {});

interface ScreenStatusBarProps {
  /** For clock and signs; left out, they go by the app's theme. */
  signs?: 'light' | 'dark';
  hidden?: boolean;
}

/**
 * The phone's status bar as long as this is drawn. iPhones ask the screen at the front of the outermost
 * stack how it looks: `StatusBar` has a say there only while a sheet stands.
 */
export function ScreenStatusBar({ signs, hidden = false }: ScreenStatusBarProps) {
  const navigation = useContext(NavigationContext);
  useEffect(() => {
    let outermost = navigation;
    for (let next = outermost; next; next = next.getParent()) outermost = next;
    const tell = (look: Parameters<typeof statusBarOptions>[0]) =>
      outermost?.setOptions(statusBarOptions(look));
    tell({ statusBarHidden: hidden, ...(signs && { statusBarStyle: signs }) });
    return () => tell({ statusBarHidden: false });
  }, [navigation, signs, hidden]);
  return <StatusBar hidden={hidden} barStyle={signs && `${signs}-content`} />;
}
