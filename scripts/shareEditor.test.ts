// @vitest-environment node
import { expect, test } from 'vitest';
import committed from '../src/assets/share-editor.json';
import { inScriptElement, packShareEditor } from './buildShareEditor';

// Never called: it lets a change of any source run these tests.
void (() => import('#/workout/detail/share/editor/main'));

// Only the revisions are compared, so packing has to give the same one for the same sources.
test('the packed editor is that of its sources: else run scripts/buildShareEditor.ts', async () => {
  expect((await packShareEditor()).revision).toBe(committed.revision);
});

// The sample mixes upper case, a space before the bracket and a comment's start. Escaping must
// remove them from the text yet leave the returned string unchanged.
test('a script neither ends its element nor hides its end', () => {
  const script = "return '</SCRIPT></script ><!--<script>'";
  const packed = inScriptElement(script);
  expect(packed).not.toMatch(/<\/script|<!--/i);
  expect(new Function(packed)()).toBe(new Function(script)());
});
