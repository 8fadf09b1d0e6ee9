/** Fails in a page that nobody has touched yet: browsers keep those silent. */
export const playSound = (uri: string): Promise<void> => new Audio(uri).play();
