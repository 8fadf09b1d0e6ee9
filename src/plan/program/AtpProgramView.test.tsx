/*
 * Drives the whole program view through its buttons and fields against a small in-memory server.
 * The variable stored plays the server's plan, and a save with an outdated revision is refused
 * with status 409, as when two people edit at once. Host keeps the season in state and feeds the
 * view's updates back into it. Tests change stored directly to act as the coach, then press save
 * and compare what has arrived.
 */
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { noteSaved } from '#/backend/store/saved';
import type { AtpObjective } from '#/backend/types';
import { addDays, phoneDay } from '#/locale/serverDay';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import * as toaster from '#/shell/chrome/Toaster';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { readSeason, type Season } from '../model/plan';
import { AtpProgramView } from './AtpProgramView';
import { type PlanText, planText } from './loadTexts';
import { raceLabel } from './RaceCard';

// The alert is replaced by a function that does nothing, so a question that is asked stays
// unanswered and what it would lead to does not happen.
vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));

const TODAY = phoneDay();
/**
 * The race lies 20 days ahead, and its priority must be the one that the race sheet filters by, or
 * there would be no button to press.
 */
const RACE = { id: 8, name: 'Alborz', event_date: addDays(TODAY, 20), atp_priority: 1 };

const objective = (id: string, title: string): AtpObjective => ({
  id,
  title,
  scope: 'week',
  week_start: addDays(TODAY, -7),
  criterion: 'x',
});

/** The plan as the server has it. */
let stored: { revision: number; objectives: AtpObjective[]; target_event_id: number | null };

/**
 * Monitoring is copied, so a later change to stored doesn't slip into the plan that the view
 * already holds. The ids are the positions in the list, which gives the week that starts today the
 * id 2.
 */
const answer = () => ({
  data: {
    atp: { id: 5, user_id: 7, name: 'Season', ctl_start: 50, monitoring: { ...stored } },
    weeks: [-14, -7, 0, 7].map((days, id) => ({
      id,
      start_day: addDays(TODAY, days),
      volume: 500,
    })),
  },
});

const read = () => readSeason(answer()) as Season;

/**
 * Without this state the view would go on showing its first props after a save. The function read
 * is passed uncalled, so it runs for the first render and not again at each later one.
 */
function Host() {
  const [season, setSeason] = useState(read);
  return (
    <AtpProgramView
      atp={season.plan}
      weeks={season.weeks}
      events={[RACE]}
      onEdit={() => {}}
      onDelete={() => {}}
      onCalendar={() => {}}
      onPlanUpdated={(plan) => setSeason((before) => ({ ...before, plan }))}
      onWeeksUpdated={(weeks) => setSeason((before) => ({ ...before, weeks }))}
      onReload={async () => {
        // Reads stored anew, so a reload brings in whatever a test has written there as the coach.
        setSeason(read());
        return true;
      }}
    />
  );
}

beforeEach(async () => {
  setRuntimeLocale('en');
  // The texts must be loaded before a test runs, because the tests find buttons and fields by what
  // planText returns.
  await Promise.all([loadTexts('en', 'start'), loadTexts('en', 'app')]);
  stored = { revision: 1, objectives: [objective('old', 'Old')], target_event_id: null };
  vi.spyOn(ApiService, 'getCalenderEvents').mockImplementation(async (_, from) => ({
    data: [{ day: from }],
  }));
  vi.spyOn(ApiService, 'updateAtpMonitoring').mockImplementation(
    async (_, { revision, ...change }) => {
      // The revision sent must equal the stored one. If stored has gone from 2 to 3 meanwhile, a
      // save that carries 2 fails and leaves the plan untouched.
      if (revision !== stored.revision) throw Object.assign(new Error('Changed'), { status: 409 });
      stored = { ...stored, ...change, revision: revision + 1 } as typeof stored;
      return answer();
    },
  );
});

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  // This mock is shared by the whole module, so its calls are cleared for the next test to count
  // from zero.
  vi.mocked(systemAlert).mockClear();
});

/**
 * The async act lets promises started by the press settle before the test goes on. Where several
 * buttons share a name, the second argument picks one.
 */
const press = (name: string, at = 0) =>
  act(async () => void fireEvent.click(screen.getAllByRole('button', { name })[at] as Element));
const openTab = (name: PlanText) =>
  act(async () => void fireEvent.click(screen.getByRole('tab', { name: planText(name) })));
const field = (name: PlanText) =>
  screen.getByRole<HTMLInputElement>('textbox', { name: planText(name) });
const write = (name: PlanText, value: string) =>
  fireEvent.change(field(name), { target: { value } });

// The draft has to outlive four things in turn: a sync, a choice of race, an attempt to change the
// tab and a refused save.
it('keeps what is written of an objective until it is saved, also over a conflict', async () => {
  await showInTabs({ notes: Host }, 'notes');
  await openTab('objectives');
  await press(planText('add'));
  write('objectiveTitle', 'Ride 300 km');
  write('criterion', 'Sum of the week');

  // A device has synced, and the race is chosen meanwhile.
  await act(async () => {
    noteSaved(7);
    // A short real wait gives the work started by noteSaved time to run inside act.
    await new Promise((resolve) => setTimeout(resolve, 20));
  });
  await press(planText('selectRace'));
  await press(raceLabel(RACE));
  expect(stored.target_event_id).toBe(8);
  expect(field('objectiveTitle').value).toBe('Ride 300 km');

  // Another tab asks first.
  await openTab('weeks');
  // The tab has not changed, since nobody answers the question, and so the field can still be
  // read.
  expect(systemAlert).toHaveBeenCalledOnce();
  expect(field('criterion').value).toBe('Sum of the week');

  // Both lines together act as a save by the coach: new content and a higher revision.
  stored.revision += 1;
  stored.objectives = [...stored.objectives, objective('coach', 'From the coach')];
  await press(planText('save'));
  // The first save is refused, so stored still has the old objective and the coach's. The second
  // goes through and appends the draft to both instead of overwriting the coach's.
  expect(stored.objectives).toHaveLength(2);
  await press(planText('save'));
  expect(stored.objectives.map(({ title }) => title)).toEqual([
    ...['Old', 'From the coach', 'Ride 300 km'],
  ]);
  // After a successful save the editor is closed.
  expect(screen.queryByRole('textbox', { name: planText('criterion') })).toBeNull();
});

it('leaves alone what the coach has changed of an objective meanwhile', async () => {
  await showInTabs({ notes: Host }, 'notes');
  await openTab('objectives');
  await press(planText('review'));
  write('result', 'Done');
  stored.revision += 1;
  // The coach has changed title and criterion while the test has changed the result alone, so the
  // merged objective must take two fields from one side and one from the other.
  stored.objectives = [{ ...objective('old', 'Older'), criterion: 'y' }];
  await press(planText('save'));
  await press(planText('save'));
  expect(stored.objectives).toMatchObject([{ title: 'Older', criterion: 'y', result: 'Done' }]);
});

it('says that a load wasn’t saved also to a coach who has gone on meanwhile', async () => {
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  let refuse = () => {};
  // The promise's executor runs at once, so refuse already rejects this promise when the test
  // calls it later.
  const late = new Promise<object>((_, reject) => (refuse = () => reject(new Error('No line'))));
  vi.spyOn(ApiService, 'updateAtpWeek').mockReturnValue(late);
  await showInTabs({ notes: Host }, 'notes');
  await press(planText('editTarget'));
  write('editTarget', '620');
  await press(planText('save'));
  // The view is taken down while the request is still open, and the failure comes afterwards. The
  // message must appear even so, and once.
  cleanup();
  await act(async () => refuse());
  expect(toast.mock.calls.map(([{ text1 }]) => text1)).toEqual(['Could not save the plan']);
});

it('sends a load from zero to 3000 in any digits, and keeps it after a failure', async () => {
  const update = vi.spyOn(ApiService, 'updateAtpWeek').mockRejectedValue(new Error('No line'));
  await showInTabs({ notes: Host }, 'notes');
  await press(planText('editTarget'));
  const save = screen.getByRole('button', { name: planText('save') });
  // Nothing has been typed yet, so there is nothing to save.
  expect(save.getAttribute('aria-disabled')).toBe('true');
  // One text above the limit, one below zero, one that is no number and one that is blank: none
  // may reach the server.
  for (const text of ['3000.5', '-1', 'x', ' ']) {
    write('editTarget', text);
    await press(planText('save'));
  }
  expect(update).not.toHaveBeenCalled();
  // These are the Persian digits for 620. The number 620 is sent, and after the failure the field
  // shows it in the digits of the English locale.
  write('editTarget', '۶۲۰');
  await press(planText('save'));
  expect(update).toHaveBeenCalledWith(5, 2, 620);
  expect(field('editTarget').value).toBe('620');
  // It may have arrived all the same.
  write('editTarget', '500');
  // 500 is the load the week began with, yet it is sent: after a failed request the old value
  // can't be taken for what the server has.
  await press(planText('save'));
  expect(update).toHaveBeenLastCalledWith(5, 2, 500);
  write('editTarget', '620');
  update.mockResolvedValue({
    data: { week: { id: 2, start_day: TODAY, volume: 620 } },
  });
  await press(planText('save'));
  // Success closes the editor, and the plain figure shows the load from the answer.
  expect(screen.queryByRole('textbox')).toBeNull();
  expect(screen.getByText('620')).toBeTruthy();
});
