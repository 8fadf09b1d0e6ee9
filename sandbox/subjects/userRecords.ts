/*
 * Shapes people into the records that clients get, and picks whom a viewer sees. userRecord
 * describes an account and athleteRecord an athlete as seen by a viewer; both start from shared
 * and add their own fields. Links between coach and athlete decide the relationship and the
 * roster.
 */
import { clockText } from '../data/days.ts';
import { fullName, type Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { localClock } from '../data/workouts.ts';

// Accounts know a coach as 2 and an athlete as 3; the sign-up form has codes of its own.
const ROLE_IDS = { admin: 1, coach: 2, athlete: 3 };

/**
 * Measured values are spread after the weight, so one of the same name would replace it. A missing
 * birthday stays null instead of getting a time.
 */
function shared(store: Store, person: Person) {
  return {
    id: person.id,
    first_name: person.first_name,
    last_name: person.last_name,
    full_name: fullName(person),
    name: person.first_name,
    family: person.last_name,
    mobile: person.mobile,
    email: person.email,
    gender: person.gender,
    birthday: person.birthday && `${person.birthday} 00:00:00`,
    profile_image: person.profile_image,
    connected_apps: person.connected_apps,
    setting: {
      weight: person.weight,
      ...store.measured(person),
    },
  };
}

export function userRecord(store: Store, person: Person) {
  return {
    ...shared(store, person),
    role: person.role,
    role_id: ROLE_IDS[person.role],
    price: { role: { id: ROLE_IDS[person.role], name: person.role } },
    is_coach: person.role === 'coach',
    is_admin: person.role === 'admin',
    is_register_completed: person.is_register_completed,
    coach_logo: person.coach_logo,
    Is_coached: store.links.some((link) => link.athleteId === person.id),
  };
}

export function athleteRecord(store: Store, person: Person, viewer: Person) {
  // Without a link, as for an admin, the relationship falls through to primary and the permissions
  // are null.
  const link = store.links.find(
    (each) => each.coachId === viewer.id && each.athleteId === person.id,
  );
  const latest = store.workoutsOf(person.id).findLast((each) => each.recording)?.recording;
  // The start plus the length of the track, so the time told is the end of the workout.
  const last = latest && localClock(latest.startsAt + latest.track.seconds);
  return {
    ...shared(store, person),
    coaching_relationship:
      person.id === viewer.id ? 'self' : link?.assistant ? 'assistant' : 'primary',
    assistant_permissions: link?.assistant ?? null,
    latest_weight: person.weight,
    last_workout_uploaded_at: last ? clockText(last.day, last.seconds) : null,
  };
}

/**
 * An admin sees the athletes who completed registration; anyone else sees those linked to them as
 * coach, completed or not. Links to people no longer in the store are dropped.
 */
export function roster(store: Store, viewer: Person): Person[] {
  if (viewer.role === 'admin') {
    return [...store.people.values()].filter(
      (person) => person.role === 'athlete' && person.is_register_completed,
    );
  }
  return store.links
    .filter((link) => link.coachId === viewer.id)
    .flatMap((link) => store.people.get(link.athleteId) ?? []);
}
