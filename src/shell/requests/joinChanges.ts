import equal from 'fast-deep-equal';
import { mayBeStored } from '#/backend/http/errors';
import { missingInAnswer } from '#/backend/http/failureTexts';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { isStored } from './sameContent';

/**
 * An opened record as an answer has it by now. What the answer leaves out stays as it was opened: only null says that
 * there is nothing. Without its id it is no record.
 */
export function newestRecord<Opened extends object>(
  answered: Opened | undefined,
  opened: NoInfer<Opened> | undefined,
): Opened {
  if (!answered || !('id' in answered) || answered.id == null) throw missingInAnswer();
  return { ...opened, ...answered };
}

export interface Join {
  /**
   * What a form sends of a record that somebody else may have changed since it was opened: what the user
   * left alone is theirs. All three are what the form makes of a record: changed, as opened, and as it is
   * now.
   */
  <Body extends object>(changed: Body, opened: Body, newest: Body): Body;
  /**
   * For a part that is sent only where any of it is the user's own: says whether that is so, and counts it as sent
   * with the next request.
   */
  claim: <Body extends object>(changed: Body, opened: Body, newest?: Body) => boolean;
  /** Sends what was joined. */
  send: <Answer>(write: () => Promise<Answer>) => Promise<Answer>;
}

/**
 * For a form that several attempts may save. What one of them has sent may be stored although the user heard
 * of a failure. Where the record has it, it is the user's to put back to how it was.
 */
export function createJoin(): Join {
  type Field = [name: string, value: unknown];
  /** What the server may have stored, of all attempts. */
  const sent: Field[] = [];
  /** What the next request will send. */
  let joined: Field[] = [];
  let isSameSession = captureAuthSessionScope();

  function ownOf<Body extends object>(changed: Body, opened: Body, newest: Body): Field[] {
    const own = Object.entries(changed).filter(([name, value]) => {
      const field = name as keyof Body;
      const isArrived = ([other, each]: Field) => other === name && isStored(each, newest[field]);
      return !equal(value, opened[field]) || sent.some(isArrived);
    });
    joined.push(...own);
    return own;
  }

  const join = <Body extends object>(changed: Body, opened: Body, newest: Body): Body => ({
    ...newest,
    ...Object.fromEntries(ownOf(changed, opened, newest)),
  });
  return Object.assign(join, {
    claim: <Body extends object>(changed: Body, opened: Body, newest = opened) =>
      ownOf(changed, opened, newest).length > 0,
    async send<Answer>(write: () => Promise<Answer>): Promise<Answer> {
      if (!isSameSession()) {
        // Somebody else may have signed in while the record was read. A sign-out that failed leaves the form open.
        isSameSession = captureAuthSessionScope();
        throw new Error('Authentication session changed.');
      }
      const before = sent.length;
      sent.push(...joined);
      joined = [];
      try {
        return await write();
      } catch (failure) {
        if (!mayBeStored(failure)) sent.length = before;
        throw failure;
      }
    },
  });
}
