import { expect, it, vi } from 'vitest';
import { subscribeAppFront, whileAsking } from './appState';

function turn(state: 'hidden' | 'visible'): void {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
  document.dispatchEvent(new Event('visibilitychange'));
}

it('hears of the return to the app, and not of a question that the system laid over it', async () => {
  const returned = vi.fn();
  const stop = subscribeAppFront(returned);
  await whileAsking(async () => turn('hidden'));
  // Phones report the answer first.
  turn('visible');
  expect(returned).not.toHaveBeenCalled();
  turn('hidden');
  turn('visible');
  expect(returned).toHaveBeenCalledTimes(1);
  stop();
});
