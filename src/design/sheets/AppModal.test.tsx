import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { AppModal, isAppModalOpen } from './AppModal';

afterEach(cleanup);

test('a prompt finds a modal open until the last one has closed', () => {
  const modals = (first: boolean, second?: boolean) => (
    <>
      <AppModal visible={first} />
      <AppModal visible={second} />
    </>
  );
  const { rerender, unmount } = render(modals(false, false));
  const seen = [isAppModalOpen()];
  // One that doesn't say whether it is visible, is.
  for (const next of [modals(true), modals(false), modals(false, false), modals(true, false)]) {
    rerender(next);
    seen.push(isAppModalOpen());
  }
  unmount();
  expect([...seen, isAppModalOpen()]).toEqual([false, true, true, false, true, false]);
});
