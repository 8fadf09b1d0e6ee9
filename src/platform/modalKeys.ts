import type { ViewProps } from 'react-native';

/** Spread onto the view that fills a modal. Phones keep the focus inside by themselves. */
export const modalKeys: ViewProps = {};
