import { createContext, useContext } from 'react';
import type { StructureBlock, StructureStep } from '#/backend/types';
import type { AthleteThresholds } from '../formPieces';
import type { StepAddress } from './blockEdits';
import type { BuilderZoneRange } from './builderZones';

/** What stands on top of the builder. */
export type BuilderDialog =
  | { kind: 'target'; place: StepAddress }
  | { kind: 'length'; place: StepAddress }
  | { kind: 'actions'; block: number }
  | { kind: 'count'; block: number }
  | { kind: 'setup' };

export interface BuilderSelection {
  /** The card that was looked for in the chart, by its `cardKey`. */
  card?: string;
  /** The repetition that was pressed, by its place. */
  repeat?: number;
  /** A row is being carried. */
  dragging: boolean;
}

type Edit = (blocks: readonly StructureBlock[]) => StructureBlock[];

/** What the rows of the builder do; the same object for as long as the builder stands. */
export interface BuilderActs {
  edit: (edit: Edit) => void;
  /** The same for an edit that removes something: it is offered to be undone. */
  remove: (edit: Edit) => void;
  open: (dialog: BuilderDialog) => void;
  select: (part: (now: BuilderSelection) => Partial<BuilderSelection>) => void;
  keyOf: (item: StructureStep) => string;
  /** Where a card stands, so that the page can scroll there. */
  keepCard: (key: string, view: object | null) => void;
}

interface BuilderMeasures {
  metric: string;
  targetMode: string;
  thresholds: AthleteThresholds;
  zones: readonly BuilderZoneRange[];
  /** Steps are cards, in place of the rows of a table. */
  inlineEditing: boolean;
  acts: BuilderActs;
}

export const BuilderContext = createContext<BuilderMeasures | undefined>(undefined);

export function useBuilder(): BuilderMeasures {
  const measures = useContext(BuilderContext);
  if (!measures) throw new Error('Rows of the builder stand in a WorkoutBuilder');
  return measures;
}

/** Apart from the rest, since a selection changes two rows and not the others. */
export const SelectionContext = createContext<BuilderSelection>({ dragging: false });

export const cardKey = ({ parentIndex, index }: StepAddress, inRepeat: boolean): string =>
  inRepeat ? `${parentIndex}-${index}` : `${parentIndex}`;
