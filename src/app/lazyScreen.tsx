import { type ComponentType, lazy, Suspense } from 'react';
import { useLocale } from '#/locale/useLocale';
import { ScreenLoading } from './ScreenLoading';

// biome-ignore lint/suspicious/noExplicitAny: each screen types its own navigation and params
type Screen = ComponentType<any>;

/** A screen whose code loads when it is first opened. */
export function lazyScreen(load: () => Promise<Screen>): Screen {
  const begin = () =>
    lazy(async () => {
      try {
        return { default: await load() };
      } catch (error) {
        // A browser may fail to fetch the code: whoever opens the screen again tries again.
        Loaded = begin();
        throw error;
      }
    });
  let Loaded = begin();
  // biome-ignore lint/correctness/noComponentHookFactories: called once a screen, at module level
  return function LazyScreen(props) {
    // Navigation keeps its screens as they are, so each follows the language itself.
    useLocale();
    return (
      <Suspense fallback={<ScreenLoading />}>
        <Loaded {...props} />
      </Suspense>
    );
  };
}
