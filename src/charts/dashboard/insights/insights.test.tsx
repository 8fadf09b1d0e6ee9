import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { PerformanceInsightWidgets } from './PerformanceInsightWidgets';

beforeEach(async () => {
  await Promise.all([loadTexts('en', 'start'), loadTexts('en', 'app')]);
  setRuntimeLocale('en');
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

/** What the page says of these figures, without the peak curve. */
async function read(figures: object | Error): Promise<string> {
  const asked = vi.spyOn(ApiService, 'getAdvancedPerformance').mockImplementation(async () => {
    if (figures instanceof Error) throw figures;
    return { data: figures } as never;
  });
  const insights = (
    <PerformanceInsightWidgets
      userId={3}
      startDate="2025-01-01"
      endDate="2025-02-01"
      enabledInsights={['estimated_ftp', 'durability', 'w_prime']}
      powerDurationEnabled={false}
    />
  );
  await act(async () => render(insights));
  expect(asked).toHaveBeenCalledOnce();
  return screen.getByTestId('insights').textContent ?? '';
}

it('shows what there is, and "—" for what is missing', async () => {
  const text = await read({
    estimated_ftp: { status: 'ready', eftp_watts: 250, delta_from_configured_watts: 0.2 },
    durability: { status: 'ready', duration_seconds: 300, buckets: [null, { power_watts: 250 }] },
    power_model: { status: 'ready', w_prime_kj: 18.26, r_squared: 0.98765 },
    w_prime_balance: { status: 'ready', points: {} },
  });
  for (const part of ['eFTP250 W', 'Δ+0 W', 'Configured FTP—', 'Pmax—', 'W′18.3 kJ', 'R²0.988']) {
    expect(text).toContain(part);
  }
});

it('tells the reason of the server from a failure', async () => {
  expect(await read({ durability: { reason: 'No long ride' } })).toContain('No long ride');
  cleanup();
  vi.restoreAllMocks();
  const text = await read(new Error('offline'));
  expect(text).toContain('Data unavailable');
  expect(text).not.toContain('Not enough data');
});
