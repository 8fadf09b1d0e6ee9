/*
 * Checks that replay masks don't pile up: one inside a masked screen adds nothing, while one on a
 * recordable screen or in a modal does the hiding itself.
 */
import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test } from 'vitest';
import { AppModal } from '../sheets/AppModal';
import { ReplayMask } from './replayMask';
import { SafeArea } from './SafeArea';

test.each([
  ['a screen', true],
  ['a screen that may be recorded', false],
])('everything of a person has one mask: on %s, and on what opens over it', (_, masked) => {
  render(
    <SafeArea recordable={!masked}>
      <Text>Weight</Text>
      <ReplayMask>
        <Text>72 kg</Text>
      </ReplayMask>
      <AppModal>
        <ReplayMask>
          <Text>95 ng/mL</Text>
        </ReplayMask>
      </AppModal>
    </SafeArea>,
  );
  // Walks up from the text and counts the ancestors that carry the mask's data attribute.
  const masksOf = (text: string) => {
    let masks = 0;
    for (let part = screen.getByText(text).parentElement; part; part = part.parentElement)
      if (part.dataset.replay) masks++;
    return masks;
  };
  // Only the bare text goes unmasked, and only on a recordable screen.
  expect(['Weight', '72 kg', '95 ng/mL'].map(masksOf)).toEqual([masked ? 1 : 0, 1, 1]);
});
