import { now } from '../device/clock.ts';
import { propsOf, type View } from '../device/views.ts';
import type { User } from '../user.ts';

const SETTLES_MS = 2500;
const LOADS_MS = 90_000;
/** Nobody presses the same twice so quickly on purpose. */
const TWICE_MS = 700;

function isBusy(view: View): boolean {
  const props = propsOf(view);
  const state = (props.accessibilityState ?? {}) as { busy?: boolean };
  return /ActivityIndicator/.test(view.name) || state.busy === true || props['aria-busy'] === true;
}

/** Looks for what is wrong after a step, and longer only where something seems to be. */
export function createWatch({ phone, buttons, fault }: User) {
  const { screen, questions, line } = phone;

  async function lasts(isWrong: () => boolean, ms: number): Promise<boolean> {
    for (let waited = 0; isWrong(); waited += 100) {
      if (waited >= ms) return true;
      await phone.pass(100);
    }
    return false;
  }

  let read = 0;
  let troubleAt = 0;
  function demandSingleRequests(): void {
    if (!line.isWell()) troubleAt = now();
    for (const last of line.sent.slice(read)) {
      read += 1;
      const counts = last.what.startsWith('POST') && !last.what.endsWith('/check-mobile');
      if (!counts || last.at - troubleAt < 5000) continue;
      const twin = line.sent
        .slice(0, read - 1)
        .findLast(({ what, told }) => what === last.what && told === last.told);
      if (twin && (twin.status ?? 0) < 400 && last.at - twin.at < TWICE_MS) {
        throw fault(`Sent twice: ${last.what} ${last.told.slice(0, 100)}`);
      }
    }
  }

  return async function look(steps: number): Promise<void> {
    demandSingleRequests();
    const isFree = () => questions.open.length === 0;
    if (await lasts(() => isFree() && buttons().length === 0, LOADS_MS)) {
      throw fault('There is nothing to press');
    }
    // A page inside the app loads by itself; nothing here plays one.
    const hasPage = () => screen.everything().some(({ name }) => /WebView/.test(name));
    const loads = () => isFree() && line.isWell() && screen.views().some(isBusy) && !hasPage();
    if (steps % 10 === 0 && (await lasts(loads, LOADS_MS))) throw fault('It loads for ever');
    const inDisorder = () => [...screen.modals.ghosts(), ...screen.modals.strays()];
    if (await lasts(() => isFree() && inDisorder().length > 0, SETTLES_MS)) {
      throw fault(`Modals out of place: ${inDisorder().join()}`);
    }
  };
}
