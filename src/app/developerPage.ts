import type { ComponentType } from 'react';
import { lazyScreen } from './lazyScreen';

/**
 * Builds for development show every component of the design system at /gallery. A release is
 * built without the setting, and then nothing of this is in it.
 */
export function developerPage(): ComponentType | undefined {
  if (process.env.EXPO_PUBLIC_GALLERY === '1') {
    if (globalThis.location?.pathname === '/gallery') {
      return lazyScreen(async () => {
        const [{ Gallery }, { loadFonts }] = await Promise.all([
          import('#/app/gallery/Gallery'),
          import('#/platform/fonts'),
        ]);
        await loadFonts();
        return Gallery;
      });
    }
  }
  return undefined;
}
