import { formOfScreen, workoutOfScreen } from './openedAgain';
import type { ScreenName } from './routeParams';

interface ScreenOptions {
  /**
   * What a screen is about, by the params it is opened with. Where it is about something else than the
   * one of its kind that is open, it lies on that one; otherwise it takes its place.
   */
  getId?: (route: { params?: object }) => string | undefined;
  /** Opened again, it begins anew, unless something typed would go. */
  beginsAnew?: boolean;
  /** Nothing holds up the way there: a session that has ended waits for no answer. */
  signedOut?: boolean;
}

const form: ScreenOptions = { getId: formOfScreen, beginsAnew: true };

const options: Partial<Record<ScreenName | 'splash' | 'loginRegister', ScreenOptions>> = {
  splash: { signedOut: true },
  loginRegister: { signedOut: true },
  workout: { getId: workoutOfScreen },
  comment: { getId: workoutOfScreen },
  add: form,
  workoutForm: form,
  eventForm: form,
  metricForm: form,
  textForm: form,
};

/** What sets a screen apart on the ways to it. */
export const screenOptions = new Map<string, ScreenOptions>(Object.entries(options));
