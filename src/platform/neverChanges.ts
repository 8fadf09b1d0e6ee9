/** In place of a subscription where there is nothing to hear. */
export const neverChanges = () => () => undefined;
