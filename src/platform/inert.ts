import type { ComponentProps } from 'react';
import type { View } from 'react-native';

type Reach = ComponentProps<typeof View>;

const hidden: Reach = { 'aria-hidden': true, pointerEvents: 'none' };
const shown: Reach = { 'aria-hidden': false, pointerEvents: 'auto' };

/** Spread onto a view: while inert it takes no touches and isn't read out, however it is drawn. */
export const inertProps = (inert: boolean): Reach => (inert ? hidden : shown);
