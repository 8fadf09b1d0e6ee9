import { type ComponentType, useEffect, useState } from 'react';
import { useLocale } from '#/locale/useLocale';
import { ScreenLoading } from './ScreenLoading';

// biome-ignore lint/suspicious/noExplicitAny: each screen types its own navigation and params
type Screen = ComponentType<any>;

/**
 * A screen whose code loads when it is first opened, or earlier through `preload`. Not by
 * React's lazy: that holds every screen back for 300 ms once its loader has been drawn.
 */
export function lazyScreen(load: () => Promise<Screen>): Screen & { preload(): Promise<Screen> } {
  let loaded: Screen | undefined;
  let loading: Promise<Screen> | undefined;

  function preload(): Promise<Screen> {
    loading ??= load().then(
      (screen) => (loaded = screen),
      (error) => {
        // A browser may fail to fetch the code: whoever opens the screen again tries again.
        loading = undefined;
        throw error;
      },
    );
    return loading;
  }

  // biome-ignore lint/correctness/noComponentHookFactories: called once a screen, at module level
  function LazyScreen(props: object) {
    // Navigation keeps its screens as they are, so each follows the language itself.
    useLocale();
    const [state, setState] = useState<{ Loaded?: Screen; error?: unknown }>({ Loaded: loaded });
    useEffect(() => {
      if (state.Loaded) return undefined;
      let left = false;
      preload().then(
        (Loaded) => !left && setState({ Loaded }),
        (error) => !left && setState({ error }),
      );
      return () => {
        left = true;
      };
    }, [state.Loaded]);
    if (state.error) throw state.error;
    return state.Loaded ? <state.Loaded {...props} /> : <ScreenLoading />;
  }
  return Object.assign(LazyScreen, { preload });
}
