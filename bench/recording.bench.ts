import { createPhone } from '#/recording/engine/phone.fixture';
import { encodeFit } from '#/recording/export/encodeFit';
import { encodeGpx } from '#/recording/export/encodeGpx';
import { type Figure, fastest } from './figure';

const HOURS = 12;
const STORED = 1000;
const MINUTE = 60;

/** A ride with everything that can be measured. */
async function startRide(stored = 0) {
  const phone = createPhone();
  const { engine, storage } = phone.launch();
  for (let at = 0; at < stored; at += 1) {
    const startedAt = new Date(phone.time + at).toISOString();
    const session = { id: `${phone.time + at}_7`, userId: 7, startedAt, sportType: 'cycling' };
    storage.createSession({ ...session, sportType: 'cycling', status: 'uploaded' });
  }
  const id = await engine.start({ userId: 7, sportType: 'cycling', autoLapMeters: 10_000 });
  let metres = 0;
  const ride = (seconds: number) => {
    for (let second = 0; second < seconds; second += 1) {
      phone.pass(1000);
      metres += 9 + (second % 3);
      phone.sendFixes(phone.fixAt(metres % 100_000));
      engine.setHr(140 + (second % 9));
      engine.setPower(200 + (second % 50));
      engine.setCadence(90);
    }
  };
  return { engine, storage, id, ride };
}

export async function bench(): Promise<Figure[]> {
  const { engine, storage, id, ride } = await startRide();
  ride(MINUTE);
  const atFirst = fastest(() => ride(MINUTE));
  ride(HOURS * 3600);
  const atLast = fastest(() => ride(MINUTE));
  const recording = engine.stop();
  const text = JSON.stringify(recording.samples);
  const parsed = fastest(() => JSON.parse(text));

  const flushes = [0, STORED].map(async (stored) => {
    const other = await startRide(stored);
    other.ride(MINUTE);
    return fastest(() => {
      for (let flush = 0; flush < 500; flush += 1) other.engine.checkpoint();
    });
  });
  const [alone = 1, among = 1] = await Promise.all(flushes);

  const against = `of ${HOURS} hours, against parsing its samples as JSON`;
  return [
    {
      name: `a minute of recording in hour ${HOURS}, against the second minute`,
      ratio: atLast / atFirst,
      aim: '≤ 1.5',
    },
    {
      name: `saving beside ${STORED} recordings, against none`,
      ratio: among / alone,
      aim: '≤ 1.5',
    },
    {
      name: `reading a recording ${against}`,
      ratio: fastest(() => storage.getSamples(id)) / parsed,
      aim: '≤ 3',
    },
    {
      name: `a FIT file ${against}`,
      ratio: fastest(() => encodeFit(recording)) / parsed,
      aim: '≤ 0.5',
    },
    {
      name: `a GPX file ${against}`,
      ratio: fastest(() => encodeGpx(recording)) / parsed,
      aim: '≤ 5',
    },
  ];
}
