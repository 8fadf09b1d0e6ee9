/**
 * Passes a flag between tabs over one shared channel; calls go out only while this tab itself is
 * listening.
 */
let tabs: BroadcastChannel | undefined;

export function hearOtherTabs(listener: (sameUser: boolean) => void): () => void {
  tabs = globalThis.BroadcastChannel && new BroadcastChannel('xelto-tabs');
  if (tabs) tabs.onmessage = ({ data }) => listener(data === true);
  return () => {
    tabs?.close();
    tabs = undefined;
  };
}

export const callOtherTabs = (sameUser = false): void => tabs?.postMessage(sameUser);
