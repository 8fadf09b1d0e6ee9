import equal from 'fast-deep-equal';
import { getHttpStatus } from '#/backend/http/errors';
import { isStored } from './sameContent';

export interface Join {
  /**
   * What a form sends of a record that somebody else may have changed since it was opened: what the user
   * left alone is theirs. All three are what the form makes of a record: changed, as opened, and as it is
   * now.
   */
  <Body extends object>(changed: Body, opened: Body, newest: Body): Body;
  /**
   * Whether any of it is the user's own, for what is sent only then. Of a record that only this form has
   * written there is no newest state.
   */
  isOwn: <Body extends object>(changed: Body, opened: Body, newest?: Body) => boolean;
  /** Sends what was joined. */
  send: <Answer>(write: () => Promise<Answer>) => Promise<Answer>;
}

/** Whether the server has said that it stored nothing. */
function isRefusal(failure: unknown): boolean {
  const status = getHttpStatus(failure);
  return status !== undefined && status < 500;
}

/**
 * For a form that several attempts may save. What one of them has sent may be stored although the user heard
 * of a failure. Where the record has it, it is the user's to put back to how it was.
 */
export function createJoin(): Join {
  const sent = new Map<string, unknown[]>();
  let joined: [name: string, value: unknown][] = [];

  function ownOf<Body extends object>(changed: Body, opened: Body, newest?: Body) {
    const own = Object.entries(changed).filter(([name, value]) => {
      const key = name as keyof Body;
      const isArrived = (each: unknown) => !newest || isStored(each, newest[key]);
      return !equal(value, opened[key]) || sent.get(name)?.some(isArrived);
    });
    joined.push(...own);
    return own;
  }

  const join = <Body extends object>(changed: Body, opened: Body, newest: Body): Body => ({
    ...newest,
    ...Object.fromEntries(ownOf(changed, opened, newest)),
  });
  return Object.assign(join, {
    isOwn: <Body extends object>(changed: Body, opened: Body, newest?: Body) =>
      ownOf(changed, opened, newest).length > 0,
    async send<Answer>(write: () => Promise<Answer>): Promise<Answer> {
      const values = joined;
      joined = [];
      let refused = false;
      try {
        return await write();
      } catch (failure) {
        refused = isRefusal(failure);
        throw failure;
      } finally {
        for (const [name, value] of refused ? [] : values) {
          sent.set(name, [...(sent.get(name) ?? []), value]);
        }
      }
    },
  });
}
