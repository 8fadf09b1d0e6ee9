import { expect, test } from 'vitest';
import { calendarEventArtKind } from './eventArt';

test.each([
  [{ sport_type_id: 21, name: 'Swim run' }, 'xterra'],
  [{ sport_type_id: '14' }, 'mountain_bike'],
  [{ sport_type_id: { id: 14 } }, 'mountain_bike'],
  [{ sport_type: { id: 35 } }, 'speed_skating'],
  [{ sport_type: { id: 4, english_name: 'Multisport' } }, 'triathlon'],
  [{ sport_type: { id: 6 } }, 'snow'],
  [{ sport_type: { name: 'Mountain  biking' } }, 'mountain_bike'],
  [{ sport_type: { name: 'سه\u200Cگانه' } }, 'triathlon'],
  [{ sport_type: 'اس\u0643\u064A' }, 'snow'],
  [{ sport_type: { id: 99, name: 'Sprint', parent: { name: 'Cycling' } } }, 'cycling'],
  [{ name: 'Tehran MARATHON' }, 'running'],
  [{ name: 'Big ride', description: 'with friends' }, 'general'],
  [{}, 'general'],
])('%j is shown as %s', (event, kind) => {
  expect(calendarEventArtKind(event as never)).toBe(kind);
});
