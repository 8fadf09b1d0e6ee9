import { asyncStore } from '#/platform/kv';

/** Keeps by which way each device of a user was reached. Without an owner nothing is remembered. */
export function routeProfiles(family: 'garmin' | 'igp', owner: string) {
  const keyOf = (address: string) => `xelto:${family}:route:${owner}:${address}`;
  return {
    /** Whoever reads it checks it. */
    async load(address: string): Promise<unknown> {
      const text = owner && (await asyncStore.get(keyOf(address)));
      return text ? JSON.parse(text) : null;
    },
    async save(address: string, profile: object): Promise<void> {
      if (owner) await asyncStore.set(keyOf(address), JSON.stringify(profile));
    },
    forget: (address: string): Promise<void> => asyncStore.remove(keyOf(address)),
  };
}
