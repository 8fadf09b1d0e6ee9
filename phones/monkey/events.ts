import type { Line } from '../device/line.ts';
import type { User } from '../user.ts';

export interface Step {
  name: string;
  take: () => unknown;
}

const AWAY_MS = [1000, 60_000, 3_600_000, 86_400_000];
const ANSWERS_MS = [50, 300, 3000, 20_000];
const ZONES = ['Europe/Berlin', 'Asia/Tokyo', 'America/Los_Angeles', 'Asia/Tehran'];
/** What notifications lead to that are pressed. */
const MESSAGES = [
  ...[{ screen: 'notifications' }, { type: 'event' }, { type: 'promo' }],
  ...[
    { type: 'workout', workout_id: '1' },
    { type: 'workout', workout_id: '901' },
  ],
];

/** What happens to a phone beside the touches, and how often in a hundred steps. */
export function createEvents(user: User, one: <Item>(list: readonly Item[]) => Item) {
  const { phone, button } = user;
  const { line, air, sky, settings } = phone;

  const away = (ms: number): Step => ({ name: `away for ${ms} ms`, take: () => user.putAway(ms) });
  const message = (): Step => {
    const payload = one(MESSAGES);
    return {
      name: `press the message ${JSON.stringify(payload)}`,
      take: () => user.pressMessage(payload),
    };
  };
  const android = Number(phone.system === 'android');
  const news = { messageId: 'news', data: { title: 'XELTO', type: 'event' } };
  const receive = (): Step => ({ name: 'a message comes', take: () => phone.tray.receive(news) });
  const receiveAlone = (): Step => ({
    name: 'a message comes for an app that was ended, which is opened then',
    async take() {
      phone.receiveAlone(news);
      await phone.pass(5000);
      phone.open();
    },
  });
  const switchLine = (): Step => ({
    name: line.on ? 'lose the line' : 'have a line again',
    take: () => user.switchLine(!line.on),
  });
  const serverIs = (mood: Line['mood']): Step => ({
    name: `the server ${mood === 'well' ? 'is well' : mood}`,
    take() {
      line.mood = mood;
    },
  });
  const answersTake = (ms: number): Step => ({
    name: `answers take up to ${ms} ms`,
    take() {
      line.answerMs = ms;
    },
  });
  const fly = (): Step => {
    const zone = one(ZONES);
    return {
      name: `fly to ${zone}`,
      take() {
        settings.zone = zone;
        return user.putAway(18_000_000);
      },
    };
  };
  const ride = (): Step => ({
    name: 'press what belongs to a ride',
    take() {
      const keys = ['recorder.end.save', 'recorder.finish', 'recorder.pause', 'recorder.start'];
      const next = [...keys, 'tabs.record'].map(button).find(Boolean);
      if (next) user.tap(next);
    },
  });
  const switchRadio = (): Step => ({
    name: `switch Bluetooth ${air.on ? 'off' : 'on'}`,
    take: () => air.switch(!air.on),
  });
  const switchPlaces = (): Step => ({
    name: `switch location ${sky.on ? 'off' : 'on'}`,
    take() {
      sky.on = !sky.on;
    },
  });

  return {
    ...{ away, message, switchLine, serverIs, answersTake },
    all: (): [often: number, step: () => Step][] => [
      [1.5, () => away(one(AWAY_MS))],
      [1, switchLine],
      [0.2, () => ({ name: 'open the app anew', take: phone.restart })],
      [0.3, message],
      [0.2 * android, receive],
      [0.1 * android, receiveAlone],
      [0.3, () => answersTake(one(ANSWERS_MS))],
      [0.3, () => serverIs(one(['fails', 'loses', 'refuses the session']))],
      [0.3, fly],
      // One that has begun keeps its screen, and comes to its end.
      [sky.isFollowed ? 8 : 0.5, ride],
      [0.3, switchRadio],
      [0.3, switchPlaces],
    ],
  };
}
