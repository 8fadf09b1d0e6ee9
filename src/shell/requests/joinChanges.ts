import equal from 'fast-deep-equal';

/**
 * What a form sends of a record that somebody else may have changed since it was opened: what the user
 * left alone is theirs. All three are what the form makes of a record: changed, as opened, and as it is now.
 */
export function joinChanges<Body extends object>(changed: Body, opened: Body, newest: Body): Body {
  const own = Object.entries(changed).filter(
    ([name, value]) => !equal(value, opened[name as keyof Body]),
  );
  return { ...newest, ...Object.fromEntries(own) };
}
