import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { GET_ATHLETE, GET_ME, RESET_ATHLETE } from '#/backend/store/actions';
import { noteSaved, subscribeSaves } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { type AlertChoice, systemAlert } from '#/platform/alert';
import { Toaster } from '#/shell/chrome/Toaster';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { leaveForAthlete } from '#/shell/navigation/unsavedForms';
import { PowerZones } from './PowerZones';

vi.mock('#/platform/alert', { spy: true });
vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));

const zonesOf = (...labels: string[]) => ({
  data: {
    types: [{ type: 2, methods: [{ id: 21, name: 'Andy Coggan (7)' }] }],
    zones: {
      ftp: 250,
      power_zones: {
        zones: labels.map((label, i) => ({ label, minimum: i * 100, maximum: i * 100 + 99 })),
      },
    },
  },
});

const server = {
  read: vi.fn(),
  rename: vi.fn(),
  create: vi.fn(),
  calculate: vi.fn(),
};

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

beforeEach(() => {
  for (const call of Object.values(server)) call.mockReset().mockResolvedValue({});
  // Only the server's own answer may be edited.
  server.read.mockImplementation(async (id: Id, { force }: { force?: boolean }) =>
    zonesOf(`${force ? 'Easy' : 'Older'} ${id}`, `Hard ${id}`),
  );
  vi.spyOn(ApiService, 'getAthleteZones').mockImplementation(server.read);
  vi.spyOn(ApiService, 'updateZoneLabels').mockImplementation(server.rename);
  vi.spyOn(ApiService, 'createAthleteZones').mockImplementation(server.create);
  vi.spyOn(ApiService, 'calculateUserZones').mockImplementation(server.calculate);
  dispatch({ type: GET_ME, payload: { user: { id: 1, role: 'coach' } } });
  dispatch({ type: GET_ATHLETE, payload: { id: 2 } });
});

/** Without the marks that keep numbers in their order and together. */
const page = () =>
  (document.body.textContent ?? '').replace(/[\u200E\u2060-\u2069]/g, '').replaceAll('\u00A0', ' ');
const toShow = (text: string) => waitFor(() => expect(page()).toContain(text));
const open = async () => {
  await showInTabs({ PowerZone: PowerZones }, 'PowerZone');
  await toShow('Easy 2');
};
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
/** After a save the screen takes a moment to be free again. */
const pressOnceFree = async (name: string) => {
  const button = screen.getByRole('button', { name });
  await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
  fireEvent.click(button);
};
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

test('a name is saved with all the others, and who shows the athlete hears of it', async () => {
  const reload = vi.fn();
  const stop = subscribeSaves(2, reload);
  await open();
  press(/Hard 2/);
  type('Edit zone name', 'Sweet spot');
  press('Save names');
  await toShow('Zones saved');
  expect(server.rename).toHaveBeenCalledWith(2, {
    zone_type: 'power',
    labels: [
      { index: 0, label: 'Easy 2' },
      { index: 1, label: 'Sweet spot' },
    ],
  });
  await waitFor(() => expect(reload).toHaveBeenCalledTimes(1));
  stop();
});

test('what somebody else has changed since the zones were opened stays', async () => {
  await open();
  const newest = zonesOf('Calm', 'Hard 2');
  newest.data.zones.ftp = 260;
  server.read.mockResolvedValue(newest);
  press(/Hard 2/);
  type('Edit zone name', 'Sweet spot');
  press('Save names');
  await toShow('Zones saved');
  const labels = [{ label: 'Calm' }, { label: 'Sweet spot' }];
  expect(server.rename.mock.lastCall?.[1]).toMatchObject({ labels });
  newest.data.zones.ftp = 270;
  await pressOnceFree('Calculate zones');
  await waitFor(() => expect(server.calculate).toHaveBeenCalled());
  expect(server.calculate.mock.lastCall?.[1]).toMatchObject({ ftp: 270, calculation_method: 21 });
});

test('what is changed elsewhere is shown, unless something is typed', async () => {
  await open();
  const ftp = () => (screen.getByLabelText('Threshold power (FTP)') as HTMLInputElement).value;
  const now = zonesOf('Calm', 'Hard 2');
  now.data.zones.ftp = 260;
  now.data.types[0]?.methods.push({ id: 12, name: 'Ric Stern' });
  Object.assign(now.data.zones.power_zones, { method_id: 12 });
  server.read.mockRejectedValueOnce(new ApiError('', '', {}));
  await act(async () => noteSignedInAgain());
  expect(page()).toContain('Easy 2');
  expect(screen.queryByRole('alert')).toBeNull();
  server.read.mockResolvedValue(now);
  noteSaved(2);
  await toShow('Calm');
  expect(ftp()).toBe('260');
  expect(page()).toContain('Ric Stern');

  // The user begins while they are being read.
  let answer = () => {};
  server.read.mockReturnValueOnce(
    new Promise((resolve) => (answer = () => resolve(zonesOf('Late', 'Hard 2')))),
  );
  await act(async () => noteSignedInAgain());
  type('Threshold power (FTP)', '300');
  await act(async () => answer());
  expect(page()).toContain('Calm');
  expect(ftp()).toBe('300');
});

test('nothing of one athlete reaches another', async () => {
  await open();
  type('Threshold power (FTP)', '300');
  press(/Hard 2/);
  type('Edit zone name', 'Mine');
  let answerLate = (_: object) => {};
  server.read.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
  act(() => void dispatch({ type: GET_ATHLETE, payload: { id: 3 } }));
  act(() => void dispatch({ type: GET_ATHLETE, payload: { id: 4 } }));
  await toShow('Easy 4');
  await act(async () => answerLate(zonesOf('Easy 3')));
  expect(page()).not.toMatch(/Easy 3|Mine|Save names/);
  press('Calculate zones');
  await toShow('Zones saved');
  expect(server.calculate).toHaveBeenCalledWith(4, expect.objectContaining({ ftp: 250 }));
});

test('zones of one’s own replace the others, edited names and all', async () => {
  await open();
  press(/Hard 2/);
  type('Edit zone name', 'Sweet spot');
  press('Custom zones');
  type('Custom zones · Threshold power (FTP)', '۲۵۰');
  type('Zone name', 'Tempo');
  type('Minimum', '76');
  type('Maximum', '90');
  press('Add to list');
  expect(page()).toContain('Tempo · 190 – 225 W (76 – 90%)');
  server.read.mockResolvedValue(zonesOf('Tempo'));
  const save = screen.getByRole('button', { name: 'Save custom zones' });
  act(() => {
    save.click();
    save.click();
  });
  await toShow('Custom zones saved');
  expect(server.create.mock.calls).toEqual([
    [2, { zone_type: 'power', ftp: 250, zones: [{ label: 'Tempo', minimum: 190, maximum: 225 }] }],
  ]);
  await waitFor(() => expect(page()).not.toMatch(/Sweet spot|Save names/));
});

test('a change that was saved is no failure when the zones can’t be read again', async () => {
  await open();
  server.calculate.mockImplementation(async () => {
    server.read.mockRejectedValueOnce(new Error('offline'));
  });
  press('Calculate zones');
  await toShow('Could not load the athlete');
  expect(page()).toContain('Zones saved');
  expect(page()).not.toContain('Easy 2');
  press('Try again');
  await toShow('Easy 2');
  expect(page()).not.toContain('Could not load the athlete');
});

test('zones that were made without an answer are shown, and are no failure', async () => {
  await open();
  const silence = new ApiError('', '', { data: { message: 'Nobody answers' } });
  server.calculate.mockRejectedValueOnce(silence).mockImplementation(async () => {
    server.read.mockResolvedValue(zonesOf('Calm'));
    throw silence;
  });
  press('Calculate zones');
  await toShow('Nobody answers');
  expect(page()).not.toContain('Zones saved');
  await pressOnceFree('Calculate zones');
  await toShow('Calm');
  expect(page()).toContain('Zones saved');
  expect(page()).not.toContain('Nobody answers');
});

test('the phone’s copy can be looked at, but not changed', async () => {
  server.read.mockRejectedValueOnce(new Error('offline'));
  const kept = vi.spyOn(ApiService, 'keptAthleteZones').mockReturnValue(zonesOf('Copy'));
  await showInTabs({ PowerZone: PowerZones }, 'PowerZone');
  await toShow('Copy');
  expect(page()).toContain('Could not load the athlete');
  const isOff = () =>
    screen.getByRole('button', { name: /^Calculate/ }).getAttribute('aria-disabled') === 'true';
  expect(isOff()).toBe(true);
  // Whoever comes back to the app needn't ask for them.
  for (const state of ['hidden', 'visible'] as const) {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
    act(() => void document.dispatchEvent(new Event('visibilitychange')));
  }
  await toShow('Easy 2');
  expect(isOff()).toBe(false);
  kept.mockRestore();
});

test('typed zones are not lost by a step back', async () => {
  const stay = (_: string, __: string, choices?: AlertChoice[]) => choices?.[0]?.onPress?.();
  const ask = vi.mocked(systemAlert).mockImplementation(stay);
  await open();
  press('Custom zones');
  type('Zone name', 'Tempo');
  press('Back');
  expect(ask).toHaveBeenCalledOnce();
  expect(page()).toContain('Easy 2');
  type('Zone name', '');
  type('Threshold power (FTP)', '300');
  press('Back');
  expect(ask).toHaveBeenCalledTimes(2);
  press('Calculate zones');
  await toShow('Zones saved');
  press('Back');
  expect(ask).toHaveBeenCalledTimes(2);
});

test.each([
  ['only the names are saved', false],
  ['the zones can’t be read once their names are saved', true],
])('a typed threshold stays when %s', async (_, isLineLost) => {
  const ask = vi.mocked(systemAlert).mockClear().mockReturnValue();
  await open();
  type('Threshold power (FTP)', '260');
  press(/Hard 2/);
  type('Edit zone name', 'Sweet spot');
  if (isLineLost) {
    server.rename.mockImplementation(async () => {
      server.read.mockRejectedValueOnce(new ApiError('', '', {}));
    });
  }
  press('Save names');
  await toShow('Zones saved');
  await waitFor(() => expect(server.read).toHaveBeenCalledTimes(3));
  if (isLineLost) fireEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  const threshold = await screen.findByLabelText<HTMLInputElement>('Threshold power (FTP)');
  expect(threshold.value).toBe('260');
  press('Back');
  expect(ask).toHaveBeenCalledOnce();
  await waitFor(() => expect(threshold.readOnly).toBe(false));
  press('Calculate zones');
  await waitFor(() => expect(server.calculate).toHaveBeenCalled());
  expect(server.calculate.mock.lastCall?.[1]).toMatchObject({ ftp: 260 });
});

test('no threshold can be typed that the zones under way would replace', async () => {
  await open();
  let answer = () => {};
  server.calculate.mockReturnValue(new Promise<void>((resolve) => (answer = resolve)));
  const isOpen = () => !screen.getByLabelText<HTMLInputElement>('Threshold power (FTP)').readOnly;
  expect(isOpen()).toBe(true);
  press('Calculate zones');
  expect(isOpen()).toBe(false);
  await act(async () => answer());
  expect(isOpen()).toBe(true);
});

test('a coach is asked before another athlete takes the place of typed thresholds', async () => {
  const ask = vi.mocked(systemAlert).mockClear().mockReturnValue();
  await open();
  const choose = () =>
    act(async () =>
      leaveForAthlete(3, () => void dispatch({ type: GET_ATHLETE, payload: { id: 3 } })),
    );
  press('Custom zones');
  type('Custom zones · Threshold power (FTP)', '300');
  await choose();
  expect(page()).toContain('Easy 2');
  await act(async () => ask.mock.lastCall?.[2]?.[0]?.onPress?.());
  await choose();
  await act(async () => ask.mock.lastCall?.[2]?.[1]?.onPress?.());
  await toShow('Easy 3');
  await choose();
  expect(ask).toHaveBeenCalledTimes(2);
});

test('the server says why it refuses', async () => {
  await open();
  const refusal = { response: { status: 403, data: { message: 'Not your athlete' } } };
  server.calculate.mockRejectedValue(refusal);
  press('Calculate zones');
  await toShow('Not your athlete');
  expect(page()).toContain('Easy 2');
});

test('a refusal that comes when the coach is with another athlete is told all the same', async () => {
  await open();
  let refuse = () => {};
  const refusal = new ApiError('', '', { status: 422, data: { message: 'Not a threshold' } });
  const late = new Promise((_, reject) => (refuse = () => reject(refusal)));
  server.calculate.mockReturnValue(late);
  press('Calculate zones');
  await waitFor(() => expect(server.calculate).toHaveBeenCalled());
  act(() => void dispatch({ type: GET_ATHLETE, payload: { id: 3 } }));
  await toShow('Easy 3');
  await act(async () => refuse());
  const said = expect.objectContaining({ type: 'error', text2: 'Not a threshold' });
  expect(Toaster).toHaveBeenCalledExactlyOnceWith(said, refusal);
  expect(page()).not.toContain('Not a threshold');
});

test('a coach without an athlete is told so', async () => {
  dispatch({ type: RESET_ATHLETE });
  await showInTabs({ PowerZone: PowerZones }, 'PowerZone');
  await toShow('Select an athlete first');
  expect(server.read).not.toHaveBeenCalled();
});
