import { fromBase64, toBase64 } from '#/platform/base64';
import { textHex } from '#/platform/hash';
import { joinBytes } from '#/platform/joinBytes';
import { randomBytes, type Secrets, secrets } from '#/platform/secrets';

/** What phone and watch keep of their pairing. */
export interface GarminKey {
  /** The secret itself. */
  ltk: Uint8Array;
  /** What the watch finds its copy by. */
  ediv: Uint8Array;
  rand: Uint8Array;
}

export interface GarminKeyStore {
  load(): Promise<GarminKey | undefined>;
  save(key: GarminKey): Promise<void>;
  /** The watch doesn't know the key any more: without one the next connection pairs anew. */
  forget(): Promise<void>;
  random(count: number): Promise<Uint8Array>;
}

const LTK = 16;
const EDIV = 2;
const RAND = 8;

function readKey(text: string): GarminKey | undefined {
  let bytes: Uint8Array;
  try {
    bytes = fromBase64(text);
  } catch {
    return undefined;
  }
  if (bytes.length !== LTK + EDIV + RAND) return undefined;
  return {
    ltk: bytes.slice(0, LTK),
    ediv: bytes.slice(LTK, LTK + EDIV),
    rand: bytes.slice(LTK + EDIV),
  };
}

/** The pairing of one user with one watch, in the phone's key storage. */
export function garminKeyStore(owner: string, address: string): GarminKeyStore {
  const name = `xelto.garmin.${textHex(owner)}.${textHex(address.toUpperCase())}`;
  const storage = async (): Promise<Secrets> => {
    if (!(await secrets.available())) throw new Error('GARMIN_AUTH_NATIVE_REQUIRED');
    return secrets;
  };
  const forget = async () => (await storage()).remove(name);
  return {
    async load() {
      const text = await (await storage()).get(name);
      if (text === null) return undefined;
      const key = readKey(text);
      if (key) return key;
      // Kept, it would fail every connection to come.
      await forget();
      throw new Error('GARMIN_AUTH_STORAGE');
    },
    async save({ ltk, ediv, rand }) {
      if (ltk.length !== LTK || ediv.length !== EDIV || rand.length !== RAND) {
        throw new Error('GARMIN_AUTH_STORAGE');
      }
      // Written out at once: a connection that ends meanwhile wipes the key.
      const text = toBase64(joinBytes([ltk, ediv, rand]));
      await (await storage()).set(name, text);
    },
    forget,
    random: async (count) => randomBytes(count),
  };
}
