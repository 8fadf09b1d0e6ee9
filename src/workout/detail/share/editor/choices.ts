import type { Template } from './designs';
import { type FigureKey, figuresOf } from './figures';
import { routeOf } from './route';
import { share } from './share';

export const ROUTE_STYLES = ['none', 'line', 'map'] as const;
export const BACKGROUNDS = ['design', 'transparent', 'photo'] as const;

export interface Photo {
  picture: HTMLCanvasElement;
  /** 1 covers the story; more leaves room to move the photo. */
  zoom: number;
  /** From -1 to 1, as far as the room goes. */
  x: number;
  y: number;
  /** How clearly it shows, up to 1. */
  opacity: number;
}

export interface Choices {
  template: Template;
  accent: 'lime' | 'pink' | 'cyan' | 'white';
  route: (typeof ROUTE_STYLES)[number];
  /** The figures to show, and the one of them that is drawn larger. */
  figures: readonly FigureKey[];
  hero: FigureKey | null;
  title: boolean;
  date: boolean;
  records: boolean;
  background: (typeof BACKGROUNDS)[number];
  photo: Photo | null;
}

/** What the workout has to show. */
export const figures = figuresOf(share.workout);
export const route = routeOf(share.stream);

const first = figures.slice(0, 4).map(({ key }) => key);

export const choices: Choices = {
  template: 'midnight',
  accent: 'lime',
  route: route ? 'line' : 'none',
  figures: first,
  hero: first[0] ?? null,
  title: true,
  date: true,
  records: true,
  background: 'design',
  photo: null,
};

const watchers = new Set<() => void>();
let unsaved = false;

/** Does a piece of work now and after each change. */
export function follow(work: () => void): void {
  watchers.add(work);
  work();
}

export function refresh(): void {
  for (const work of watchers) work();
}

export function choose(changes: Partial<Choices>): void {
  Object.assign(choices, changes);
  unsaved = true;
  refresh();
}

export const isUnsaved = (): boolean => unsaved;
export const markSaved = (): void => {
  unsaved = false;
};
