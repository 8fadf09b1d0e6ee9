/*
 * Drives the question through its slider, with the keyboard, and reads the answer back from the
 * text given to screen readers. English is loaded first because the expected words are taken from
 * the real texts.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { ScreenInFront } from '#/design/sheets/modalTurns';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { WorkoutFeelingModal } from './WorkoutFeelingModal';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

/**
 * Nothing is stored, so whatever the slider says later was chosen in the test.
 */
const answer = { initialFeeling: null, initialRpe: null, onSave: async () => undefined };

test('the effort is said with what it means, and not before there is one', async () => {
  await act(
    async () => void render(<WorkoutFeelingModal visible onClose={() => {}} {...answer} />),
  );
  const slider = screen.getByRole('slider');
  const said = () => slider.getAttribute('aria-valuetext');
  // The slider already stands at its lowest value here, so only the text tells no answer from an
  // answer of 0.
  expect(said()).toBe('—');
  fireEvent.keyDown(slider, { key: 'End' });
  expect(said()).toBe('10, Maximal');
  fireEvent.keyDown(slider, { key: 'Home' });
  expect(said()).toBe('0, Rest');
});

test('the question stands over no other screen than its own', async () => {
  const asked = (inFront: boolean) => (
    <ScreenInFront value={inFront}>
      <WorkoutFeelingModal visible onClose={() => {}} {...answer} />
    </ScreenInFront>
  );
  const { rerender } = render(asked(true));
  fireEvent.keyDown(screen.getByRole('slider'), { key: 'End' });
  // Only the context changes. The modal stays mounted and its visible prop stays true, which is
  // why the choice survives.
  rerender(asked(false));
  await waitFor(() => expect(screen.queryByRole('slider')).toBeNull());
  rerender(asked(true));
  // Whoever was called away in the middle of an answer goes on with it.
  expect((await screen.findByRole('slider')).getAttribute('aria-valuetext')).toBe('10, Maximal');
});
