// Not from the package's front door: that loads its whole module layer before the first screen.
import registerRootComponent from 'expo/build/launch/registerRootComponent';
import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

/** Registers the root under its own name, and starts it where the generated host does. */
export function registerRoot(name: string, root: ComponentType): void {
  AppRegistry.registerComponent(name, () => root);
  registerRootComponent(root);
}
