// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';

it('compares every module that browsers get in a form of their own', () => {
  const compared = readFileSync(`${import.meta.dirname}/sameShape.ts`, 'utf8');
  const own = readdirSync(import.meta.dirname).filter((name) => name.includes('.web.'));
  // For `replay.web.ts` the text must contain `'./replay.web'`, quotes included. Names that are
  // left over show up in the failed comparison.
  expect(own.filter((name) => !compared.includes(`'./${name.replace(/\.tsx?$/, '')}'`))).toEqual(
    [],
  );
});
