import { useEffect, useState } from 'react';
import { Image, type ImageProps, Platform } from 'react-native';
import { files } from '#/platform/files';

interface OtaImageProps extends ImageProps {
  /** Where an update that came over the air has put a newer copy, below its folder. */
  otaAssetPath?: string;
}

/** The address of the delivered copy; only Android updates bring pictures. */
async function findDelivered(path: string): Promise<string | undefined> {
  if (Platform.OS !== 'android' || !files.documents) return undefined;
  const address = `${files.documents}/ota/${path}`;
  return (await files.exists(address)) ? address : undefined;
}

/** A picture built into the app, or the newer copy of it that an update has delivered. */
export function OtaImage({ source, otaAssetPath, onError, ...image }: OtaImageProps) {
  const [delivered, setDelivered] = useState<{ path: string; uri: string }>();

  useEffect(() => {
    if (!otaAssetPath) return;
    let stopped = false;
    findDelivered(otaAssetPath)
      .then((uri) => uri && !stopped && setDelivered({ path: otaAssetPath, uri }))
      .catch(() => undefined);
    return () => {
      stopped = true;
      setDelivered(undefined);
    };
  }, [otaAssetPath]);

  const shown = delivered?.path === otaAssetPath ? delivered : undefined;
  return (
    <Image
      {...image}
      source={shown ? { uri: shown.uri } : source}
      onError={(event) => {
        setDelivered(undefined);
        onError?.(event);
      }}
    />
  );
}
