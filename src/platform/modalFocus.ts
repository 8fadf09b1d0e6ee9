import type { Ref } from 'react';
import type { HostInstance, ViewProps } from 'react-native';

/** Spread onto the view that fills a modal. Phones keep the focus inside by themselves. */
export const modalKeys: ViewProps = {};

/** Spread onto a row of options; phones have no arrow keys. */
export const arrowKeys: ViewProps = {};

/** Phones have their own way back. */
export const escapeKey = (_close: () => void): ViewProps => ({});

/** For the view that fills a modal; phones begin to read at the heading by themselves, and read nothing below it. */
export const useModalView = (_shown: boolean): Ref<HostInstance> | undefined => undefined;

const nothing = () => undefined;

/** Gives the focus back to what opened the modal; to be called once that is gone. */
export const useFocusReturn = (_shown: boolean): (() => void) => nothing;
