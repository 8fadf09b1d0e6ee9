import type { Figure } from '../figures';
import type { Route } from '../route';
import type { Pen } from './canvas';

/** The size of a story, in which all designs are laid out. */
export const WIDTH = 1080;
export const HEIGHT = 1920;
export const MARGIN = 88;
export const INNER = WIDTH - 2 * MARGIN;
/** Where the last line ends: apps lay their own buttons over the edge. */
export const BOTTOM = HEIGHT - 150;

/** What a design draws, and with what. Texts that aren't to be shown are empty. */
export interface Scene {
  pen: Pen;
  /** Reading begins on the right: the layout is mirrored. */
  rtl: boolean;
  ink: string;
  /** For labels and other small texts. */
  quiet: string;
  /** For texts and lines. */
  accent: string;
  /** The same colour for areas, as bright as it is. */
  spot: string;
  title: string;
  date: string;
  records: string;
  hero: Figure | null;
  /** The other figures. */
  figures: Figure[];
  route: Route | null;
  /** The streets around the route, in an ink for this ground. */
  streets: HTMLCanvasElement | null;
  /** How hard it was from the start to the end; empty where nothing tells. */
  effort: number[];
  /** Makes the drawing of each workout its own. */
  seed: number;
  /** There is no background to stand out from but whatever the user lays behind. */
  transparent: boolean;
}

export interface Design {
  /** The colour behind everything, which also keeps texts readable on a photo. */
  ground: string;
  ink: string;
  quiet: string;
  /** Dark ink on a light ground. */
  light?: boolean;
  /** What a photo or transparency takes the place of. */
  backdrop(scene: Scene): void;
  draw(scene: Scene): void;
}
