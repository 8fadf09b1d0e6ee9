import { useEffect, useRef, useState } from 'react';
import { discardFiles } from '#/backend/files/ownFiles';
import type { LocalFile } from '#/platform/localFile';

/**
 * Files that wait in a form for its save. The app's copies are removed with the form, but not before
 * they have arrived.
 */
export function usePickedFiles() {
  const [files, setFiles] = useState<LocalFile[]>([]);
  const latest = useRef(files);
  const sending = useRef<Promise<unknown>>(undefined);
  useEffect(() => {
    latest.current = files;
  }, [files]);
  useEffect(
    () => () => void Promise.allSettled([sending.current]).then(() => discardFiles(latest.current)),
    [],
  );
  return {
    files,
    add: (added: readonly LocalFile[]) => setFiles((before) => [...before, ...added]),
    remove(file: LocalFile) {
      setFiles((before) => before.filter((each) => each !== file));
      void discardFiles([file]);
    },
    keepFor(save: Promise<unknown>) {
      sending.current = save;
    },
  };
}
