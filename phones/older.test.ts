import { gzipSync } from 'node:zlib';
import { expect, it } from 'vitest';
import { systems } from './device/system.ts';
import { lastYearsPhone, RIDDEN } from './lastYear.ts';
import { arrived, MINUTE_MS } from './rider.ts';
import { createUser, wordsOf } from './user.ts';

it.each(systems)('finds all that the version before it has left on %s', async (system) => {
  const phone = await lastYearsPhone(system);
  const ofComputer = [...phone.files.contents.keys()].find((path) => path.endsWith('.fit'));
  const { files, kept, line, ask, screen } = phone;
  const user = createUser(phone);
  const { press, answer, shown, button, wait, switchLine } = user;
  const shows = (text: string) =>
    shown(`"${text}"`, () => screen.texts().some((each) => each.includes(text)));

  // Signed in, and known by name without a line. The ride that was cut off is offered.
  switchLine(false);
  await shown('The athlete', () => button('سارا محمدی'));
  await shown('The light theme', () => button('headerParity.darkMode'));
  await press('tabs.record');
  await shows('زمان لپ');
  await answer('recorder.unfinished.title', 'recorder.unfinished.review');
  await press('recordSummary.save');
  await wait(1000);
  switchLine(true);
  expect(await arrived(user)).toHaveLength(RIDDEN);
  await press('انصراف');

  // The one that was finished waits among the others until somebody sends it.
  await press('tabs.record');
  await press('recorder.settings');
  await press('recorder.savedRecordings');
  await press('recordSummary.local');
  await press('recordSummary.save');
  expect(await arrived(user, 2)).toHaveLength(RIDDEN);
  await press('انصراف');
  expect(kept.stores.get('recording-storage')?.size).toBe(0);

  await press('tabs.records');
  await shows('987');

  // Nothing asks for an update, and the app comes back each time.
  for (let time = 0; time < 10; time += 1) {
    user.lock();
    await wait(MINUTE_MS);
    user.unlock();
    await wait(MINUTE_MS);
  }
  expect(button('updater.close')).toBeUndefined();
  expect(button('tabs.records')).toBeDefined();

  const [checkin] = (await ask('GET', '/mobile/me/daily-checkins')).body.data.data;
  expect(checkin).toMatchObject({ local_date: '2027-01-02', answers: { energy: 3 } });
  const { items } = (await ask('GET', '/mobile/workout/synced-fit-files')).body.data;
  const names: string[] = items.map(({ filename }: { filename: string }) => filename);
  expect(names).toContain(`igpsport-${ofComputer?.split('/').at(-1)}`);
  const kinds = names.map((name) => name.split('-')[0]);
  expect(kinds).toEqual(expect.arrayContaining(['recording', 'garmin', 'igpsport']));
  expect(line.sent.some(({ what }) => what.endsWith('/health/ring/records'))).toBe(true);
  const left = [...files.contents.keys()].filter((path) => /\.(pdf|gpx|fit)$/.test(path));
  expect(left).toEqual([]);
});

it('sends no ride twice whose answer the version before it has lost', async () => {
  const phone = await lastYearsPhone('android');
  const user = createUser(phone);
  const rides = JSON.parse(
    phone.kept.stores.get('recording-storage')?.get('recording_sessions') ?? '',
  );
  const [{ id, startedAt }] = rides;
  const samples = [{ t: 1 }, { t: RIDDEN, distance: 28_800 }];
  const about = { session_id: id, user_id: 101, started_at: startedAt, sport_type: 'cycling' };
  const form = new FormData();
  form.append('user_id', '101');
  form.append('payload_gzip', new File([gzipSync(JSON.stringify({ ...about, samples }))], 'ride'));
  await phone.ask('POST', '/mobile/workout/from-recording', form);

  await user.press('tabs.record');
  await user.answer('recorder.unfinished.title', 'recorder.unfinished.later');
  await user.press('recorder.settings');
  await user.press('recorder.savedRecordings');
  await user.press('۱۰ دی');
  await user.press('recordSummary.save');
  // The workout opens, and asks how it felt.
  await user.press('انصراف');
  expect(phone.line.sent.filter(({ what }) => what.endsWith('/from-recording'))).toEqual([]);
});

it('draws the charts that were chosen before', async () => {
  const phone = await lastYearsPhone('android', 'admin');
  const { press, shown } = createUser(phone);
  await press('fab.add');
  await press('tabs.charts');
  await press('لیلا رستمی');
  await press('سارا محمدی');
  const title = wordsOf('charts.library.types.durability.title');
  await shown('The chart', () => phone.screen.texts().includes(title));
});
