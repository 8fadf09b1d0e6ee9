import type { ComponentProps } from 'react';
import type { View } from 'react-native';

type Reach = ComponentProps<typeof View>;

// React Native's views know no such property: it is set on the element itself.
const reach = (inert: boolean) =>
  ({
    'aria-hidden': inert,
    ref(element: HTMLElement | null) {
      if (element) element.inert = inert;
    },
  }) as unknown as Reach;
const hidden = reach(true);
const shown = reach(false);

/** The keyboard can't enter either. */
export const inertProps = (inert: boolean): Reach => (inert ? hidden : shown);
