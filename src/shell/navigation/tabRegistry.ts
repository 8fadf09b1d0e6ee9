/** A place for one function, held by whoever registered last. */
function slot<Arguments extends unknown[], Result>() {
  type Handler = (...args: Arguments) => Result;
  let held: Handler | undefined;

  /** Lets go of a handler; a later one stays. */
  function unregister(handler = held): void {
    if (held === handler) held = undefined;
  }
  return {
    unregister,
    /** The answer lets go of the handler. */
    register(handler: Handler): () => void {
      held = handler;
      return () => unregister(handler);
    },
    call: (...args: Arguments): { answer: Result } | undefined => held && { answer: held(...args) },
  };
}

export type MainTabKey = 'home' | 'calendar' | 'charts' | 'records';

const mainTabs = slot<[MainTabKey], void>();
const tabBar = slot<[boolean], void>();

export const registerMainTabNavigation = mainTabs.register;
export const unregisterMainTabNavigation = mainTabs.unregister;

/** Switches tabs through the tab bar; false while no bar is shown, so that callers can navigate. */
export const navigateMainTab = (tab: MainTabKey): boolean => mainTabs.call(tab) !== undefined;

export const registerTabBarControl = tabBar.register;
export const unregisterTabBarControl = tabBar.unregister;

/** Asks for the tab bar to be hidden or shown; only a few screens are allowed to hide it. */
export function hideMainTabBar(hidden: boolean): void {
  tabBar.call(hidden);
}
