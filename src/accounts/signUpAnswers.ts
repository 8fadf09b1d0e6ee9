import { typedNumber } from '#/locale/typedNumber';
import { SHORTEST_PASSWORD } from './entries';

export type SignUpSport = 'runner' | 'cyclist' | 'swimmer';
export type SignUpGoal = 'performance' | 'race' | 'consistency';
export type SignUpExperience = 'new' | 'consistent' | 'advanced';

/** What a new user says about themselves; "" is not chosen yet. */
export interface SignUpAnswers {
  firstName: string;
  lastName: string;
  gender: '' | '1' | '2';
  role: '' | '2' | '3';
  sport: '' | SignUpSport;
  goal: '' | SignUpGoal;
  experience: '' | SignUpExperience;
  weeklyDays: number;
  /** These four as typed. */
  age: string;
  weight: string;
  lthr: string;
  ftp: string;
}

export const COACH = '3';

export const noAnswers: SignUpAnswers = {
  firstName: '',
  lastName: '',
  gender: '',
  role: '',
  sport: '',
  goal: '',
  experience: '',
  weeklyDays: 4,
  age: '',
  weight: '',
  lthr: '',
  ftp: '',
};

const sportTypes: Record<SignUpSport, number> = { runner: 3, cyclist: 1, swimmer: 2 };

const OLDEST = 120;

/** A joiner or a dot alone would be a person without a name. */
const isName = (text: string): boolean => /\p{L}/u.test(text);

export const isPassword = (text: string): boolean => text.trim().length >= SHORTEST_PASSWORD;

export const hasPerson = ({ firstName, lastName, gender }: SignUpAnswers): boolean =>
  isName(firstName) && isName(lastName) && gender !== '';

/** A year of birth is no age. */
export const isAgeTooHigh = (age: string): boolean => Number(typedNumber(age)) > OLDEST;

/** What stays empty isn't sent, nor is a 0, which nobody weighs; what is no number can't be. */
function measure(text: string): number | undefined {
  const number = typedNumber(text);
  return number === null || number === 0 ? undefined : number;
}

const measuresOf = ({ weight, age, lthr, ftp, sport }: SignUpAnswers) => ({
  weight: measure(weight),
  age: measure(age),
  lthr: measure(lthr),
  ftp: sport === 'cyclist' ? measure(ftp) : undefined,
});

export const areMeasuresRight = (answers: SignUpAnswers): boolean =>
  !isAgeTooHigh(answers.age) && !Object.values(measuresOf(answers)).some(Number.isNaN);

/** The fields that the server registers, by its own names and codes. */
export function registrationFields(answers: SignUpAnswers): object {
  const { firstName, lastName, gender, role, sport } = answers;
  return {
    first_name: firstName.trim(),
    last_name: lastName.trim(),
    gender,
    role_id: role,
    ...(role !== COACH && sport && { sport_type_id: sportTypes[sport], ...measuresOf(answers) }),
  };
}
