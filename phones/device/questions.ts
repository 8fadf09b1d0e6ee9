import type { Presence } from './presence.ts';
import type { Fail, System } from './system.ts';

const GLANCE_MS = 400;

/** What the system asks the user: it lies over the app until it is answered. */
export interface Question {
  name: string;
  answers: Record<string, () => void>;
}
export type Questions = ReturnType<typeof createQuestions>;

export function createQuestions(system: System, presence: Presence, fail: Fail) {
  const open: Question[] = [];

  /** Puts a question, whose answers do what belongs to them. */
  function put(name: string, answers: Record<string, () => void>): Question {
    const question: Question = { name, answers: {} };
    for (const [answer, run] of Object.entries(answers)) {
      question.answers[answer] = () => {
        withdraw(question);
        run();
      };
    }
    open.push(question);
    return question;
  }
  const withdraw = (question: Question) => {
    open.splice(open.indexOf(question), 1);
  };
  function choose<Answer>(name: string, answers: Record<string, () => Answer>) {
    if (open.some((each) => each.name === name)) fail(`The app asks twice at once: ${name}`);
    return new Promise<() => Answer>((resolve) => {
      const choices = Object.entries(answers).map(([key, value]) => [key, () => resolve(value)]);
      put(name, Object.fromEntries(choices));
    });
  }

  return {
    open,
    put,
    withdraw,
    /** In a view of the system that belongs to the app. Gives what answers. */
    choose,
    /** Android opens and closes one of its own windows; a phone that is locked meanwhile keeps it. */
    async glance(name: string): Promise<void> {
      presence.cover(name);
      await new Promise((done) => void setTimeout(done, GLANCE_MS));
      presence.uncover(name);
      await presence.returned();
    },
    /** In a window of the system's own. Android's takes the app out of front until it is answered. */
    async ask<Answer>(name: string, answers: Record<string, () => Answer>): Promise<Answer> {
      const answer = choose(name, answers);
      if (system === 'ios') {
        presence.noteQuestion(true);
        const value = await answer;
        // The script hears the answer before the app is active again.
        setTimeout(() => presence.noteQuestion(false), GLANCE_MS);
        return value();
      }
      presence.cover(name);
      const value = await answer;
      presence.uncover(name);
      await presence.returned();
      return value();
    },
  };
}
