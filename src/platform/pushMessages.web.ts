import type { RemoteMessage } from './pushMessages';

const nothing = () => undefined;

export const getPushToken = async (): Promise<string | null> => null;

export async function deletePushToken(): Promise<void> {}

export const subscribePushToken = (_listener: (token: string) => void): (() => void) => nothing;

export const subscribeMessages = (_listener: (message: RemoteMessage) => void): (() => void) =>
  nothing;

export function onBackgroundMessage(_handler: (message: RemoteMessage) => Promise<void>): void {}
