import { expect, onTestFinished, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { GET_ME, RESET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { fileRides, sendFile } from './fileRides';
import { outbox } from './outbox';
import { startRides } from './startRides';

vi.mock('#/platform/recordingStore', () => import('#/platform/recordingStore.fixture'));

const meet = (id: number) => dispatch({ type: GET_ME, payload: { user: { id, role: 'athlete' } } });

test('what is on its way goes on when the screens are swiped away and opened again', async () => {
  let arrive = (_: object) => {};
  const upload = vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockImplementation(
    () =>
      new Promise((resolve) => {
        arrive = resolve as typeof arrive;
      }),
  );
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([]);
  meet(7);
  const open = () => startRides([async () => fileRides]);
  open()();
  const id = await sendFile({ athleteId: 7, name: 'a.fit', size: 1 }, new Uint8Array(1));
  await vi.waitFor(() => expect(upload).toHaveBeenCalled());

  const close = open();
  onTestFinished(() => {
    close();
    dispatch({ type: RESET_ME });
    outbox.clear();
  });
  meet(7);
  await new Promise((resolve) => setTimeout(resolve, 50));
  arrive({ data: { imports: [{ id: 1, filename: 'a.fit', status: 'processed', workout_id: 5 }] } });
  await vi.waitFor(() => expect(outbox.rides.get().get(id)?.workoutId).toBe(5));
  expect(upload).toHaveBeenCalledTimes(1);
});

test('rides that cannot be read get another chance at the next return', async () => {
  meet(7);
  const read = vi.fn(fileRides.open).mockRejectedValueOnce(new Error('The phone is full'));
  onTestFinished(startRides([async () => ({ ...fileRides, open: read })]));
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(1));
  noteSignedInAgain();
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(2));
});
