import { useEffect, useState, useSyncExternalStore } from 'react';

export interface ToastMessage {
  type: 'success' | 'error' | 'info';
  text1: string;
  text2?: string;
}

const VISIBLE_MS = 4200;

let shown: ToastMessage | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;
const hosts: object[] = [];
const listeners = new Set<() => void>();

function tellHosts(): void {
  for (const listener of [...listeners]) listener();
}

/** Takes the place of the toast before it. */
export function showToast(message: ToastMessage): void {
  clearTimeout(timer);
  timer = setTimeout(hideToast, VISIBLE_MS);
  shown = { ...message };
  tellHosts();
}

export function hideToast(): void {
  clearTimeout(timer);
  shown = undefined;
  tellHosts();
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** The toast for this host to draw: a modal covers the hosts below it, so only the last one does. */
export function useToast(): ToastMessage | undefined {
  const [host] = useState(() => ({}));
  useEffect(() => {
    hosts.push(host);
    tellHosts();
    return () => {
      hosts.splice(hosts.indexOf(host), 1);
      tellHosts();
    };
  }, [host]);
  const read = () => (hosts.at(-1) === host ? shown : undefined);
  return useSyncExternalStore(subscribe, read, read);
}
