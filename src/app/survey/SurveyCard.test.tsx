import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, expect, test, vi } from 'vitest';
import { openAddress } from '#/platform/links';
import { campaign } from './campaign.fixture';
import { SurveyCard } from './SurveyCard';

vi.mock('#/platform/links', { spy: true });
afterEach(cleanup);

test('a survey opens once for two taps, and shows its address when it does not open', async () => {
  const onClose = vi.fn();
  const frame = { x: 0, y: 0, width: 390, height: 844 };
  const insets = { top: 0, right: 0, bottom: 0, left: 0 };
  render(
    <SafeAreaProvider initialMetrics={{ frame, insets }}>
      <SurveyCard campaign={campaign} onShow={() => undefined} onClose={onClose} />
    </SafeAreaProvider>,
  );
  const tapTwice = () =>
    act(async () => {
      for (const _tap of [1, 2]) fireEvent.click(screen.getByRole('link'));
    });

  vi.mocked(openAddress).mockRejectedValueOnce(new Error('nothing opens this'));
  await tapTwice();
  expect(screen.getByText('uiStates.linkFailed')).toBeTruthy();
  expect(document.body.textContent).toContain(campaign.content.cta_url);
  expect(onClose).not.toHaveBeenCalled();

  vi.mocked(openAddress).mockResolvedValue(undefined);
  await tapTwice();
  expect(openAddress).toHaveBeenCalledTimes(2);
  expect(onClose).toHaveBeenCalledOnce();
});
