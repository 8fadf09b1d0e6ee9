import { gunzipSync, gzipSync, strFromU8, strToU8 } from 'fflate';

export const gzipText = (text: string): Uint8Array => gzipSync(strToU8(text));

export const gunzipText = (bytes: Uint8Array): string => strFromU8(gunzipSync(bytes));
