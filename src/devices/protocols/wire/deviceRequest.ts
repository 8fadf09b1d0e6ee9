import { after } from '#/platform/after';

/** What fails because the caller gave it up. */
export const cancelled = () => new Error('DEVICE_CANCELLED');

/** Something asked of a device, until it is answered or has failed. */
export interface DeviceRequest<Answer> {
  answer: Promise<Answer>;
  /** The device made progress: its time begins anew. */
  touch(): void;
  resolve(answer: Answer): void;
  reject(error: unknown): void;
}

interface Limits {
  /** Ends the request with "DEVICE_CANCELLED". */
  signal: AbortSignal | undefined;
  /** How long the device may be silent, and the code that the request then fails with. */
  silence: number;
  late: string;
}

/** `ended` is called once, before the caller hears how it ended. */
export function openRequest<Answer>(
  { signal, silence, late }: Limits,
  ended: () => void,
): DeviceRequest<Answer> {
  if (signal?.aborted) throw cancelled();
  let open = true;
  let stopTimer = () => {};
  let settle: { resolve(answer: Answer): void; reject(error: unknown): void };
  const answer = new Promise<Answer>((resolve, reject) => {
    settle = { resolve, reject };
  });
  const end = (tell: () => void) => {
    if (!open) return;
    open = false;
    stopTimer();
    signal?.removeEventListener('abort', cancel);
    ended();
    tell();
  };
  const reject = (error: unknown) => end(() => settle.reject(error));
  const cancel = () => reject(cancelled());
  let touched = Number.NEGATIVE_INFINITY;
  const touch = () => {
    const now = performance.now();
    // A file comes in thousands of packets, too many for a timer each. Patience may so end a
    // hundredth early.
    if (!open || now - touched < silence / 100) return;
    touched = now;
    stopTimer();
    stopTimer = after(silence, () => reject(new Error(late)));
  };
  signal?.addEventListener('abort', cancel);
  touch();
  return { answer, touch, resolve: (value) => end(() => settle.resolve(value)), reject };
}
