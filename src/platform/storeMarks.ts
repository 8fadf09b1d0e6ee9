import { createMMKV } from 'react-native-mmkv';
import { toBase64 } from './base64';
import { sha256Hex } from './hash';
import { storageKey } from './storageKey';

/** The storage key as text. */
export const storageKeyText = (): string => toBase64(storageKey()).slice(0, 32);

/** Notes under which key each store is encrypted: opened with another one, it reads as rubbish. */
export function openStoreMarks() {
  const mark = sha256Hex(storageKeyText()).slice(0, 16);
  const marks = createMMKV({ id: 'xelto-store-marks' });
  return {
    isMarked: (name: string): boolean => marks.getString(name) !== undefined,
    /** Nobody can read it any more, as after moving to another phone. */
    isOfLostKey: (name: string): boolean => (marks.getString(name) ?? mark) !== mark,
    set: (name: string): void => marks.set(name, mark),
  };
}
