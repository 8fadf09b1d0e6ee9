/*
 * Lets people in by password or by a code sent to their number, and lets new ones register. Gate
 * holds the codes, proofs and failed tries by mobile number, and the routes share it. A new number
 * goes through send-otp, then login-by-otp, which swaps the code for a proof, and then register,
 * which takes the proof and opens a session. fillProfile serves both register and
 * completeRegister.
 */
import { randomBytes, randomInt } from 'node:crypto';
import { addDays } from '../data/days.ts';
import type { Person, Sport } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { type Fields, number, text } from '../http/fields.ts';
import { demand, Problem, tooMany } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, signedIn } from '../http/session.ts';
import { userRecord } from './userRecords.ts';

/**
 * Gate enforces this wait and the routes tell it to the client, so both must read the same
 * constant.
 */
const RESEND_SECONDS = 60;
const CODE_LIFE_MS = 5 * 60_000;
const WRONG_TRIES = 5;
/**
 * Counted from the latest wrong try, not from the first.
 */
const LOCK_MS = 60_000;

const WRONG_LOGIN = 'شماره موبایل یا رمز عبور درست نیست.';
/**
 * Also the answer to a registration token that does not match.
 */
const WRONG_CODE = 'کد نامعتبر یا منقضی شده است.';
const NO_ACCOUNT = 'حسابی با این شماره پیدا نشد.';

/** One-time codes and failed tries; cleared with the data. */
export class Gate {
  readonly codes = new Map<string, { code: string; sentAt: number }>();
  /**
   * Tokens by mobile number, written by login-by-otp and removed once register has used them.
   */
  readonly proofs = new Map<string, string>();
  /** Nobody registers a number without having typed the code that was sent to it. */
  wantsProof = false;
  /**
   * Passwords and codes for the same number count together, since both go through guard.
   */
  readonly #tries = new Map<string, { count: number; until: number }>();

  /**
   * Asked again 20 seconds after the last code, this throws with 40 seconds to wait. A number
   * without a code starts from 0, so its wait is long over. A new code replaces the old one, which
   * stops working.
   */
  send(mobile: string): string {
    const wait = (this.codes.get(mobile)?.sentAt ?? 0) + RESEND_SECONDS * 1000 - Date.now();
    if (wait > 0) throw tooMany(wait / 1000);
    // Padding keeps four digits: 42 becomes 0042.
    const code = String(randomInt(10_000)).padStart(4, '0');
    this.codes.set(mobile, { code, sentAt: Date.now() });
    return code;
  }

  /**
   * A missing or expired code counts as a wrong try, just like a mistyped one. The right code is
   * deleted at once, so it works a single time.
   */
  redeem(mobile: string, code: string | null): boolean {
    return this.guard(mobile, () => {
      const sent = this.codes.get(mobile);
      if (!sent || sent.code !== code || Date.now() - sent.sentAt > CODE_LIFE_MS) return false;
      this.codes.delete(mobile);
      return true;
    });
  }

  /** Runs a check of a secret, and refuses to run it after too many wrong ones. */
  guard(mobile: string, check: () => boolean): boolean {
    // The fifth wrong try is still checked, and the sixth is refused if it comes within a minute
    // of it. A refused try neither runs the check nor extends the wait, so a correct code is not
    // used up by it. Once the minute is over, counting starts again from 0.
    const now = Date.now();
    const tries = this.#tries.get(mobile);
    const recent = tries && tries.until > now ? tries : { count: 0, until: 0 };
    if (recent.count >= WRONG_TRIES) throw tooMany((recent.until - now) / 1000);
    if (check()) {
      this.#tries.delete(mobile);
      return true;
    }
    this.#tries.set(mobile, { count: recent.count + 1, until: now + LOCK_MS });
    return false;
  }
}

function mobileOf(fields: Fields): string {
  const mobile = text(fields.mobile) ?? '';
  demand({ mobile: /^09\d{9}$/.test(mobile) || 'لطفاً شماره موبایل معتبر وارد کنید.' });
  return mobile;
}

/** As typed: a blank at its end belongs to it. */
const passwordOf = ({ password }: Fields): string => String(password ?? '');

const accountOf = (store: Store, mobile: string) =>
  [...store.people.values()].find((person) => person.mobile === mobile);

// The sign-up form counts an athlete as 2 and a coach as 3.
const FORM_ROLES: Record<string, 'athlete' | 'coach'> = { '2': 'athlete', '3': 'coach' };
const FORM_SPORTS: Record<string, Sport> = { '1': 'bike', '2': 'swim', '3': 'run' };

/** Empty or a number that a person can have. */
const fits = (value: unknown, most: number): boolean => {
  // Text that is not a number counts as 0 and fails, while an empty field passes.
  const read = number(value) ?? 0;
  return text(value) === null || (read > 0 && read <= most);
};

/**
 * All fields are checked before the first one is written, so a refused form leaves the person as
 * it was. Only an athlete has to choose a sport; empty optional fields keep what the person
 * already had.
 */
function fillProfile(c: Call, person: Person, fields: Fields): void {
  const role = FORM_ROLES[text(fields.role_id) ?? ''];
  const gender = number(fields.gender);
  const sport = FORM_SPORTS[text(fields.sport_type_id) ?? ''];
  const firstName = text(fields.first_name);
  const lastName = text(fields.last_name);
  demand({
    first_name: firstName !== null || 'نام را وارد کنید.',
    last_name: lastName !== null || 'نام خانوادگی را وارد کنید.',
    gender: gender === 1 || gender === 2 || 'جنسیت را انتخاب کنید.',
    role_id: role !== undefined || 'نقش را انتخاب کنید.',
    sport_type_id: role !== 'athlete' || sport !== undefined || 'رشته را انتخاب کنید.',
    weight: fits(fields.weight, 500) || 'وزن معتبر نیست.',
    age: fits(fields.age, 120) || 'سن معتبر نیست.',
    lthr: fits(fields.lthr, 250) || 'ضربان آستانه معتبر نیست.',
    ftp: fits(fields.ftp, 2000) || 'FTP معتبر نیست.',
  });
  // Only the age is asked for, so the birthday is an estimate: 40 years become 14610 days before
  // today.
  const age = number(fields.age);
  Object.assign(person, {
    first_name: firstName,
    last_name: lastName,
    gender,
    role,
    sport: sport ?? person.sport,
    weight: number(fields.weight) ?? person.weight,
    birthday: age ? addDays(c.var.store.today, -Math.round(age * 365.25)) : person.birthday,
    is_register_completed: true,
  });
  const ftp = number(fields.ftp);
  const lt_hr = number(fields.lthr);
  // Leaves out what was not filled in, so that no empty threshold is passed on.
  const known = { ...(ftp && { ftp }), ...(lt_hr && { lt_hr }) };
  if (role === 'athlete') c.var.store.setThresholds(person, known);
}

/**
 * The gate comes as a function and is asked for at each use, so a new Gate takes effect without
 * registering the routes again.
 */
export function signInRoutes(
  app: App,
  gate: () => Gate,
  onCode: (mobile: string, code: string) => void,
) {
  const welcome = (c: Call, person: Person) =>
    ok(c, {
      registration_required: false,
      mobile: person.mobile,
      token: c.var.sessions.open(person.id),
      data: { user: userRecord(c.var.store, person) },
    });

  // The gate runs first: when it throws because of the wait, onCode is not called.
  const sendCode = (mobile: string) => onCode(mobile, gate().send(mobile));

  app.post('/api/v1/check-mobile', (c) => {
    const mobile = mobileOf(bodyOf(c));
    return ok(c, { is_user_exists: accountOf(c.var.store, mobile) !== undefined });
  });

  app.post('/api/v1/login-with-password', (c) => {
    const fields = bodyOf(c);
    const mobile = mobileOf(fields);
    const person = accountOf(c.var.store, mobile);
    // For an unknown number the comparison is with undefined and fails, so it counts as a wrong
    // try too.
    const known = gate().guard(mobile, () => person?.password === passwordOf(fields));
    if (!known || !person)
      throw new Problem(422, WRONG_LOGIN, { errors: { password: [WRONG_LOGIN] } });
    return welcome(c, person);
  });

  app.post('/api/v1/send-otp', (c) => {
    sendCode(mobileOf(bodyOf(c)));
    return ok(c, { resend_after: RESEND_SECONDS });
  });

  app.post('/api/v1/login-by-otp', (c) => {
    const fields = bodyOf(c);
    const mobile = mobileOf(fields);
    if (!gate().redeem(mobile, text(fields.otp))) {
      throw new Problem(422, WRONG_CODE, { errors: { otp: [WRONG_CODE] } });
    }
    const person = accountOf(c.var.store, mobile);
    if (person) return welcome(c, person);
    // The code is used up by now, so this token is what shows register that it was typed.
    const proof = randomBytes(16).toString('hex');
    gate().proofs.set(mobile, proof);
    return ok(c, { registration_required: true, mobile, registration_token: proof });
  });

  // One route for two steps: without an otp it sends a code, with one it sets the new password.
  app.post('/api/v1/resetPassword', (c) => {
    const fields = bodyOf(c);
    const mobile = mobileOf(fields);
    const person = accountOf(c.var.store, mobile);
    demand({ mobile: person !== undefined || NO_ACCOUNT });
    if (!person) return done(c);
    if (fields.otp === undefined) {
      sendCode(mobile);
      return ok(c, { resend_after: RESEND_SECONDS });
    }
    const password = passwordOf(fields);
    // Checked before the code is redeemed, so a password that is too short does not cost the code.
    demand({ password: password.length >= 6 || 'رمز عبور باید حداقل ۶ کاراکتر باشد.' });
    if (!gate().redeem(mobile, text(fields.otp))) {
      throw new Problem(422, WRONG_CODE, { errors: { otp: [WRONG_CODE] } });
    }
    person.password = password;
    return ok(c, { user: userRecord(c.var.store, person) });
  });

  app.post('/api/v1/register', (c) => {
    const fields = bodyOf(c);
    const mobile = mobileOf(fields);
    const password = passwordOf(fields);
    const proof = gate().proofs.get(mobile);
    // A token that is sent has to match even when wantsProof is off; only leaving it out is then
    // accepted.
    demand({
      mobile: !accountOf(c.var.store, mobile) || 'این شماره قبلاً ثبت شده است.',
      password: password.trim().length >= 6 || 'رمز عبور باید حداقل ۶ کاراکتر باشد.',
      registration_token:
        (!gate().wantsProof && !fields.registration_token) ||
        (proof !== undefined && fields.registration_token === proof) ||
        WRONG_CODE,
    });
    const person: Person = {
      id: c.var.store.newId(),
      role: 'athlete',
      first_name: '',
      last_name: '',
      mobile,
      password,
      gender: 1,
      birthday: null,
      email: null,
      profile_image: null,
      coach_logo: null,
      is_register_completed: false,
      weight: null,
      sport: 'run',
      connected_apps: {},
      metrics: [],
      locale: 'fa',
    };
    // Comes before the person is stored and the proof deleted, so a refused form leaves no account
    // and can be sent again with the same token.
    fillProfile(c, person, fields);
    c.var.store.people.set(person.id, person);
    gate().proofs.delete(mobile);
    return ok(c, { token: c.var.sessions.open(person.id), user: userRecord(c.var.store, person) });
  });

  app.post('/api/v1/completeRegister', signedIn, (c) => {
    fillProfile(c, c.var.user, bodyOf(c));
    return ok(c, { user: userRecord(c.var.store, c.var.user) });
  });

  app.get('/api/v1/me', signedIn, (c) => ok(c, { user: userRecord(c.var.store, c.var.user) }));
}
