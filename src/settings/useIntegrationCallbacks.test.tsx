/*
 * Opens the settings screen twice with a successful callback and checks which of the page's words
 * reach the toast. Toasts are mocked, and the server's record is a fixed user with the account
 * linked.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { noteLinking } from '#/devices/connections/accounts/linkedPerson';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { useIntegrationCallbacks } from './useIntegrationCallbacks';

vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));
beforeAll(loadAllTexts);
beforeEach(() => {
  setRuntimeLocale('en');
  vi.mocked(Toaster).mockReset();
  // Linked on the server, so both visits can end in a toast.
  const user = { id: 1, connected_apps: { wahoo: true } };
  vi.spyOn(ApiService, 'getMe').mockResolvedValue({ data: { user } });
});

function Settings() {
  useIntegrationCallbacks();
  return null;
}

test('the words of a page are shown once, to who was linking an account there', async () => {
  const said = [];
  // Noted once for two visits: the first takes the note and shows 'Welcome', the second finds
  // none, so its message is left out.
  await noteLinking(1);
  for (const message of ['Welcome', 'Your account is blocked: call 555']) {
    await showInTabs({ setting: Settings }, 'setting', {
      wahooCallback: { status: 'success', message },
    });
    // The hook works asynchronously; waiting for the next call keeps the visits apart.
    await vi.waitFor(() => expect(Toaster).toHaveBeenCalledTimes(said.length + 1));
    said.push(vi.mocked(Toaster).mock.lastCall?.[0].text2);
  }
  expect(said).toEqual(['Welcome', undefined]);
});
