import { expect, it } from 'vitest';
import { signedIn, type User } from './user.ts';

interface Message {
  messageId: string;
  data: Record<string, string>;
}

it.each<[string, (user: User, message: Message) => unknown, (user: User) => unknown]>([
  ['in front', ({ phone }, message) => phone.tray.receive(message), () => {}],
  [
    'behind the lock',
    async ({ phone, lock, wait }, message) => {
      lock();
      await wait(3_600_000);
      phone.tray.receive(message);
    },
    ({ unlock }) => unlock(),
  ],
  [
    'that was ended',
    ({ phone }, message) => phone.receiveAlone(message),
    ({ phone }) => phone.open(),
  ],
])('shows a message once to an app %s, and opens its workout', async (_, receive, comeBack) => {
  const user = await signedIn('android');
  const { phone, wait, shown, button } = user;
  const { items } = (await phone.ask('GET', '/mobile/workout/synced-fit-files')).body.data;
  const ids = items.map((row: { workout_id: number | null }) => row.workout_id);
  const about = { type: 'workout', workout_id: String(ids.find(Boolean)) };
  await receive(user, { messageId: 'm1', data: { title: 'Coach', body: 'Well done', ...about } });
  await wait(5000);
  const notices = [...phone.tray.shown.values()];
  expect(notices).toMatchObject([{ request: { content: { title: 'Coach', body: 'Well done' } } }]);
  phone.tray.press();
  await comeBack(user);
  await shown("The workout's menu", () => button('native.n9c1d6d71c9b1'));
});

it('shows nobody what was meant for the user before', async () => {
  const user = await signedIn('android');
  const { phone, wait, putAway, field, shown, signIn } = user;
  const news = (messageId: string) => ({ messageId, data: { title: 'Coach', type: 'note' } });
  phone.tray.receive(news('first'));
  phone.line.mood = 'refuses the session';
  await putAway(60_000);
  await shown('The sign-in', () => field('native.ncc9ee50d286c'));
  phone.tray.receive(news('second'));
  await wait(3000);
  phone.receiveAlone(news('third'));
  await wait(3000);
  expect([...phone.tray.shown.keys()]).toEqual([]);
  phone.open();
  phone.line.mood = 'well';
  await signIn('coach');
  await wait(5000);
  phone.receiveAlone(news('fourth'));
  await wait(3000);
  expect([...phone.tray.shown.keys()]).toEqual(['fourth']);
});
