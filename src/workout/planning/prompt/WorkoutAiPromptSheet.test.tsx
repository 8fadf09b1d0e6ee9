import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { isRestartHeld } from '#/backend/services/restartHolds';
import type { WorkoutStructure } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import type { WorkoutAiPromptSheetProps } from '../formPieces';
import { WorkoutAiPromptSheet } from './WorkoutAiPromptSheet';

vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));
vi.mock('#/platform/audioRecorder', () => ({ audioCaptureSupported: () => true }));
vi.mock('./audioCapture', () => ({
  createAudioCapture: () => ({
    start: async () => undefined,
    stop: async () => new FormData(),
    dispose: async () => undefined,
  }),
}));

const settings = {
  primaryLengthMetric: 'duration',
  primaryIntensityMetric: 'percentOfFtp',
  primaryIntensityTargetOrRange: 'range',
} as const;
const hour = (name: string, maxValue = 100): WorkoutStructure => ({
  ...settings,
  structure: [
    {
      type: 'step',
      steps: [
        { name, length: { value: 3600, unit: 'second' }, targets: [{ minValue: 80, maxValue }] },
      ],
    },
  ],
});
const answer = {
  structure: hour('Tempo'),
  suggested_title: 'Over an hour',
  suggested_workout_type: { id: 2, title: 'Bike', persian_title: 'دوچرخه‌سواری' },
  planned_metrics: { total_time_planned: 0, tss_planned: '65.6', if_planned: 0.854 },
  warnings: ['Drink enough.'],
  conversation_id: 'c1',
};

const onApply = vi.fn();
const onClose = vi.fn();
const generate = vi.fn<typeof ApiService.generateFromPrompt>();
const transcribe = vi.fn<typeof ApiService.transcribePromptAudio>();

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  vi.clearAllMocks();
  const ranges = [
    { minimum: 0, maximum: 75 },
    { minimum: 90, maximum: 110 },
  ];
  vi.spyOn(ApiService, 'getAthleteZones').mockResolvedValue({
    data: { zones: { ftp: 250, power_zones: { range_percent: ranges } } },
  });
  vi.spyOn(ApiService, 'generateFromPrompt').mockImplementation(generate);
  vi.spyOn(ApiService, 'transcribePromptAudio').mockImplementation(transcribe);
  generate.mockResolvedValue({ data: answer });
  transcribe.mockResolvedValue({ data: { transcript: ' with a sprint ' } });
});

const sheet = (props: Partial<WorkoutAiPromptSheetProps> = {}) => (
  <WorkoutAiPromptSheet
    visible
    userId={7}
    workoutTypeId={null}
    workoutSettings={settings}
    currentStructure={{ ...settings, structure: [] }}
    onApply={onApply}
    onClose={onClose}
    {...props}
  />
);
const press = (name: string) =>
  act(async () => fireEvent.click(screen.getAllByRole('button', { name }).at(-1) as HTMLElement));
const field = () => screen.getByLabelText<HTMLTextAreaElement>('Your request');
const write = (value: string) => fireEvent.change(field(), { target: { value } });
const text = () => document.body.textContent?.replaceAll('\u00A0', ' ');
const ask = async (wish: string, button = 'Generate workout') => {
  write(wish);
  await press(button);
};

test('a wish waits in the closed sheet, and is asked about with the form', () => {
  const { rerender } = render(sheet());
  write('an hour');
  rerender(sheet({ visible: false }));
  expect(isRestartHeld()).toBe(true);
  rerender(sheet());
  expect(field().value).toBe('an hour');
  write('');
  rerender(sheet({ visible: false }));
  expect(isRestartHeld()).toBe(false);
});

test('a wish becomes a preview, which further wishes change, and goes to the form', async () => {
  render(sheet());
  await ask('  an hour ');
  const request = { user_id: 7, locale: 'en', workout_settings: settings };
  expect(JSON.parse(JSON.stringify(generate.mock.lastCall?.[0]))).toEqual({
    ...request,
    prompt: 'an hour',
  });
  expect(text()).toContain(
    'Workout type: Bike' +
      '1 block · Estimated TSS: 66 · Estimated IF: 0.85Warnings• Drink enough.',
  );
  expect(field().value).toBe('');

  await ask('harder', 'Revise workout');
  expect(generate).toHaveBeenLastCalledWith(
    expect.objectContaining({ conversation_id: 'c1', current_structure: answer.structure }),
  );
  await press('Apply to builder');
  expect(onApply).toHaveBeenCalledWith(expect.objectContaining({ structure: answer.structure }));
  expect(onClose).toHaveBeenCalled();
});

test('the athlete’s own zone takes the place of the server’s, and of its figures', async () => {
  generate.mockResolvedValue({ data: { ...answer, structure: hour('Z2') } });
  render(sheet({ currentStructure: hour('Easy'), workoutTypeId: 2 }));
  await ask('an hour in zone 2');
  expect(generate.mock.lastCall?.[0]).toMatchObject({
    current_structure: hour('Easy'),
    workout_type_id: 2,
  });
  expect(text()).toContain(
    'Estimated duration: 01:00:00 · Estimated TSS: 100 · Estimated IF: 1.00',
  );
});

test.each<[string, () => unknown, string]>([
  ['the server refuses', () => generate.mockRejectedValue(new Error('Too vague')), 'Too vague'],
  [
    'nothing was written',
    () => generate.mockResolvedValue({ data: {} }),
    'Could not generate the workout.',
  ],
  [
    'the athlete lacks a zone',
    () => generate.mockResolvedValue({ data: { structure: hour('Z5') } }),
    'No usable range is saved for this athlete’s Z5. Configure the athlete’s zones first.',
  ],
])('when %s, the preview and the wish stay', async (_, arrange, reason) => {
  render(sheet());
  await ask('an hour');
  arrange();
  await ask('harder', 'Revise workout');
  expect(Toaster).toHaveBeenLastCalledWith(
    { type: 'error', text1: 'Error', text2: reason },
    expect.anything(),
  );
  expect(text()).toContain('Over an hour');
  expect(field().value).toBe('harder');
});

test('an answer that comes after the sheet was closed counts for nothing', async () => {
  const { rerender } = render(sheet());
  let settle = (_: object) => {};
  generate.mockReturnValueOnce(
    new Promise((resolve) => {
      settle = resolve;
    }),
  );
  await ask('an hour');
  await act(async () => rerender(sheet({ visible: false })));
  await act(async () => rerender(sheet()));
  expect(field().value).toBe('an hour');
  generate.mockResolvedValueOnce({ data: { ...answer, suggested_title: 'The second' } });
  await press('Generate workout');
  await act(async () => settle({ data: answer }));
  expect(text()).toContain('The second');
  expect(text()).not.toContain('Over an hour');
});

test('what is said joins what is written', async () => {
  render(sheet());
  write(' an hour ');
  await press('Record voice');
  await press('Stop recording');
  expect(field().value).toBe('an hour with a sprint');
  const form = transcribe.mock.lastCall?.[0];
  expect([form?.get('user_id'), form?.get('locale')]).toEqual(['7', 'en']);

  transcribe.mockResolvedValue({ data: { transcript: ' ' } });
  await press('Record voice');
  await press('Stop recording');
  const reason = 'Could not transcribe the recording.';
  expect(screen.getByRole('alert').textContent).toBe(reason);
  expect(Toaster).toHaveBeenLastCalledWith({ type: 'error', text1: reason });
});
