/*
 * Renders the preview with both reads of ApiService replaced, so that the first load fails and the
 * second succeeds. It follows the way from the retry button to a chart with one line.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale, t } from '#/locale/translate';
import { WorkoutStreamPreview } from './WorkoutStreamPreview';

beforeAll(async () => {
  await Promise.all([loadTexts('en', 'start'), loadTexts('en', 'app')]);
  setRuntimeLocale('en');
});

test('shows one line of a workout, and offers to try again when it did not come', async () => {
  // Power is recorded too, so a single stroked path shows that the metric that wasn't asked for
  // stays hidden.
  const samples = Array.from({ length: 60 }, (_, at) => ({ heart_rate: 120 + at, power: 200 }));
  vi.spyOn(ApiService, 'getCachedWorkoutData').mockResolvedValue(undefined);
  // The rejection serves one call only; after it the mock falls back to the samples set on the
  // next line.
  const read = vi.spyOn(ApiService, 'getWorkoutData').mockRejectedValueOnce(new Error('offline'));
  read.mockResolvedValue({ data: samples });
  const { container } = render(<WorkoutStreamPreview workoutId={7} totalTime={60} metric="hr" />);
  const retry = await screen.findByRole('button', { name: t('common.retry') });
  expect(container.querySelector('path')).toBeNull();
  await act(async () => void fireEvent.click(retry));
  await screen.findByText(t('native.na85ad6426b58'));
  expect(container.querySelectorAll('path[stroke]')).toHaveLength(1);
  expect(screen.queryByRole('slider')).toBeNull();
});
