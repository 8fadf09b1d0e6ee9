import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import { GET_ATHLETE, GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { AtpBuildPayload } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import type { TextKey } from '#/locale/texts';
import { setRuntimeLocale, t } from '#/locale/translate';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { formLostFor } from '#/shell/navigation/unsavedForms';
import { createJoin } from '#/shell/requests/joinChanges';
import { groupWeeksByPhase, planEndISO, planStartISO } from '../model/plan';
import { editPlan, openPlan, setChoices } from '../wizard/changes';
import { newSeason, savedSeason } from '../wizard/season.fixture';
import { ATPScreen } from './ATPScreen';
import { saveSeason, sendPlan } from './sendPlan';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));

const read = vi.fn();
const create = vi.fn();

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  vi.spyOn(ApiService, 'getAtpForUser').mockImplementation(read);
  vi.spyOn(ApiService, 'createAtp').mockImplementation(create);
  vi.spyOn(ApiService, 'getAthleteHome').mockResolvedValue({ data: {} });
  vi.spyOn(ApiService, 'getUserEventsInRange').mockResolvedValue({ data: [] });
  vi.spyOn(ApiService, 'getCalenderEvents').mockResolvedValue({ data: [] });
  read.mockReset().mockResolvedValue(NONE);
  create.mockReset();
});

const NONE = { data: { atp: null, weeks: [] } };
const season = savedSeason(6);
const standing = { data: { atp: season.plan, weeks: season.weeks } };

const select = (id: number) =>
  act(async () => dispatch({ type: GET_ATHLETE, payload: { id, full_name: `Athlete ${id}` } }));

test("an athlete's plan never shows under another one's name", async () => {
  dispatch({ type: GET_ME, payload: { user: { id: 2, role: 'coach', is_coach: true } } });
  await select(5);
  let arrive: (answer: object) => void = () => undefined;
  read.mockImplementation((id) =>
    id === 5 ? new Promise((resolve) => (arrive = resolve)) : Promise.resolve(NONE),
  );
  await showInTabs({ calendar: ATPScreen }, 'calendar');
  await select(6);
  await act(async () => arrive(standing));
  await waitFor(() => expect(screen.getByText('Athlete 6')).toBeTruthy());
  expect(screen.queryByText(season.plan.name)).toBeNull();

  read.mockImplementation(async (id) =>
    id === 5 ? standing : Promise.reject(new Error('No line')),
  );
  await select(5);
  await waitFor(() => expect(screen.getByText(season.plan.name)).toBeTruthy());
  await select(7);
  await waitFor(() => expect(screen.getByText(t('uiStates.loadTitle'))).toBeTruthy());
  expect(screen.queryByText(season.plan.name)).toBeNull();
  expect(screen.queryByText(t('annualPlan.wizard.continue'))).toBeNull();
});

test('a new season goes with its athlete only when the coach agrees', async () => {
  await select(9);
  await showInTabs({ calendar: ATPScreen }, 'calendar');
  const name = await screen.findByLabelText(t('native.n9c83861067b8'));
  expect(formLostFor(10)).toBeUndefined();
  fireEvent.change(name, { target: { value: 'Berlin' } });
  await waitFor(() => expect(formLostFor(10)).toBeDefined());
  expect(formLostFor(9)).toBeUndefined();
});

async function comeBack() {
  for (const state of ['hidden', 'visible'] as const) {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state);
    await act(async () => document.dispatchEvent(new Event('visibilitychange')));
  }
}

test('the plan of an athlete who has left the coach goes from the screen', async () => {
  read.mockResolvedValue(standing);
  await select(11);
  await showInTabs({ calendar: ATPScreen }, 'calendar');
  await waitFor(() => expect(screen.getByText(season.plan.name)).toBeTruthy());
  read.mockRejectedValue(new ApiError('Not yours', '/atp', { status: 403 }));
  await comeBack();
  await waitFor(() => expect(screen.queryByText(season.plan.name)).toBeNull());
  expect(screen.getByText(t('uiStates.forbiddenTitle'))).toBeTruthy();

  // Without a line it says so, and shows the plan again once he is back.
  read.mockRejectedValue(new ApiError('No answer', '/atp', {}));
  await comeBack();
  await screen.findByText(t('uiStates.loadTitle'));
  read.mockResolvedValue(standing);
  await comeBack();
  await screen.findByText(season.plan.name);
});

test('a plan is read anew when the app returns, and late takes nothing from an edit', async () => {
  read.mockResolvedValue(standing);
  await select(8);
  await showInTabs({ calendar: ATPScreen }, 'calendar');
  const press = (key: TextKey) => act(async () => screen.getByLabelText(t(key)).click());
  await waitFor(() => expect(screen.getByText(season.plan.name)).toBeTruthy());
  const renamed = { data: { ...standing.data, atp: { ...season.plan, name: 'By the coach' } } };
  read.mockResolvedValue(renamed);
  await comeBack();
  await waitFor(() => expect(screen.getByText('By the coach')).toBeTruthy());

  let arrive: (answer: object) => void = () => undefined;
  read.mockImplementation(() => new Promise((resolve) => (arrive = resolve)));
  await press('annualPlan.monitor.refresh');
  await press('annualPlan.program.edit');
  await act(async () => arrive(standing));
  expect(screen.getByText(t('annualPlan.wizard.continue'))).toBeTruthy();
});

const payload = {
  user_id: 5,
  name: season.plan.name,
  ctl_target: season.plan.ctl_constant,
  phases: [{ key: 'base', weeks: season.weeks.map(({ volume }) => volume) }],
} as AtpBuildPayload;
const other = { ...payload, name: 'Other' };
const lost = new ApiError('No answer', '/atp', {});
const refused = new ApiError('Too long', '/atp', { status: 422 });

test.each([
  ['an answer without it', payload, [NONE, NONE, standing], async () => ({}), true],
  ['no answer', payload, [NONE, NONE, standing], () => Promise.reject(lost), true],
  ['an earlier try', payload, [standing], undefined, true],
  ["somebody else's work", other, [standing], undefined, false],
  ["somebody else's work, which one answer leaves out", other, [NONE, standing], undefined, false],
])('a plan is there after %s', async (_, sent, answers, send, accepted) => {
  for (const answer of answers) read.mockResolvedValueOnce(answer);
  if (send) create.mockImplementation(send);
  await expect(sendPlan(undefined, sent)).resolves.toMatchObject({ accepted });
  expect(create).toHaveBeenCalledTimes(send ? 1 : 0);
});

test.each([
  ['the server refuses it', refused, refused],
  ['it never arrived', lost, lost],
])('a plan fails when %s', async (_, failure, reported) => {
  create.mockRejectedValue(failure);
  await expect(sendPlan(undefined, payload)).rejects.toBe(reported);
});

test('no plan is built in the name of whoever signs in while the standing one is looked for', async () => {
  read.mockImplementation(async () => {
    invalidateAuthSessionScope();
    return NONE;
  });
  await expect(sendPlan(undefined, payload)).rejects.toThrow();
  expect(create).not.toHaveBeenCalled();
});

test('a plan that somebody has deleted is built anew', async () => {
  const update = vi.spyOn(ApiService, 'updateAtp');
  update.mockRejectedValueOnce(new ApiError('Gone', '/atp', { status: 404 }));
  create.mockResolvedValue(standing);
  await expect(sendPlan(9, payload)).resolves.toMatchObject({ accepted: true });
  expect(update).toHaveBeenCalledWith(9, payload);
});

test('a change is shown over the plan that somebody has built anew before it goes there', async () => {
  const update = vi.spyOn(ApiService, 'updateAtp').mockResolvedValue(standing);
  const theirs = { ...season, plan: { ...season.plan, id: 10, name: 'Theirs' } };
  read.mockResolvedValue({ data: { atp: theirs.plan, weeks: theirs.weeks } });
  const edited = setChoices(editPlan(openPlan(newSeason(), season)), { ctlTarget: 90 });
  const { clash } = await saveSeason(edited, 5, createJoin());
  expect(clash).toMatchObject({ name: 'Theirs', ctlTarget: 90 });
  expect(update).not.toHaveBeenCalled();
  if (clash) await saveSeason(clash, 5, createJoin());
  expect(update).toHaveBeenCalledWith(10, expect.objectContaining({ name: 'Theirs' }));
});

test('a plan that the server misses and still has is not taken for somebody else’s', async () => {
  const gone = new ApiError('Gone', '/atp', { status: 404 });
  vi.spyOn(ApiService, 'updateAtp').mockRejectedValueOnce(gone);
  read.mockResolvedValue(standing);
  await expect(sendPlan(season.plan.id, other)).rejects.toBe(gone);
});

const unchanged = {
  ...payload,
  start_date: planStartISO(season.plan, season.weeks),
  end_date: planEndISO(season.plan, season.weeks),
  phases: [...groupWeeksByPhase(season.weeks)].map(([key, weeks]) => ({
    key,
    weeks: weeks.map(({ volume }) => volume),
  })),
  training_methodology: season.plan.training_methodology,
  recovery_cycle: season.plan.recovery_cycle,
  target_event_id: null,
} as AtpBuildPayload;

test.each([
  ['nothing', {}, 'is stored'],
  ['its training model', { training_methodology: 'polarized' }, 'fails'],
  ['its last day', { end_date: '2030-01-01' }, 'fails'],
  ['the phases of its weeks', { phases: payload.phases }, 'fails'],
])('a change without an answer, where the server lacks %s', async (_, part, end) => {
  vi.spyOn(ApiService, 'updateAtp').mockRejectedValue(lost);
  read.mockResolvedValue(standing);
  const saved = sendPlan(9, { ...unchanged, ...part }).then(
    () => 'is stored',
    () => 'fails',
  );
  expect(await saved).toBe(end);
});
