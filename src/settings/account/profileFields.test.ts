/*
 * Checks what the profile form would send and what it counts as a change, using one record and the
 * body expected when nothing was edited.
 */
import { expect, test } from 'vitest';
import { isEdited, type ProfileEdits, profileBody, typedWeight } from './profileFields';

const sara = {
  id: 7,
  first_name: 'Sara',
  last_name: 'Mohammadi',
  email: 'sara@example.com',
  gender: '2',
  birthday: '1991-07-31 00:00:00',
  setting: { weight: 58.5 },
};
/**
 * Has no weight, which typedWeight handles separately. The gender stays the text '2', because an
 * unedited one is sent as the record has it.
 */
const whole = {
  first_name: 'Sara',
  last_name: 'Mohammadi',
  birthday: '1991-07-31 00:00:00',
  gender: '2',
  email: 'sara@example.com',
};

// toEqual treats an undefined property like a missing one, so fields left out of the body match
// either way.
test.each<[string, object, ProfileEdits, object]>([
  ['nothing changed', sara, {}, whole],
  [
    'an emptied name stays, an emptied e-mail goes',
    sara,
    { first_name: ' ', email: '' },
    { ...whole, email: null },
  ],
  [
    'another day and gender',
    sara,
    { birthday: '1945-05-05', gender: 1 },
    { ...whole, birthday: '1945-05-05 00:00:00', gender: 1 },
  ],
  [
    'a birthday that is no day',
    { ...sara, birthday: '2023-02-30' },
    {},
    { ...whole, birthday: undefined },
  ],
  ['what was never known is left alone', { id: 7 }, { first_name: 'Sara' }, { first_name: 'Sara' }],
  [
    'an e-mail that the server has none of',
    { ...sara, email: null },
    {},
    { ...whole, email: null },
  ],
])('%s', (_, person, edits, body) => {
  expect(profileBody(person, edits)).toEqual(body);
});

// '۵۸٫۵۰' equals the recorded 58.5 once read as a number, so it counts as unchanged. toBe compares
// with Object.is, which lets NaN match NaN.
test.each([
  ['۷۵٫۵', 75.5],
  ['75,5', 75.5],
  ['', undefined],
  ['58.5', undefined],
  ['۵۸٫۵۰', undefined],
  ['0', Number.NaN],
  ['-3', Number.NaN],
  ['heavy', Number.NaN],
])('the weight %j', (weight, sent) => {
  expect(typedWeight(sara, { weight })).toBe(sent);
});

test('what is typed back as it was is no change', () => {
  expect(isEdited(sara, { first_name: 'Sar' })).toBe(true);
  expect(isEdited(sara, { first_name: 'Sara', weight: '58.5' })).toBe(false);
});
