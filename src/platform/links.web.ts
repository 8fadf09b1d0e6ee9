export const launchLink = async (): Promise<string | null> => globalThis.location?.href ?? null;

/** A page is opened anew for each link, so none arrives while it runs. */
export const subscribeLinks = (_listener: (url: string) => void) => () => undefined;

export const canOpenAddress = async (url: string): Promise<boolean> =>
  /^(https?|mailto|tel):/i.test(url);

export async function openAddress(url: string): Promise<void> {
  globalThis.open(url, '_blank', 'noopener,noreferrer');
}

export const openAppSettings = async (): Promise<void> => undefined;
