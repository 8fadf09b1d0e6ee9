/** A place for one function, held by whoever registered last. */
function slot<Arguments extends unknown[], Result>() {
  let held: ((...args: Arguments) => Result) | undefined;
  return {
    /** Gives the function that lets go; it leaves a later holder alone. */
    register(handler: (...args: Arguments) => Result): () => void {
      held = handler;
      return () => {
        if (held === handler) held = undefined;
      };
    },
    call: (...args: Arguments): { answer: Result } | undefined => held && { answer: held(...args) },
  };
}

export type MainTabKey = 'home' | 'calendar' | 'charts' | 'records';

const mainTabs = slot<[MainTabKey], void>();
const tabBar = slot<[boolean], void>();

export const registerMainTabNavigation = mainTabs.register;

/** Switches tabs through the tab bar; false while no bar is shown, so that callers can navigate. */
export const navigateMainTab = (tab: MainTabKey): boolean => mainTabs.call(tab) !== undefined;

export const registerTabBarControl = tabBar.register;

/** Asks for the tab bar to be hidden or shown; only a few screens are allowed to hide it. */
export function hideMainTabBar(hidden: boolean): void {
  tabBar.call(hidden);
}
