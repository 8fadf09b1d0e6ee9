import { type ComponentType, useEffect, useState } from 'react';
import { useLocale } from '#/locale/useLocale';
import { nextPicture } from '#/platform/nextPicture';
import { useNextLook } from '../requests/useSignals';

export interface LateState {
  /** Why the code isn't there, once that is known. */
  error?: unknown;
  tryAgain: () => void;
}

export type LateComponent<Props> = ComponentType<Props> & {
  preload(): Promise<ComponentType<Props>>;
};

/**
 * A component whose code loads when it is first drawn, or earlier through `preload`; `Meanwhile` stands
 * in its place. Browsers may fail to fetch the code: it is asked for again when the user comes back to
 * it, or the line. Not by React's lazy: that keeps a failure, and holds everything back for 300 ms
 * once a loader has been drawn. With `afterPress`, the picture that answers the press comes first.
 */
export function late<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  Meanwhile: ComponentType<Props & LateState>,
  { afterPress = false } = {},
): LateComponent<Props> {
  let loaded: ComponentType<Props> | undefined;
  let loading: Promise<ComponentType<Props>> | undefined;

  function preload(): Promise<ComponentType<Props>> {
    loading ??= load().then(
      (code) => (loaded = code),
      (error) => {
        loading = undefined;
        throw error;
      },
    );
    return loading;
  }

  function Late(props: Props) {
    // Navigation keeps its screens as they are, so each follows the language itself.
    useLocale();
    const [{ Loaded, error }, show] = useState<{
      Loaded?: ComponentType<Props>;
      error?: unknown;
    }>({ Loaded: afterPress ? undefined : loaded });
    const waits = !Loaded && !error;
    useEffect(() => {
      if (!waits) return undefined;
      let left = false;
      const ready = afterPress ? nextPicture().then(preload) : preload();
      ready.then(
        (code) => !left && show({ Loaded: code }),
        (failure) => !left && show({ error: failure }),
      );
      return () => {
        left = true;
      };
    }, [waits]);
    const tryAgain = () => show({});
    useNextLook(() => {
      if (error) tryAgain();
    });
    if (Loaded) return <Loaded {...props} />;
    return <Meanwhile {...props} error={error} tryAgain={tryAgain} />;
  }
  return Object.assign(Late, { preload });
}
