/** Settles when the next picture has been drawn; while nobody sees the app, there is none. */
export const nextPicture = (): Promise<void> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => void setTimeout(resolve));
  });
