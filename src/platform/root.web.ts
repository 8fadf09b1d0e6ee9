/*
 * Registers the root component under its name and runs it at once in the page's element with the
 * id `root`.
 */
import '@expo/metro-runtime';
import type { ComponentType } from 'react';
import { AppRegistry, type RootTag } from 'react-native';

export function registerRoot(name: string, root: ComponentType): void {
  AppRegistry.registerComponent(name, () => root);
  // Finds the component by its name, so the registration has to come first.
  AppRegistry.runApplication(name, { initialProps: {}, rootTag: document.getElementById('root') as unknown as RootTag });
}
