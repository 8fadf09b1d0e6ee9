/*
 * Follows the settings sheet through one whole use, with updateChart replaced by a spy: choose,
 * fail to save, then save again. The order of the steps matters, as each relies on the state left
 * by the one before.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeAll, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { loadAllTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { PowerProfileSettingsModal } from './PowerProfileSettingsModal';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
afterEach(cleanup);

/**
 * The async act lets promises that the click has started settle before the next check.
 */
const press = (role: string, name: RegExp) =>
  act(async () => void fireEvent.click(screen.getAllByRole(role, { name })[0] as Element));

it('stays open while it saves and when that fails, and closes once it is stored', async () => {
  const [onClose, onSaved] = [vi.fn(), vi.fn()];
  // Replaced by the promise's own reject as soon as the spy is set up, so the test decides when
  // the first save fails.
  let refuse = (_failure: unknown) => {};
  const save = vi
    .spyOn(ApiService, 'updateChart')
    .mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)))
    .mockResolvedValue({});
  const entry = { chart_id: 7, setting: { chart_title: 'Mine', group_count: 4 } };
  const { rerender } = render(
    <PowerProfileSettingsModal visible {...{ entry, onClose, onSaved }} />,
  );
  // The stored count of 4 has no period beside it and is read as a month.
  expect(screen.getByRole('radio', { checked: true }).getAttribute('aria-label')).toMatch(/month/i);

  await press('radio', /year/i);
  // The charts were loaded again behind it.
  rerender(<PowerProfileSettingsModal visible entry={{ ...entry }} {...{ onClose, onSaved }} />);
  // The year must have survived the new entry object, since its chart_id is unchanged.
  await press('button', /^save/i);
  // The first save is still unanswered here, so closing has to do nothing.
  await press('button', /^close/i);
  expect(onClose).not.toHaveBeenCalled();
  await act(async () => refuse({ response: { status: 422, data: { message: 'Not now' } } }));
  expect(screen.getByText('Not now')).toBeDefined();
  expect(onSaved).not.toHaveBeenCalled();

  await press('button', /^save/i);
  // The chosen year outlived the failure and is sent without being picked again.
  const setting = { comparison_period: 'year', group_count: 52, date_range: {} };
  expect(save).toHaveBeenLastCalledWith(7, { setting: { chart_title: 'Mine', ...setting } });
  expect(onSaved).toHaveBeenCalledWith('year');
  expect(onClose).toHaveBeenCalledTimes(1);
});
