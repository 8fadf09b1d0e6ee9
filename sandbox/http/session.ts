import { randomBytes } from 'node:crypto';
import type { HttpBindings } from '@hono/node-server';
import type { Context, Hono, MiddlewareHandler } from 'hono';
import type { Permissions, Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import type { Workout } from '../data/workouts.ts';
import { type Fields, record } from './fields.ts';
import { forbidden, notFound, unauthorized } from './problem.ts';
import { say } from './texts.ts';

export interface Env {
  Bindings: HttpBindings;
  Variables: { store: Store; sessions: Sessions; body: unknown; user: Person };
}

export type App = Hono<Env>;
export type Call = Context<Env>;

/** Bearer tokens and whose they are; they outlive a reset of the data. */
export class Sessions {
  readonly #owners = new Map<string, number>();

  open(userId: number): string {
    const token = `sandbox-${randomBytes(24).toString('hex')}`;
    this.#owners.set(token, userId);
    return token;
  }

  owner(header: string | undefined): number | undefined {
    const token = /^Bearer\s+(\S+)$/.exec(header ?? '')?.[1];
    return token ? this.#owners.get(token) : undefined;
  }
}

export const signedIn: MiddlewareHandler<Env> = async (c, next) => {
  const id = c.var.sessions.owner(c.req.header('authorization'));
  const user = id === undefined ? undefined : c.var.store.people.get(id);
  if (!user) throw unauthorized();
  user.locale = c.req.header('x-app-locale') ?? user.locale;
  c.set('user', user);
  await next();
};

/** Some things have one address for coaches and one for everybody else. */
export const forCoaches = (coaches: boolean): MiddlewareHandler<Env> => {
  return async (c, next) => {
    if ((c.var.user.role === 'coach') !== coaches) throw forbidden();
    await next();
  };
};

export const bodyOf = (c: Call): Fields => record(c.var.body);

export const ok = (c: Call, data: unknown) => c.json({ status: 'success', data });

/** The answer to a write that has nothing to tell; never empty, so that callers see it arrived. */
export const done = (c: Call) => c.json({ status: 'success', message: say(c, 'انجام شد.') });

export function may(store: Store, user: Person, athleteId: number, right: keyof Permissions) {
  if (user.id === athleteId || user.role === 'admin') return true;
  return store.links.some(
    (link) =>
      link.coachId === user.id &&
      link.athleteId === athleteId &&
      (!link.assistant || link.assistant[right]),
  );
}

/** The person whose records a call is about, if the caller has the right to them. */
export function subject(c: Call, id: unknown, right: keyof Permissions = 'view'): Person {
  const person = c.var.store.people.get(Number(id));
  if (!person) throw notFound();
  if (!may(c.var.store, c.var.user, person.id, right)) throw forbidden();
  return person;
}

/** The workout that a call is about, if the caller has the right to it. */
export function workoutOf(c: Call, id: unknown, right: keyof Permissions = 'view'): Workout {
  const workout = c.var.store.workouts.get(Number(id));
  if (!workout) throw notFound();
  subject(c, workout.user_id, right);
  return workout;
}
