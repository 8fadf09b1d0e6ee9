import { render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { WorkoutPdcChart } from './WorkoutPdcChart';

it("shows the workout's own curve while the one to compare with is on its way", () => {
  const ask = vi.spyOn(ApiService, 'getPowerDurationCurve').mockReturnValue(new Promise(() => {}));
  const peaks = { pw_peak: { '5min': { interval: 300, value: 251, label: '5min' } } };
  render(
    <WorkoutPdcChart
      data={{ id: 1, workout_day: '2024-03-20', details: { peaks } }}
      userId={7}
      onWorkoutClick={vi.fn()}
    />,
  );
  expect(ask).toHaveBeenCalled();
  expect(screen.getByTestId('dashboard-curve-current-record').textContent).toContain('251');
});
