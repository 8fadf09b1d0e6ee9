import { Appearance } from 'react-native';

/** Makes the system's own controls (keyboards, menus, alerts) follow the app's theme. */
export function overrideColourScheme(scheme: 'light' | 'dark'): void {
  Appearance.setColorScheme(scheme);
}
