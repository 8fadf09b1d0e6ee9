import { expect, it } from 'vitest';
import { samplePeers } from '../../sandbox/radio/peers.ts';
import { chanceOf } from '../device/chance.ts';
import type { System } from '../device/system.ts';
import { takePhone } from '../phone.ts';
import { createUser, type Role, type User } from '../user.ts';
import { createChooser } from './chooser.ts';
import { createWatch } from './watch.ts';

/** The same seed gives the same run. */
const SEED = Number(process.env.SEED ?? 1);
const STEPS = Number(process.env.STEPS ?? 150);
/** On a busy machine. */
const LONGEST_MS = 1000 * Math.max(STEPS, 120);

/** Android's way back ends outside the app, wherever the user is. */
async function demandWayOut({ phone, back, wait, fault }: User): Promise<void> {
  const { questions, timesLeft } = phone;
  const before = timesLeft();
  for (let tries = 0; tries < 40; tries += 1) {
    // A ride that is recorded keeps its screen.
    if (phone.sky.isFollowed) return;
    const answers = Object.values(questions.open.at(-1)?.answers ?? {});
    const answer = answers[(tries >> 1) % answers.length];
    if (answer) answer();
    else await back();
    await wait(700);
    if (timesLeft() > before) return;
  }
  throw fault('The way back never leads out');
}

it.each([
  ['android', 'athlete'],
  ['ios', 'athlete'],
  ['android', 'coach'],
  ['ios', 'coach'],
] as [System, Role][])(
  'finds nothing wrong on %s as %s',
  async (system, role) => {
    const user = createUser(await takePhone(system, { isNew: true, seed: SEED }));
    const { phone, wait, field, button, signIn } = user;
    phone.air.peers.push(...samplePeers());
    const { choose, pause } = createChooser(user, role, chanceOf(SEED));
    const look = createWatch(user);
    const taken: string[] = [];
    const isSignedOut = () =>
      phone.questions.open.length === 0 &&
      field('native.ncc9ee50d286c') &&
      button('passwordRecovery.open');
    try {
      while (taken.length < STEPS) {
        const { name, take } = choose();
        const ms = pause();
        taken.push(`${name}, ${ms} ms`);
        await take();
        await wait(ms);
        await look(taken.length);
        if (taken.length % 4 === 0 && phone.line.isWell() && isSignedOut()) await signIn(role);
        const isTurn = system === 'android' && taken.length % 60 === 0;
        if (isTurn && phone.line.isWell()) await demandWayOut(user);
      }
    } catch (error) {
      const steps = taken.map((step, at) => `${at + 1}. ${step}`).join('\n');
      expect.fail(`${(error as Error).message}\n\nIt came by these steps:\n${steps}`);
    }
  },
  LONGEST_MS,
);
