/*
 * Takes the kept drawings through three starts over one phone's store, so that a later start knows
 * only what was written there.
 */
import { expect, test } from 'vitest';
import { createKeptDrawings } from './keptDrawings';
import { createPhone } from './stores.fixture';

test('the newest drawings outlive the app, each for what it was drawn of and whoever it shows', () => {
  const phone = createPhone();
  const start = () => createKeptDrawings(() => phone.syncStore);
  const app = start();
  for (let id = 1; id <= 202; id += 1) {
    app.keepDrawing({ id, owner: id % 2, source: 'ride', text: `line ${id}` });
  }
  app.keepDrawing({ id: 3, owner: 1, source: 'cut ride', text: 'short line' });

  const { keptDrawing, forgetDrawings } = start();
  // Of 202 drawings the limit of 200 leaves 3 to 202, and the second drawing of 3 has replaced its
  // first despite the other source.
  expect([2, 3, 4].map((id) => keptDrawing(id, 'ride'))).toEqual([undefined, undefined, 'line 4']);
  expect(keptDrawing(3, 'cut ride')).toBe('short line');
  forgetDrawings((owner) => owner === '1');
  expect(keptDrawing(3, 'cut ride')).toBeUndefined();
  expect(start().keptDrawing(202, 'ride')).toBe('line 202');

  phone.syncStore.clear();
  expect(keptDrawing(202, 'ride')).toBeUndefined();
});
