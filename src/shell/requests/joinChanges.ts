import equal from 'fast-deep-equal';

export interface Join {
  /**
   * What a form sends of a record that somebody else may have changed since it was opened: what the user
   * left alone is theirs. All three are what the form makes of a record: changed, as opened, and as it is
   * now.
   */
  <Body extends object>(changed: Body, opened: Body, newest: Body): Body;
  /** Whether any of it is the user's own, for what is sent only then. */
  isOwn: <Body extends object>(changed: Body, opened: Body) => boolean;
}

/**
 * For a form that several attempts may save. What one of them has sent may be stored without an answer: it
 * stays the user's, also when he puts it back to how it was.
 */
export function createJoin(): Join {
  const sent = new Set<string>();
  const ownOf = <Body extends object>(changed: Body, opened: Body) => {
    const own = Object.entries(changed).filter(
      ([name, value]) => sent.has(name) || !equal(value, opened[name as keyof Body]),
    );
    for (const [name] of own) sent.add(name);
    return own;
  };
  const join = <Body extends object>(changed: Body, opened: Body, newest: Body): Body => ({
    ...newest,
    ...Object.fromEntries(ownOf(changed, opened)),
  });
  const isOwn: Join['isOwn'] = (changed, opened) => ownOf(changed, opened).length > 0;
  return Object.assign(join, { isOwn });
}
