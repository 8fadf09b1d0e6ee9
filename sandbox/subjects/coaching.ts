/*
 * Links coaches with athletes, either through a request the other side accepts or by naming an
 * assistant coach. ask records a request and notifies the side that was asked; answer closes it,
 * notifies the one who asked and, on acceptance, rewrites the links. Both kinds of link share
 * store.links: assistant is null for the main coach and holds the permissions of a helper. Code
 * that reads or removes links must therefore mind which kind it means.
 */
import { type CoachLink, fullName, type Permissions, type Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { flag, record, requiredNumber, text } from '../http/fields.ts';
import { demand, forbidden, notFound, Problem } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { type CoachRequest, coachRequests } from './coachRequests.ts';
import { addNotice } from './notices.ts';

// The app recognises this refusal by its words and then offers to change the coach.
const HAS_COACH = 'شما مربی دارید؛ برای تغییر مربی تأیید کنید.';

const findPerson = (c: Call, mobile: string | null, role: Person['role']) => {
  // The number must be 09 and nine more digits, eleven in all. Someone found with another role is
  // reported like nobody at all, as null.
  demand({ mobile: /^09\d{9}$/.test(mobile ?? '') || 'شماره موبایل معتبر نیست.' });
  const found = [...c.var.store.people.values()].find((each) => each.mobile === mobile);
  return found?.role === role ? found : null;
};

/**
 * athletes_count takes in every link of the coach, those as an assistant included.
 */
const coachCard = (store: Store, coach: Person) => ({
  id: coach.id,
  full_name: fullName(coach),
  mobile: coach.mobile,
  email: coach.email,
  profile_image: coach.profile_image,
  coach_logo: coach.coach_logo,
  athletes_count: store.links.filter((link) => link.coachId === coach.id).length,
});

const require = (c: Call, role: Person['role']) => {
  if (c.var.user.role !== role) throw forbidden();
};

function ask(c: Call, coachId: number, athleteId: number, by: CoachRequest['initiated_by']) {
  const { store } = c.var;
  const replace = flag(bodyOf(c).replace_coach);
  const current = store.coachOf(athleteId);
  // Checked before the replace question, since confirming a change makes no sense when this coach
  // is already the current one.
  if (current?.coachId === coachId) throw new Problem(422, 'این ارتباط از قبل برقرار است.');
  if (current && !replace) throw new Problem(422, HAS_COACH);
  // Who started it is not compared, so a pending request from either side blocks a second one
  // between the same two people.
  const open = [...coachRequests(store).values()].find(
    (each) => each.coachId === coachId && each.athleteId === athleteId && each.status === 'pending',
  );
  if (open) throw new Problem(422, 'درخواست قبلی هنوز در انتظار پاسخ است.');
  const request: CoachRequest = {
    id: store.newId(),
    coachId,
    athleteId,
    initiated_by: by,
    status: 'pending',
    replace,
  };
  coachRequests(store).set(request.id, request);
  addNotice(store, {
    to: by === 'coach' ? athleteId : coachId,
    about: athleteId,
    type: 'CoachAthleteRequest',
    item: request.id,
    description: 'درخواست مربیگری',
  });
  return ok(c, { request: { id: request.id, status: request.status } });
}

/** The side that was asked answers; accepting ends any earlier coach's link. */
function answer(c: Call, by: CoachRequest['initiated_by'], accept: boolean) {
  const { store, user } = c.var;
  const request = coachRequests(store).get(Number(c.req.param('id')));
  // by names who made the request, so the one asked is the other side. An unknown id and a request
  // meant for someone else get the same refusal.
  const asked = by === 'coach' ? request?.athleteId : request?.coachId;
  if (!request || asked !== user.id || request.initiated_by !== by) throw notFound();
  // A request can be answered once. Without this a second acceptance would rebuild the links
  // again, even after they had changed.
  if (request.status !== 'pending') throw new Problem(422, 'به این درخواست پاسخ داده شده است.');
  request.status = accept ? 'accepted' : 'declined';
  const { athleteId, coachId } = request;
  addNotice(store, {
    to: by === 'coach' ? coachId : athleteId,
    about: athleteId,
    type: 'CoachAthleteRequest',
    item: request.id,
    description: 'درخواست مربیگری',
  });
  if (accept) {
    // Links of other athletes stay, as do this athlete's assistants. What goes is the earlier main
    // coach and any assistant link of the coach now accepted: with A as main coach and B and C
    // assisting, accepting B leaves C and then adds B as main coach. The filter has to run before
    // the push, as it would drop the new link too.
    store.links = store.links.filter(
      (link) => link.athleteId !== athleteId || (link.assistant && link.coachId !== coachId),
    );
    store.links.push({ id: store.newId(), coachId, athleteId, assistant: null });
  }
  return done(c);
}

function readPermissions(value: unknown): Permissions {
  const sent = record(value);
  return {
    view: flag(sent.view),
    edit_workouts: flag(sent.edit_workouts),
    edit_zones: flag(sent.edit_zones),
    edit_events: flag(sent.edit_events),
    manage_athlete: flag(sent.manage_athlete),
  };
}

const NEEDS_COACH = 'برای افزودن مربی کمکی، ابتدا باید مربی اصلی داشته باشید.';

/** An athlete's own coach says who may help, or the athlete who has one. */
function demandAssistants(c: Call, athleteId: number): void {
  const { store, user } = c.var;
  const coach = store.coachOf(athleteId);
  // This comes first so that athletes without a coach learn why they are refused; the next line
  // would let them through, since they are themselves on its list. Past it, only the athlete, the
  // coach from coachOf and admins remain.
  if (user.id === athleteId && !coach) throw new Problem(422, NEEDS_COACH);
  if (![athleteId, coach?.coachId].includes(user.id) && user.role !== 'admin') throw forbidden();
}

const RECOMMENDED = 10;

export function coachingRoutes(app: App) {
  const account = '/api/v1/mobile/account';
  const athlete = '/api/v1/mobile/athlete';

  app.post(`${account}/find-athlete-by-mobile`, (c) => {
    require(c, 'coach');
    const found = findPerson(c, text(bodyOf(c).mobile), 'athlete');
    return ok(c, {
      athlete: found && {
        id: found.id,
        full_name: fullName(found),
        mobile: found.mobile,
        profile_image: found.profile_image,
        is_coached: c.var.store.coachOf(found.id) !== undefined,
      },
    });
  });

  app.post(`${account}/send-coach-request`, (c) => {
    require(c, 'coach');
    const found = c.var.store.people.get(requiredNumber(bodyOf(c), 'athlete_id'));
    if (found?.role !== 'athlete') throw notFound();
    return ask(c, c.var.user.id, found.id, 'coach');
  });

  app.post(`${account}/remove-athlete/:id`, (c) => {
    const { store, user } = c.var;
    const id = Number(c.req.param('id'));
    // The caller's own link is the proof of their right, so no role is checked. An assistant can
    // leave an athlete in this way too.
    const link = store.links.find((each) => each.coachId === user.id && each.athleteId === id);
    if (!link) throw notFound();
    store.links = store.links.filter((each) => each !== link);
    return done(c);
  });

  app.get(`${athlete}/recommended-coaches`, (c) => {
    // Coaches are ranked by their number of links, largest first, and cut to RECOMMENDED only
    // after sorting.
    const coaches = [...c.var.store.people.values()]
      .filter((each) => each.role === 'coach')
      .map((each) => coachCard(c.var.store, each))
      .sort((one, other) => other.athletes_count - one.athletes_count);
    return ok(c, { coaches: coaches.slice(0, RECOMMENDED) });
  });

  app.post(`${athlete}/find-coach-by-mobile`, (c) => {
    const found = findPerson(c, text(bodyOf(c).mobile), 'coach');
    return ok(c, { coach: found && coachCard(c.var.store, found) });
  });

  app.post(`${athlete}/send-coach-request`, (c) => {
    require(c, 'athlete');
    const found = c.var.store.people.get(requiredNumber(bodyOf(c), 'coach_id'));
    if (found?.role !== 'coach') throw notFound();
    return ask(c, found.id, c.var.user.id, 'athlete');
  });

  // An athlete answers what a coach asked, and the other way round.
  const sides = [
    [athlete, 'coach'],
    [account, 'athlete'],
  ] as const;
  // Registers accept and decline for both sides with one handler; the pair fixes whose requests
  // each path can answer.
  for (const [path, by] of sides) {
    const request = `${path}/notifications/coach-request/:id`;
    app.post(`${request}/accept`, (c) => answer(c, by, true));
    app.post(`${request}/decline`, (c) => answer(c, by, false));
  }

  app.get(`${account}/search-assistant-coach`, (c) => {
    const found = findPerson(c, c.req.query('mobile') ?? null, 'coach');
    return ok(c, { coach: found && coachCard(c.var.store, found) });
  });

  const assignment = (store: Store, link: CoachLink) => {
    const coach = store.people.get(link.coachId);
    return {
      id: link.id,
      athlete_id: link.athleteId,
      coach_id: link.coachId,
      coach: coach && coachCard(store, coach),
      permissions: link.assistant,
    };
  };

  app.get(`${account}/assistant-assignments/athlete/:id`, (c) => {
    const { id } = subject(c, c.req.param('id'));
    // The main coach's link has a null assistant and so does not appear among the assignments.
    const links = c.var.store.links.filter((link) => link.athleteId === id && link.assistant);
    return ok(c, { assignments: links.map((link) => assignment(c.var.store, link)) });
  });

  app.post(`${account}/assistant-assignments`, (c) => {
    const { store } = c.var;
    const fields = bodyOf(c);
    const { id: athleteId } = subject(c, requiredNumber(fields, 'athlete_id'));
    const coachId = requiredNumber(fields, 'assistant_coach_id');
    // subject settles whether the caller may deal with this athlete, but choosing helpers takes
    // more, so both checks come before the link is made.
    demandAssistants(c, athleteId);
    // The person must be a coach without any link to this athlete. That rules out adding an
    // assistant twice, and also making the main coach their own helper.
    demand({
      assistant_coach_id:
        (store.people.get(coachId)?.role === 'coach' &&
          !store.links.some((link) => link.coachId === coachId && link.athleteId === athleteId)) ||
        'این مربی را نمی‌توان اضافه کرد.',
    });
    const assistant = readPermissions(fields.permissions);
    const link: CoachLink = { id: store.newId(), coachId, athleteId, assistant };
    store.links.push(link);
    return ok(c, { assignment: assignment(store, link) });
  });

  app.delete(`${account}/assistant-assignments/:id`, (c) => {
    const { store } = c.var;
    const id = Number(c.req.param('id'));
    // Requiring assistant keeps this route from removing a main coach: the id of such a link is
    // answered with not found. The link has to be found first, because only it tells which athlete
    // the permission check is about.
    const link = store.links.find((each) => each.id === id && each.assistant);
    if (!link) throw notFound();
    demandAssistants(c, link.athleteId);
    store.links = store.links.filter((each) => each !== link);
    return done(c);
  });
}
