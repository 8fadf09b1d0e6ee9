/*
 * Reads sports out of a server answer, finds the parent and child that a stored id stands for, and
 * turns such a pair back into one id. The lookup takes its tree as an argument, so a tree from the
 * server and the fixed fallback go through the same steps.
 */
import { answerList } from '#/backend/api/readers';
import { enrichSportTypeTree } from '#/backend/catalogues/sports';
import type { Answer, SportTypeNode } from '#/backend/types';

export interface SportTypeSelection {
  parent: SportTypeNode | null;
  sub: SportTypeNode | null;
}

/**
 * Children are numbered in a row from `firstChild`: 18 with two names gives 18 and 19. A name put
 * in the middle would shift the ids behind it, and a longer list can run into another root's
 * numbers.
 */
const root = (id: number, name: string, firstChild: number, children: string[]): SportTypeNode => ({
  id,
  name,
  child: children.map((child, index) => ({ id: firstChild + index, name: child })),
});

/** Stands in for the server's sports while those can't be read. */
export const ATP_FALLBACK_SPORT_ROOTS: readonly SportTypeNode[] = enrichSportTypeTree([
  root(1, 'cycling', 13, ['Road Bike', 'Mountain Bike', 'Cyclocross', 'Track Cycling', 'Cycling']),
  root(2, 'swimming', 18, ['Open Water Swim', 'Lap Swim']),
  root(3, 'running', 8, [
    'Road Running',
    'Trail Running',
    'Track Running',
    'Cross Country',
    'Running',
  ]),
  root(4, 'multisport', 20, [
    'Triathlon',
    'Xterra',
    'Duathlon',
    'Aquabike',
    'Aquathon',
    'Multisport',
  ]),
  root(5, 'Rowing', 26, ['Regatta', 'Rowing']),
  root(6, 'Snow', 28, [
    'Alpine Skiing',
    'Nordic Skiing',
    'Ski Mountaineering',
    'Snowshoeing',
    'Snow',
  ]),
  root(7, 'other', 33, ['Adventure', 'OCR', 'Speed Skate', 'Other']),
]);

type SportTypesBody = Answer<{ sportTypes?: SportTypeNode[]; sport_types?: SportTypeNode[] }>;

export function extractSportTypeRoots(body: SportTypesBody | null | undefined): SportTypeNode[] {
  // The second spelling is read only when the first yields no entries.
  const roots = answerList(body, 'sportTypes');
  return roots.length > 0 ? roots : answerList(body, 'sport_types');
}

/** A stored sport, and the first choice there is for one that the tree doesn't know. */
export function resolveSportTypeSelection(
  roots: readonly SportTypeNode[],
  sportTypeId?: number | null,
): SportTypeSelection {
  // Null becomes 0 and undefined NaN; both skip the search and end at the first choice.
  const id = Number(sportTypeId);
  for (const parent of id ? roots : []) {
    // A root's own id also picks its first child, so the id that `selectedSportTypeId` gives back
    // is then the child's.
    if (Number(parent.id) === id) return { parent, sub: parent.child?.[0] ?? null };
    const sub = parent.child?.find((child) => Number(child.id) === id);
    if (sub) return { parent, sub };
  }
  return { parent: roots[0] ?? null, sub: roots[0]?.child?.[0] ?? null };
}

export const selectedSportTypeId = (
  parent: SportTypeNode | null,
  sub: SportTypeNode | null,
): number | null => sub?.id ?? parent?.id ?? null;
