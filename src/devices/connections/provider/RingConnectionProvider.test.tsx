/*
 * Renders the provider for a signed-in user without stored devices and expects the screens below
 * it to get a ring state with no saved ring.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { useAccountRing } from '#/shell/chrome/deviceConnections';
import { RingConnectionProvider } from './RingConnectionProvider';

function Ring() {
  const ring = useAccountRing();
  // A null state draws nothing, so the text stands for a known answer.
  return ring && <p>{ring.saved?.name ?? 'none yet'}</p>;
}

test('who has no device is told so from the start, before anything for devices is loaded', async () => {
  dispatch({ type: GET_ME, payload: { user: { id: 7, role_id: 3 } } });
  render(
    <RingConnectionProvider>
      <Ring />
    </RingConnectionProvider>,
  );
  expect(await screen.findByText('none yet')).toBeTruthy();
});
