import { useNavigation, useRoute } from '@react-navigation/native';
import { type ReactNode, useState } from 'react';
import { useHeld } from '#/backend/store/held';
import { createInputPlace, InputPlaceContext } from '#/design/text/unsavedInput';
import type { Navigator } from './navigate';
import { useUnsavedChanges } from './useUnsavedChanges';

/** Stands around each screen and asks before it goes with something typed, unless its form does. */
export function ScreenInput({ children }: { children: ReactNode }) {
  const navigation = useNavigation() as unknown as Navigator;
  const { key } = useRoute();
  const [place] = useState(createInputPlace);
  const unsaved = useHeld(place.unsaved);
  const { type, routes = [] } = navigation.getState?.() ?? {};
  // The first screen of a stack stays while others are open, as does one that fills a tab.
  const stays = type !== 'stack' || routes[0]?.key === key;
  useUnsavedChanges(navigation, unsaved, { ofTab: stays });
  return <InputPlaceContext value={place}>{children}</InputPlaceContext>;
}
