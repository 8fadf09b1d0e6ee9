/*
 * Gathers the designs under one key each and derives the list of their names.
 */
import type { Design } from '../draw/scene';
import { ascent } from './ascent';
import { editorial } from './editorial';
import { effort } from './effort';
import { midnight } from './midnight';
import { paper } from './paper';
import { photo } from './photo';
import { ribbon } from './ribbon';
import { split } from './split';
import { topo } from './topo';

/**
 * Checks each entry but keeps the exact keys, so Template stays a union of names; an annotation
 * with the same type would widen it to string.
 */
export const designs = {
  midnight,
  paper,
  effort,
  ascent,
  split,
  photo,
  topo,
  ribbon,
  editorial,
} satisfies Record<string, Design>;

export type Template = keyof typeof designs;
export const TEMPLATES = Object.keys(designs) as Template[];
