import type { Modules } from './nativeObjects.ts';
import type { Presence } from './presence.ts';
import type { Question, Questions } from './questions.ts';

const PRESSED = 'buttonClicked';
const DISMISSED = 'dismissed';
const BUTTONS = { buttonPositive: -1, buttonNegative: -2, buttonNeutral: -3 };

type AndroidAlert = Partial<Record<keyof typeof BUTTONS | 'title', string>>;
type AndroidAnswer = (action: string, button?: number) => void;
interface IPhoneAlert {
  title?: string;
  /** Each has its text under its own number. */
  buttons?: Record<string, string>[];
}

/** React Native's alerts, with a name for each that tells its title. */
export function alertModules(questions: Questions, presence: Presence): Modules {
  let shown: { question: Question; dismiss: () => void } | undefined;

  return {
    AlertManager: {
      alertWithArgs({ title, buttons = [] }: IPhoneAlert, answer: (button: number) => void) {
        // It has no window to stand in, and never comes.
        if (!presence.inFront()) return;
        const answers = buttons
          .flatMap(Object.entries)
          .map(([key, text]) => [text, () => answer(Number(key))]);
        questions.put(`alert: ${title}`, Object.fromEntries(answers));
      },
    },
    DialogManagerAndroid: {
      getConstants: () => ({ buttonClicked: PRESSED, dismissed: DISMISSED, ...BUTTONS }),
      /** One at a time: a second one takes the first one's place. Nobody sees those of an app that isn't in front. */
      showAlert(about: AndroidAlert, _: unknown, answer: AndroidAnswer) {
        if (!presence.inFront()) return;
        if (shown && questions.open.includes(shown.question)) {
          questions.withdraw(shown.question);
          shown.dismiss();
        }
        const answers = Object.entries(BUTTONS).flatMap(([key, button]) => {
          const text = about[key as keyof typeof BUTTONS];
          return text === undefined ? [] : [[text, () => answer(PRESSED, button)]];
        });
        const question = questions.put(`alert: ${about.title}`, Object.fromEntries(answers));
        shown = { question, dismiss: () => answer(DISMISSED) };
      },
    },
  };
}
