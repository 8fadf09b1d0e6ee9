import type { PendingPage } from './links';

/** The address leaves the browser's bar, or every reload would follow it again. */
export async function launchLink(): Promise<string | null> {
  const { href, pathname } = globalThis.location ?? {};
  if (!href) return null;
  if (pathname !== '/') history.replaceState(history.state, '', '/');
  return href;
}

export const noteFollowedLink = async (): Promise<void> => undefined;

/** A page is opened anew for each link, so none arrives while it runs. */
export const subscribeLinks = (_listener: (url: string) => void) => () => undefined;

export async function openAddress(url: string): Promise<void> {
  globalThis.open(url, '_blank', 'noopener,noreferrer');
}

export const openAppSettings = async (): Promise<void> => undefined;
export const openLocationSettings = async (): Promise<void> => undefined;

/** A browser opens pages at a press alone: this one stays empty until its address is known. */
export function expectAddress(): PendingPage {
  const page = globalThis.open('', '_blank');
  if (page) page.opener = null;
  return {
    async open(url) {
      if (!page || page.closed) throw new Error('The browser opened no page.');
      page.location.replace(url);
    },
    close: () => page?.close(),
  };
}
