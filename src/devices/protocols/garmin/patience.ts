import { after } from '#/platform/after';

/** Runs something after so many seconds, not counting those in which it rests. */
export function afterPatience(
  seconds: number,
  resting: () => boolean,
  run: () => void,
): () => void {
  let left = seconds;
  let stop = () => {};
  const tick = () => {
    stop = after(1000, () => {
      if (!resting()) left -= 1;
      if (left > 0) tick();
      else run();
    });
  };
  tick();
  return () => stop();
}
