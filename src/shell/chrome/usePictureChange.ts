import { useEffect, useRef, useState } from 'react';
import type { Id } from '#/backend/types';
import { changeProfilePhoto, type PictureField, removeProfilePhoto } from './changeProfilePhoto';

/** Changes the pictures of a person, one at a time. */
export function usePictureChange(personId: Id | undefined) {
  const [busy, setBusy] = useState<PictureField>();
  const changing = useRef(false);
  const mounted = useRef(false);
  useEffect(() => {
    mounted.current = true;
    return () => {
      mounted.current = false;
    };
  }, []);

  const run = async (field: PictureField, work: typeof changeProfilePhoto): Promise<void> => {
    if (changing.current || personId === undefined) return;
    changing.current = true;
    await work(
      personId,
      () => mounted.current,
      () => setBusy(field),
      field,
    );
    changing.current = false;
    setBusy(undefined);
  };
  return {
    /** The picture that is on its way. */
    busy,
    change: (field: PictureField) => run(field, changeProfilePhoto),
    remove: () => run('profile_image', removeProfilePhoto),
  };
}

export type PictureChange = ReturnType<typeof usePictureChange>;
