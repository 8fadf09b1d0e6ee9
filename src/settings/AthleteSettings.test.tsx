import { act, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { GET_ATHLETE, GET_ME, PROFILE_SAVED } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { AthleteSettings } from './AthleteSettings';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));

beforeAll(loadAllTexts);

test('the athlete has the name that was saved while the menu lay below', async () => {
  const details = { id: 8, full_name: 'Sara M' };
  vi.spyOn(ApiService, 'getAthleteDetails').mockResolvedValue({ data: { details } });
  dispatch({ type: GET_ME, payload: { user: { id: 1, role_id: 2 } } });
  dispatch({ type: GET_ATHLETE, payload: { id: 8 } });
  await showInTabs({ athleteSettings: AthleteSettings }, 'athleteSettings');
  expect(screen.getByText('Sara M')).toBeTruthy();
  await act(async () => {
    dispatch({ type: PROFILE_SAVED, payload: { id: 8, full_name: 'Sara Mohammadi' } });
  });
  expect(screen.getByText('Sara Mohammadi')).toBeTruthy();
});
