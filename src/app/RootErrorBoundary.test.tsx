/*
 * Makes drawing fail on a stored answer and presses the retry button twice. The first press must
 * keep the answer, the second must drop it from the store and from the offline copy.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { offlineRead, readOffline } from '#/backend/storage/offlineReads';
import { GET_ATHLETE } from '#/backend/store/actions';
import { dispatch, useAppSelector } from '#/backend/store/store';
import { t } from '#/locale/translate';
import { RootErrorBoundary } from './RootErrorBoundary';

/**
 * An empty object as coaching_relationship gets past "?.", which stops only at null and undefined;
 * it has no trim, so the call throws while drawing. Without an athlete the name is undefined and
 * "nobody" appears.
 */
function Name() {
  const name = useAppSelector(({ athlete }) => athlete?.coaching_relationship);
  return <p>{name === undefined ? 'nobody' : name?.trim()}</p>;
}

test('an answer that can’t be drawn is dropped when trying again doesn’t help', async () => {
  // React reports errors caught by a boundary on the console; this keeps the expected ones out of
  // the test's output.
  vi.spyOn(console, 'error').mockReturnValue();
  const answer = { id: 1, coaching_relationship: {} };
  await offlineRead(
    'session',
    'athlete',
    async () => answer,
    async () => true,
  );
  dispatch({ type: GET_ATHLETE, payload: answer });
  render(
    <RootErrorBoundary>
      <Name />
    </RootErrorBoundary>,
  );
  const tryAgain = () =>
    fireEvent.click(screen.getByRole('button', { name: t('native.n8ea79cd585d1') }));
  tryAgain();
  expect(screen.queryByText('nobody')).toBeNull();
  expect(readOffline('session', 'athlete')).toEqual(answer);
  tryAgain();
  expect(screen.getByText('nobody')).toBeTruthy();
  expect(readOffline('session', 'athlete')).toBeUndefined();
});
