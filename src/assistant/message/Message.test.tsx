import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { AssistantMessage } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { useScreen } from '#/shell/navigation/useScreen';
import { Message } from './Message';

beforeAll(loadAllTexts);
beforeEach(() => setRuntimeLocale('en'));
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const athletes = [{ id: 7, name: 'Sara' }];
let opened: unknown;

function Form() {
  opened = useScreen<'workoutForm'>().params;
  return null;
}

function Chat() {
  const { message } = useScreen<'aiAssistant'>().params as unknown as { message: AssistantMessage };
  return <Message message={message} athletes={athletes} />;
}

const show = (message: object) =>
  showInTabs({ aiAssistant: Chat, workoutForm: Form }, 'aiAssistant', {
    message: { id: 1, ...message },
  });

const buttons = () => screen.queryAllByRole('button').map((button) => button.textContent);
const said = () => document.body.textContent;
const press = (name: string) =>
  act(async () => void fireEvent.click(screen.getByRole('button', { name })));

const draft = (id: unknown, workout: object = {}) => ({
  id: 3,
  kind: 'draft',
  athlete_id: id,
  athlete_name: 'Ali',
  workout: { title: 'Hills', ...workout },
});

test('a draft belongs to one of the own athletes, by the name that the app knows', async () => {
  await show({ workouts: [draft('7'), draft(8), { ...draft(7, { id: 'x' }), kind: 'shown' }] });
  expect(screen.queryByText(/Ali/)).toBeNull();
  expect(screen.getAllByText('Sara')).toHaveLength(2);
  expect(buttons()).toEqual(['Edit and save']);
  expect(screen.getAllByText(/then save it to the calendar/)).toHaveLength(1);
});

test.each([
  ['2025-03-21 08:30:00', '1404/01/01'],
  [undefined, '1403/12/30'],
  ['tomorrow', '1403/12/30'],
])('a draft for %s opens on %s', async (workout_day, date) => {
  // Still the day before in UTC for whoever lives further west.
  vi.useFakeTimers({ now: new Date(2025, 2, 20, 0, 30), toFake: ['Date'] });
  await show({ workouts: [draft(7, { workout_day, structure: { structure: { a: 1 } } })] });
  await press('Edit and save');
  expect(opened).toMatchObject({ data: { date, athleteId: 7, tab: 2, route: 'add' } });
});

test('what an answer rests on unfolds, and leads to workouts that there are', async () => {
  const source = { tool: 'get_training_load', athlete_id: 7, athlete_name: 'Sara' };
  await show({
    sources: [null, { ...source, id: 1, workout_id: 12, from: '2025-03-21' }, { ...source, id: 2 }],
    tools: [
      { name: 'compare_athletes', status: 'error' },
      { name: 'unknown', status: 'waiting' },
    ],
  });
  await press('Sources and research steps · 2');
  const [, first, second] = screen.getAllByRole('button');
  expect(first?.textContent).toMatch(/^Sara · Fitness.* · .*March 2025$/);
  expect(first?.getAttribute('aria-disabled')).toBeNull();
  expect(second?.getAttribute('aria-disabled')).toBe('true');
  expect(said()).toMatch(/× Athlete comparison · Data was not available× assistant.tools.unknown$/);
});

test('a record that cannot be drawn costs only itself', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const broken = { structure: [{ type: 'step', steps: [{ intensityClass: {} }] }] };
  await show({
    content: 'An **answer** with [a page](https://pages.example)',
    blocks: [null, { id: 1, dataset: { columns: 3 } }],
    workouts: [draft(7, { structure: broken }), draft(7)],
  });
  expect(said()).toMatch(/An answer with \[a page\]\(https.*—Hills/);
  expect(document.querySelector('a, img')).toBeNull();
});
