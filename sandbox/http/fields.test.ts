// @vitest-environment node
import { describe, expect, it } from 'vitest';
import { nestFields, readBody, revive } from './fields.ts';

describe('nestFields', () => {
  it.each([
    [
      'records and lists inside each other',
      [
        ['user_id', '7'],
        ['data[workout][title]', 'Tempo'],
        ['zones[0][min]', '1'],
        ['zones[0][max]', '2'],
        ['zones[1][min]', '2'],
        ['files[]', 'a'],
        ['files[]', 'b'],
      ],
      {
        user_id: '7',
        data: { workout: { title: 'Tempo' } },
        zones: [{ min: '1', max: '2' }, { min: '2' }],
        files: ['a', 'b'],
      },
    ],
    ['a list with gaps as a record', [['a[5000000]', 'x']], { a: { 5000000: 'x' } }],
  ] as [string, [string, string][], object][])('reads %s', (_, entries, nested) => {
    // Repeated names ending in [] append in order. The huge index must become a key of a record,
    // not the length of a list.
    expect(nestFields(entries)).toEqual(nested);
  });

  // Written carelessly, this name would set admin on Object.prototype, and every object would have
  // it. Hence the look at a fresh, unrelated object.
  it('keeps names that reach for a prototype to themselves', () => {
    nestFields([['__proto__[admin]', 'yes']]);
    expect(({} as { admin?: string }).admin).toBeUndefined();
  });
});

// The look of a text can't decide alone: '5' stays a title while '600' becomes a number. The id
// keeps its leading zeros, which a number would lose.
it('revive gives a form back its numbers, flags and gaps, and leaves texts alone', () => {
  const sent = {
    title: '5',
    length: { value: '600', unit: 'second' },
    ramp: 'false',
    note: '',
    id: '007',
  };
  expect(revive(sent)).toEqual({
    title: '5',
    length: { value: 600, unit: 'second' },
    ramp: false,
    note: null,
    id: '007',
  });
});

// With a string body and a header set by hand, Request adds no boundary, so a body with content
// can't be split into parts.
it('readBody refuses a multipart body whose boundary is missing, and takes an empty one', async () => {
  const post = (body: string) =>
    new Request('http://x/', {
      method: 'POST',
      headers: { 'Content-Type': 'multipart/form-data' },
      body,
    });
  await expect(readBody(post('--x--'))).rejects.toMatchObject({ status: 400 });
  expect(await readBody(post(''))).toEqual({});
});
