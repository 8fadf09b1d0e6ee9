import type { LocaleCode } from './translate';

/** What the languages need of the layers above them: a place for the choice, and somebody to tell. */
interface LocaleHost {
  readChoice(): Promise<unknown>;
  /** Fails when the choice could not be kept. */
  keepChoice(locale: LocaleCode): Promise<void>;
  reportChoice(locale: LocaleCode): Promise<void>;
}

let host: LocaleHost = {
  readChoice: async () => null,
  keepChoice: async () => undefined,
  reportChoice: async () => undefined,
};

/** Handed over before anything asks for a text. */
export function setLocaleHost(next: LocaleHost): void {
  host = next;
}

export const localeHost = (): LocaleHost => host;
