let tabs: BroadcastChannel | undefined;

export function hearOtherTabs(listener: () => void): () => void {
  tabs = globalThis.BroadcastChannel && new BroadcastChannel('xelto-tabs');
  if (tabs) tabs.onmessage = listener;
  return () => {
    tabs?.close();
    tabs = undefined;
  };
}

export const callOtherTabs = (): void => tabs?.postMessage(null);
