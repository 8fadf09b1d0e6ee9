import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { WorkoutFeelingModal } from './WorkoutFeelingModal';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

test('the effort is said with what it means, and not before there is one', async () => {
  const answer = { initialFeeling: null, initialRpe: null, onSave: async () => undefined };
  await act(
    async () => void render(<WorkoutFeelingModal visible onClose={() => {}} {...answer} />),
  );
  const slider = screen.getByRole('slider');
  const said = () => slider.getAttribute('aria-valuetext');
  expect(said()).toBe('—');
  fireEvent.keyDown(slider, { key: 'End' });
  expect(said()).toBe('10, Maximal');
  fireEvent.keyDown(slider, { key: 'Home' });
  expect(said()).toBe('0, Rest');
});
