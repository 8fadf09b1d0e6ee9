/*
 * Opens the assistant inside the tabs with a failing server, then wakes the app and checks that
 * the failure is gone and that the title follows the language. The screen and the tests share
 * state through `ownTalk`, which gives the talk of a user by id, so a test can write into it from
 * outside.
 */
import { act, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { isRestartHeld } from '#/backend/services/restartHolds';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { ownTalk } from './ownTalk';

const signals = vi.hoisted(() => ({ wake: () => {} }));
vi.mock('#/backend/services/appReturn', () => ({
  subscribeAppReturn: (wake: () => void) => {
    signals.wake = wake;
    return () => {};
  },
}));

beforeAll(loadAllTexts);

test('an assistant that could not be loaded is there once the line is back, in any language', async () => {
  // The allowed ids are read from the environment once, when the access module loads. Hence the
  // variable is set first and the screen is imported afterwards, within the test.
  vi.stubEnv('EXPO_PUBLIC_ASSISTANT_USERS', '7');
  const { AiAssistant } = await import('./AiAssistant');
  dispatch({ type: GET_ME, payload: { user: { id: 7, role: 'coach' } } });
  const read = vi.spyOn(ApiService, 'assistantBootstrap').mockRejectedValue(new Error('offline'));
  await showInTabs({ aiAssistant: AiAssistant }, 'aiAssistant');
  expect(await screen.findByText(t('assistant.loadFailed'))).toBeDefined();
  read.mockResolvedValue({ data: { available: true } });
  await act(async () => signals.wake());
  expect(screen.queryByText(t('assistant.loadFailed'))).toBeNull();

  // This is the talk that the open screen shows, so the message appears without a request.
  const { state } = ownTalk(7);
  const messages = [{ id: 1, role: 'assistant', content: '' }];
  await act(async () =>
    state.set({ ...state.get(), conversation: { id: 1, athlete_ids: [], messages } }),
  );
  for (const locale of ['en', 'fa'] as const) {
    await act(async () => setRuntimeLocale(locale));
    // Over the screen, and over the answer.
    expect(screen.getAllByText(t('assistant.title'))).toHaveLength(2);
  }
});

// No screen is rendered here: the unsent text alone must hold the restart, and emptying it must
// let go.
test('a question that waits to be sent holds up a restart, whatever screen is open', () => {
  const { text } = ownTalk(8);
  text.set('Who is tired?');
  expect(isRestartHeld()).toBe(true);
  text.set('');
  expect(isRestartHeld()).toBe(false);
});
