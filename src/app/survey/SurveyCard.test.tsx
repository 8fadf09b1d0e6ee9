/*
 * Renders the card in a modal and checks its two ways to fail: a link that nothing opens and a
 * picture that doesn't load. `openAddress` is overridden for each pair of taps, and the global
 * `Image` is replaced to decide which addresses break.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, test, vi } from 'vitest';
import { openAddress } from '#/platform/links';
import { campaign } from './campaign.fixture';
import { SurveyCard } from './SurveyCard';
import type { SurveyCampaign } from './surveyCampaign';

vi.mock('#/platform/links', { spy: true });

const frame = { x: 0, y: 0, width: 390, height: 844 };
const insets = { top: 0, right: 0, bottom: 0, left: 0 };
/**
 * The async `act` lets the effects and promises of the first render settle before a test looks at
 * the screen.
 */
const show = (shown: SurveyCampaign, onClose = () => undefined) =>
  act(async () => {
    render(
      <SafeAreaProvider initialMetrics={{ frame, insets }}>
        <SurveyCard campaign={shown} onShow={() => undefined} onClose={onClose} />
      </SafeAreaProvider>,
    );
  });

test('a survey opens once for two taps, and shows its address when it does not open', async () => {
  const onClose = vi.fn();
  await show(campaign, onClose);
  const tapTwice = () =>
    act(async () => {
      const start = screen.getByRole('link', { name: campaign.content.cta_label });
      // Both clicks fall before `openAddress` has settled, so the second one has to be dropped by
      // the card.
      for (const _tap of [1, 2]) fireEvent.click(start);
    });

  vi.mocked(openAddress).mockRejectedValueOnce(new Error('nothing opens this'));
  await tapTwice();
  expect(screen.getByText('uiStates.linkFailed')).toBeTruthy();
  expect(document.body.textContent).toContain(campaign.content.cta_url);
  expect(onClose).not.toHaveBeenCalled();

  vi.mocked(openAddress).mockResolvedValue(undefined);
  await tapTwice();
  // Four taps make two calls, one for each pair: the failure has released the link for another
  // try.
  expect(openAddress).toHaveBeenCalledTimes(2);
  expect(onClose).toHaveBeenCalledOnce();
});

test.each([
  ['the app’s own stands in', /survey\.example/, 'survey-pebpq8'],
  ['no hole is left, not even without the app’s own', /./, undefined],
])('where a picture does not load, %s', async (_, broken, left) => {
  vi.stubGlobal(
    'Image',
    class {
      onerror?: () => void;
      set src(address: string) {
        // The error is reported in a microtask, after the code that sets `src` has finished, as a
        // real load would fail later too.
        if (broken.test(address)) queueMicrotask(() => this.onerror?.());
      }
    },
  );
  const content = { ...campaign.content, poster_url: 'https://survey.example/a.png' };
  await show({ ...campaign, content, design: { ...campaign.design, layout: 'poster' } });
  // Takes the file name without its extension from the address; with every picture broken there is
  // no `img`, and the result is `undefined`.
  expect(document.querySelector('img')?.src.match(/[\w-]+(?=\.\w+$)/)?.[0]).toBe(left);
  vi.unstubAllGlobals();
});
