import equal from 'fast-deep-equal';
import type { Person } from '#/backend/types';
import { type ServerDay, serverDay } from '#/locale/serverDay';
import { typedNumber } from '#/locale/typedNumber';
import { createJoin, type Join } from '#/shell/requests/joinChanges';
import { serverNumber } from '#/workout-model/numbers';

/** What stands in the form. */
export interface ProfileFields {
  first_name: string;
  last_name: string;
  email: string;
  /** As typed. */
  weight: string;
  /** 1 for men, 2 for women. */
  gender: number | undefined;
  birthday: ServerDay;
}

/** What the user has changed; all else follows the person's record. */
export type ProfileEdits = Partial<ProfileFields>;

type MaybePerson = Partial<Person> | null | undefined;

export const knownFields = (person: MaybePerson): ProfileFields => ({
  first_name: person?.first_name ?? '',
  last_name: person?.last_name ?? '',
  email: person?.email ?? '',
  weight: String(person?.setting?.weight ?? ''),
  gender: serverNumber(person?.gender) ?? undefined,
  birthday: serverDay(person?.birthday),
});

/** What is typed back as it was is no change. */
export function isEdited(person: MaybePerson, edits: ProfileEdits): boolean {
  const known = knownFields(person);
  return !equal({ ...known, ...edits }, known);
}

/**
 * What is sent of the form: a name that was emptied stays as it was, an emptied e-mail is removed.
 * What nobody has typed and the app has never known isn't among it.
 */
export function profileBody(person: MaybePerson, edits: ProfileEdits) {
  const { first_name, last_name, email, birthday } = { ...knownFields(person), ...edits };
  const isEmailKnown = edits.email !== undefined || person?.email !== undefined;
  return {
    first_name: first_name.trim() || person?.first_name || undefined,
    last_name: last_name.trim() || person?.last_name || undefined,
    birthday: birthday ? `${birthday} 00:00:00` : undefined,
    gender: edits.gender ?? person?.gender ?? undefined,
    email: isEmailKnown ? email.trim() || null : undefined,
  };
}

/** The typed weight: nothing where it is empty or as before, NaN where it is none. */
export function typedWeight(
  person: MaybePerson,
  edits: ProfileEdits,
  { newest = person, join = createJoin() }: { newest?: MaybePerson; join?: Join } = {},
): number | undefined {
  const weightOf = ({ weight }: ProfileFields) => ({ weight: typedNumber(weight) });
  const changed = weightOf({ ...knownFields(person), ...edits });
  const [opened, now] = [knownFields(person), knownFields(newest)];
  if (!join.claim(changed, weightOf(opened), weightOf(now))) return undefined;
  const number = changed.weight;
  if (number === null) return undefined;
  return number > 0 ? number : Number.NaN;
}
