import { renderHook } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { expect, test, vi } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { GarminConnection, IgpConnection } from '#/shell/chrome/deviceConnections';
import { useDeviceEntries } from './useDeviceEntries';

const sendWorkout = vi.fn();
const garmin = { saved: { id: 'w' }, job: { phase: 'idle' }, sendWorkout } as never;
const igp = { canSendWorkouts: true, job: { phase: 'sending' }, sendWorkout } as never;
const Devices = ({ children }: PropsWithChildren) => (
  <GarminConnection value={garmin}>
    <IgpConnection value={igp}>{children}</IgpConnection>
  </GarminConnection>
);
const structure = { structure: [{}] } as WorkoutRecord['structure'];

test.each<[string, Partial<WorkoutRecord>, object]>([
  ['a ride', { structure, workout_type_id: 2 }, { sendToGarmin: false, sendToIgp: true }],
  ['a run', { structure, workout_type: { id: 1 } }, { sendToGarmin: false, sendToIgp: undefined }],
  ['a ride without steps', { workout_type_id: 2 }, {}],
])('%s goes to the devices that take it, unless they are at work', (_, workout, waiting) => {
  const about = { id: 7, ...workout };
  const { result } = renderHook(() => useDeviceEntries(about), { wrapper: Devices });
  const disabled = Object.entries(result.current).map(([key, entry]) => [
    key,
    entry ? entry.disabled : undefined,
  ]);
  expect(Object.fromEntries(disabled)).toEqual(waiting);
});

test('without a device there is nothing to send to', () => {
  const { result } = renderHook(() => useDeviceEntries({ id: 7, structure, workout_type_id: 2 }));
  expect(Object.values(result.current).some(Boolean)).toBe(false);
});
