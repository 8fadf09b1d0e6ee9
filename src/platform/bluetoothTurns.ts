export interface Turn {
  /** Settles once everybody before has passed on. */
  before: Promise<void>;
  pass: () => void;
}

/** For what only one may do at a time, in the order in which they asked. */
export function createTurns(): () => Turn {
  let last: Promise<void> = Promise.resolve();
  return () => {
    const before = last;
    let pass = () => {};
    const own = new Promise<void>((resolve) => {
      pass = resolve;
    });
    last = before.then(() => own);
    return { before, pass };
  };
}
