import { holdRestart } from '#/backend/services/restartHolds';
import { captureAuthSessionScope } from '#/backend/session/authSession';

/** What an answer may still do when it comes. */
export interface AnswerChecks {
  /** The same user is signed in: a message may say how it went. */
  isSameSession: () => boolean;
  /** And the screen is still about the same athlete and record: it may show the answer. */
  isCurrent: () => boolean;
  /** And the user is looking at it: the answer may lead to another screen. */
  isInFront: () => boolean;
}

export interface RequestGuard {
  /**
   * Runs a write, unless one is under way: then it answers nothing at once. What the write throws
   * reaches the caller.
   */
  write<T>(work: (answer: AnswerChecks) => Promise<T>): Promise<T | undefined>;
  /** Begins a read; from now on the answers of earlier ones are not current. */
  startRead(): AnswerChecks;
  /** Ends what is under way for the athlete and record so far, or for a screen that is gone. */
  leave(): void;
}

interface GuardOptions {
  isFocused?: () => boolean;
  /** Told when a write begins and ends. */
  onBusy?: (busy: boolean) => void;
}

/** Keeps the writes and late answers of one screen or sheet in order. */
export function createRequestGuard({
  isFocused = () => true,
  onBusy = () => {},
}: GuardOptions = {}): RequestGuard {
  let visit = 0;
  let reads = 0;
  let writing: object | undefined;

  function checks(isNewest = () => true): AnswerChecks {
    const begun = visit;
    const isSameSession = captureAuthSessionScope();
    const isCurrent = () => isSameSession() && begun === visit && isNewest();
    return { isSameSession, isCurrent, isInFront: () => isCurrent() && isFocused() };
  }

  function setWriting(next: object | undefined): void {
    writing = next;
    onBusy(next !== undefined);
  }

  return {
    async write(work) {
      if (writing) return undefined;
      const own = {};
      setWriting(own);
      const release = holdRestart();
      try {
        return await work(checks());
      } finally {
        release();
        if (writing === own) setWriting(undefined);
      }
    },
    startRead() {
      const number = (reads += 1);
      return checks(() => number === reads);
    },
    leave() {
      visit += 1;
      if (writing) setWriting(undefined);
    },
  };
}
