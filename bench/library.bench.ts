/*
 * Measures what the first letter in the library's search costs with 300 workouts against 30. Each
 * measurement builds a library, draws it with closed folders, then times the filtering and the
 * redraw together. Ten times the workouts may cost at most twice the time, which a list that drew
 * every row could hardly keep.
 */
import { act, createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { setRuntimeLocale } from '#/locale/translate';
import { filterLibraryExercises, type ShownFolder } from '#/workout/library/filterLibraryExercises';
import { LibraryList } from '#/workout/library/LibraryList';
import { longRide } from '#/workout/planning/builder/structures.fixture';
import type { Figure } from './figure';

const FOLDER_SIZE = 15;
const ROUNDS = 20;

/**
 * Shared by all exercises, so building the library stays cheap.
 */
const structure = { structure: longRide(8) };

/**
 * The count should be a multiple of 15, since the number of folders is cut to a whole one: 300
 * gives 20 folders, 30 gives 2. Ids go on from folder to folder, so the first exercise of folder 1
 * has id 15.
 */
const library = (count: number): ShownFolder[] =>
  Array.from({ length: count / FOLDER_SIZE }, (_, id) => ({
    id,
    lib_name: `Folder ${id}`,
    collapsed: true,
    exercises: Array.from({ length: FOLDER_SIZE }, (_, at) => ({
      id: id * FOLDER_SIZE + at,
      title: `Interval ${at}`,
      workout_type: { id: 2, name: 'دوچرخه‌سواری', english_name: 'Bike' },
      total_time_planned: 3600,
      tss_planned: 60,
      structure,
    })),
  }));

const nothing = () => undefined;
const acts = {
  toggle: nothing,
  addTo: nothing,
  folderMenu: nothing,
  edit: nothing,
  exerciseMenu: nothing,
  assign: nothing,
};

const list = (folders: readonly ShownFolder[], filtered: boolean) =>
  createElement(LibraryList, {
    folders,
    filtered,
    acts,
    refreshing: false,
    onRefresh: nothing,
    top: createElement('div'),
    empty: createElement('div'),
  });

/** What the first letter costs after a library was loaded: it opens every folder. */
function firstLetter(count: number): number {
  // New objects each time, so nothing remembered about an earlier library's objects can speed up
  // the letter.
  const folders = library(count);
  const root = createRoot(document.createElement('div'));
  // Drawn before the clock starts, so the measured render is an update of a mounted list.
  act(() => root.render(list(folders, false)));
  const start = performance.now();
  act(() => root.render(list(filterLibraryExercises(folders, 'i', 'all'), true)));
  const taken = performance.now() - start;
  act(() => root.unmount());
  return taken;
}

export async function bench(): Promise<Figure[]> {
  setRuntimeLocale('en');
  let [many, few] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  // Both sizes are measured in turn, so a slow spell of the machine touches both rather than
  // tilting the ratio.
  for (let round = 0; round < ROUNDS; round += 1) {
    many = Math.min(many, firstLetter(300));
    few = Math.min(few, firstLetter(30));
  }
  return [
    {
      name: 'one letter in the search of a library of 300 saved workouts, against one of 30',
      ratio: many / few,
      aim: 'at most 2',
    },
  ];
}
