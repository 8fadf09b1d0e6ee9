import { asyncStore } from '#/platform/kv';
import { createIgpPhysicalTransport } from './physicalTransport';
import { createIgpConnectionRouter, type IgpProfileStore, type IgpTransport } from './router';

/** Also what is to be removed when the user forgets the device. */
const igpRouteKey = (owner: string, address: string): string =>
  `xelto:igp:route:${owner}:${address}`;

/** The way to a user's iGPSPORT computer. Without an owner nothing is remembered. */
export function createIgpTransport(owner = ''): IgpTransport {
  const profiles: IgpProfileStore = {
    async load(address) {
      const text = owner && (await asyncStore.get(igpRouteKey(owner, address)));
      return text ? JSON.parse(text) : null;
    },
    async save(address, profile) {
      if (owner) await asyncStore.set(igpRouteKey(owner, address), JSON.stringify(profile));
    },
  };
  return createIgpConnectionRouter(createIgpPhysicalTransport, profiles);
}
