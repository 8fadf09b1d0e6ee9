import { render } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { openPlan } from '../changes';
import { newSeason, play, race, savedSeason, withRaces } from '../season.fixture';
import { seasonFigures } from '../wizard';
import { CtlTargetStep } from './CtlTargetStep';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

test.each([
  ['ahead', 30, true],
  ['over', -3, false],
])('the way to an A race that is %s', (_case, inDays, isTold) => {
  const wizard = play(
    newSeason(),
    (w) => openPlan(w, savedSeason(10, 1)),
    withRaces(race(1, inDays)),
  );
  const figures = seasonFigures(wizard);
  render(<CtlTargetStep wizard={wizard} figures={figures} change={() => undefined} />);
  const shown = document.body.textContent;
  expect(shown).toContain('Race 1');
  expect(shown.includes('Estimated weekly training load')).toBe(isTold);
});
