import { useEffect, useEffectEvent, useState } from 'react';
import { Image, type ImageProps } from 'react-native';
import { fetchFile } from '#/backend/files/serverFiles';
import { useAppReturn } from '#/shell/requests/useSignals';
import type { Attachment } from './attachmentFiles';

interface AttachmentPhotoProps extends Pick<ImageProps, 'style' | 'resizeMode'> {
  file: Attachment;
  /** It can't be shown, or can be after all. */
  onFailure: (failed: boolean) => void;
}

/** A photo that only the signed-in user may see. */
export function AttachmentPhoto({ file, onFailure, ...image }: AttachmentPhotoProps) {
  const [path, setPath] = useState<string>();
  const [attempt, setAttempt] = useState(0);
  const tell = useEffectEvent(onFailure);
  const fetchPhoto = useEffectEvent((signal: AbortSignal) => fetchFile(file, signal));

  // biome-ignore lint/correctness/useExhaustiveDependencies: the same file may be a new record
  useEffect(() => {
    const leaving = new AbortController();
    fetchPhoto(leaving.signal).then(
      (photo) => {
        if (leaving.signal.aborted) return;
        setPath(photo.path);
        if (attempt > 0) tell(false);
      },
      () => !leaving.signal.aborted && tell(true),
    );
    return () => leaving.abort();
  }, [file.url, attempt]);
  useAppReturn(() => {
    if (!path) setAttempt(attempt + 1);
  });

  if (!path) return null;
  return <Image {...image} aria-hidden source={{ uri: path }} onError={() => onFailure(true)} />;
}
