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

  return {
    open,
    put,
    withdraw,
    /** Android opens and closes one of its own windows; a phone that is locked meanwhile keeps it. */
    async glance(name: string): Promise<void> {
      presence.cover(name);
      await new Promise((done) => void setTimeout(done, GLANCE_MS));
      presence.uncover(name);
      await presence.returned();
    },
    /** In a window of Android's own, which takes the app out of front until it is answered. */
    async ask<Answer>(name: string, answers: Record<string, () => Answer>): Promise<Answer> {
      if (open.some((each) => each.name === name)) fail(`The app asks twice at once: ${name}`);
      const answer = new Promise<() => Answer>((resolve) => {
        const choices = Object.entries(answers).map(([key, value]) => [key, () => resolve(value)]);
        put(name, Object.fromEntries(choices));
      });
      if (system === 'ios') return (await answer)();
      presence.cover(name);
      const value = await answer;
      presence.uncover(name);
      await presence.returned();
      return value();
    },
  };
}
