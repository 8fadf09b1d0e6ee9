/*
 * Changes a person's stored details, training thresholds, pictures and locale. The routes with an
 * id resolve it under the manage_athlete permission, and those that take a body check it before
 * anything is written. The person object from the store is then changed in place, so the record
 * sent back is built from the new values. The locale route takes no id and works on the signed-in
 * user.
 */
import type { Person } from '../data/people.ts';
import { day, file, number, requiredText, text } from '../http/fields.ts';
import { demand } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { publish } from './files.ts';
import { userRecord } from './userRecords.ts';

const IMAGE = /^image\/(jpeg|png|webp|gif)$/;

const person = (c: Call) => subject(c, c.req.param('id'), 'manage_athlete');

/**
 * Checks the type before publishing, so a missing file or a type outside the four is answered with
 * the message and nothing is published.
 */
function image(c: Call): string {
  const sent = file(bodyOf(c).image);
  demand({ image: (sent && IMAGE.test(sent.type)) || 'یک تصویر انتخاب کنید.' });
  return sent ? publish(c, sent) : '';
}

/**
 * Maps the names a body may use to the names the store takes. Two spellings lead to lt_hr; if both
 * are sent, the later entry here, lthr, wins.
 */
const THRESHOLDS = {
  ftp: 'ftp',
  lt_hr: 'lt_hr',
  lthr: 'lt_hr',
  max_hr: 'max_hr',
  rest_hr: 'rest_hr',
};

export function accountRoutes(app: App) {
  const path = '/api/v1/mobile';

  app.patch(`${path}/user/:id{[0-9]+}`, (c) => {
    const who = person(c);
    const fields = bodyOf(c);
    const email = text(fields.email);
    const gender = number(fields.gender);
    // A null or missing birthday passes, but one that is given and can't be read as a day is
    // refused instead of being skipped.
    demand({
      email: email === null || /^\S+@\S+\.\S+$/.test(email) || 'ایمیل معتبر نیست.',
      birthday: fields.birthday == null || day(fields.birthday) !== null || 'تاریخ معتبر نیست.',
      gender: gender === null || gender === 1 || gender === 2 || 'جنسیت معتبر نیست.',
    });
    // Fields that are absent or read as null keep their old value. Email goes by its presence in
    // the body instead, so sending it as null clears it.
    const change: Partial<Person> = {
      first_name: text(fields.first_name) ?? who.first_name,
      last_name: text(fields.last_name) ?? who.last_name,
      birthday: day(fields.birthday) ?? who.birthday,
      gender: gender ?? who.gender,
      email: 'email' in fields ? email : who.email,
    };
    Object.assign(who, change);
    return ok(c, { user: userRecord(c.var.store, who) });
  });

  app.patch(`${path}/setting/user/:id{[0-9]+}`, (c) => {
    const who = person(c);
    const fields = bodyOf(c);
    const weight = number(fields.weight);
    demand({
      weight:
        fields.weight == null ||
        (weight !== null && weight > 0 && weight < 500) ||
        'وزن معتبر نیست.',
    });
    who.weight = weight ?? who.weight;
    const changed = Object.entries(THRESHOLDS).flatMap(([sent, name]) => {
      const value = number(fields[sent]);
      // Zero is dropped along with unreadable values: ftp 250 with max_hr 0 changes ftp alone.
      return value ? [[name, value]] : [];
    });
    if (changed.length) c.var.store.setThresholds(who, Object.fromEntries(changed));
    // Called after both writes, and also when weight is all that was sent.
    c.var.store.changed(who.id);
    return ok(c, { user: userRecord(c.var.store, who) });
  });

  app.post(`${path}/account/update-profile-image/:id`, (c) => {
    const who = person(c);
    who.profile_image = image(c);
    return ok(c, { profile_image: who.profile_image });
  });

  app.post(`${path}/account/update-coach-logo/:id`, (c) => {
    const who = person(c);
    who.coach_logo = image(c);
    return ok(c, { coach_logo: who.coach_logo });
  });

  app.post(`${path}/account/delete-profile-image/:id`, (c) => {
    person(c).profile_image = null;
    return done(c);
  });

  app.put(`${path}/account/locale`, (c) => {
    const locale = requiredText(bodyOf(c), 'locale');
    demand({ locale: ['fa', 'ar', 'en'].includes(locale) || 'زبان پشتیبانی نمی‌شود.' });
    c.var.user.locale = locale;
    return ok(c, { locale });
  });
}
