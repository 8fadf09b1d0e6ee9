import equal from 'fast-deep-equal';

/**
 * What a form sends of a record that somebody else may have changed since it was opened: what the user
 * left alone is theirs. All three are what the form makes of a record: changed, as opened, and as it is now.
 */
export const joinChanges: Join = (...bodies) => createJoin()(...bodies);

type Join = <Body extends object>(changed: Body, opened: Body, newest: Body) => Body;

/**
 * The same for a form that several attempts may save. What one of them has sent may be stored without an
 * answer: it stays the user's, also when he puts it back to how it was.
 */
export function createJoin(): Join {
  const sent = new Set<string>();
  return <Body extends object>(changed: Body, opened: Body, newest: Body): Body => {
    const own = Object.entries(changed).filter(
      ([name, value]) => sent.has(name) || !equal(value, opened[name as keyof Body]),
    );
    for (const [name] of own) sent.add(name);
    return { ...newest, ...Object.fromEntries(own) };
  };
}
