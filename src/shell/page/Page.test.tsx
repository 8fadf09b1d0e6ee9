import { act, cleanup, screen } from '@testing-library/react';
import { useState } from 'react';
import { Text } from 'react-native';
import { beforeAll, expect, test, vi } from 'vitest';
import { GET_ME, GET_PROFILE } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { place, showInTabs } from '../navigation/inTabs.fixture';
import { Page } from './Page';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

let answer: (failure?: Error) => void;

function Notes() {
  const [{ loading, error }, set] = useState({ loading: true, error: undefined as unknown });
  answer = (failure) => set({ loading: false, error: failure });
  const tryAgain = () => set({ loading: true, error });
  return (
    <Page
      title="Notes"
      loading={loading}
      error={error}
      tryAgain={tryAgain}
      save={{ label: 'Save', disabled: loading }}
    >
      <Text>Slept well</Text>
    </Page>
  );
}

const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());
const shown = () =>
  ['Slept well', 'Could not connect'].filter((text) => screen.queryByText(text) !== null);

test('a page shows its content once it is there, else why not, and leads back', async () => {
  await showInTabs({ notes: Notes }, 'notes');
  expect(shown()).toEqual([]);
  await act(async () => answer(new Error('offline')));
  expect(shown()).toEqual(['Could not connect']);
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
  await press('Try again');
  expect(shown()).toEqual([]);
  await act(async () => answer());
  expect(shown()).toEqual(['Slept well']);
  await press('Back');
  expect(place()).toBe('calendarStack › calendar');
});

test('a window as low as above a keyboard keeps its room for the page', async () => {
  const heads = async (height: number) => {
    vi.spyOn(document.documentElement, 'clientHeight', 'get').mockReturnValue(height);
    window.dispatchEvent(new Event('resize'));
    await showInTabs({ notes: Notes }, 'notes');
    const found = screen.queryAllByRole('button', { name: 'Settings' }).length;
    cleanup();
    return found;
  };
  expect([await heads(350), await heads(640)]).toEqual([0, 1]);
});

const Zones = () => <Page title="Zones" header={false} whose={7} />;

test.each([
  ['a coach', 1, 1],
  ['the athlete', 7, 0],
])('a page that changes an athlete’s records names the athlete to %s', async (_who, id, names) => {
  dispatch({ type: GET_ME, payload: { user: { id, full_name: id === 7 ? 'Sara' : 'Reza' } } });
  dispatch({ type: GET_PROFILE, payload: { athletes: [{ id: 7, full_name: 'Sara' }] } });
  await showInTabs({ PowerZone: Zones }, 'PowerZone');
  expect(screen.queryAllByText('Sara')).toHaveLength(names);
});
