import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { nextPicture } from '#/platform/nextPicture';
import { sleep } from '#/platform/sleep';
import { useAccountRing } from '#/shell/chrome/deviceConnections';
import { useHomeCard } from '#/wellness/checkin/checkinContext';

/** How long the cards wait for the phone to say whether there is a ring, whose card stands above them. */
const LONGEST_WAIT_MS = 300;

/** Comes a picture later: the first one, with what the home begins with, is there sooner. */
export function Below({ active, children }: { active: boolean; children: ReactNode }) {
  const { height } = useWindowDimensions();
  const isRingKnown = useAccountRing() !== null;
  const [drawn, setDrawn] = useState(false);
  const firstPicture = useRef<Promise<void>>(undefined);
  // One of them offers the check-in, which mustn't come up before that.
  useHomeCard(active && !drawn);
  useLayoutEffect(() => {
    let left = false;
    if (!firstPicture.current) firstPicture.current = nextPicture();
    const turn = isRingKnown ? firstPicture.current : sleep(LONGEST_WAIT_MS);
    void turn.then(() => !left && setDrawn(true));
    return () => {
      left = true;
    };
  }, [isRingKnown]);
  return drawn ? children : <View style={{ height }} />;
}
