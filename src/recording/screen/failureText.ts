/** What a failure says of itself. */
export const failureText = (failure: unknown): string =>
  (failure instanceof Error && failure.message) || String(failure);
