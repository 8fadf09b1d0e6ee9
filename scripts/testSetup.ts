import { format } from 'node:util';
import { afterEach, vi } from 'vitest';

/** What these say is nothing that a test or the app could mend. */
const idle = [
  // Phones need it; react-native-web leaves it out, and its pages run left to right anyway.
  'Invalid style property of "direction"',
  // Links and the stored place in the app know both the tab and its first screen by this name.
  'Found screens with the same name nested inside one another. Check:\n\nTab > setting, Tab > setting > setting\n',
];

// React warns of updates that a test doesn't await. Testing Library sets this with each thing that
// a test does: what follows at once always warns. Whether a later update, from a timer or a server,
// still meets the test depends on how busy the machine is, so it counts for nothing.
let awaitsUpdates = true;
let atOnce = true;
const { nextTick } = process;
Object.defineProperty(globalThis, 'IS_REACT_ACT_ENVIRONMENT', {
  configurable: true,
  get: () => awaitsUpdates,
  set(awaits: boolean) {
    awaitsUpdates = awaits;
    atOnce = true;
    nextTick(() => {
      atOnce = false;
    });
  },
});

/** The system says once whether to move less, to whichever test is the first to draw something. */
const isAnswerOfSystem = () => new Error().stack?.includes('design/motion/reducedMotion.ts');

function isLateUpdate(message: string): boolean {
  if (!/(wrapped in|to support) act\(/.test(message)) return false;
  // What it leads to is no doing of the test either.
  if (atOnce && isAnswerOfSystem()) atOnce = false;
  return !atOnce;
}

const heard: Error[] = [];

for (const level of ['warn', 'error'] as const) {
  console[level] = (...args: unknown[]) => {
    const message = format(...args);
    if (idle.some((start) => message.startsWith(start)) || isLateUpdate(message)) return;
    heard.push(new Error(`The console got: ${message}`));
  };
}

// A test that expects a message takes it with a spy on the console.
afterEach(() => {
  const [first] = heard.splice(0);
  if (first) throw first;
});

// A busy machine may take long over what a test waits for. As everywhere, it goes on as soon as that is there.
const { waitFor } = vi;
vi.waitFor = (look, options) =>
  waitFor(look, typeof options === 'number' ? options : { timeout: 10_000, ...options });
