import { expect, it } from 'vitest';
import { resolveCheckinSport } from './checkinSport';

it.each([
  [{ primary_sport_id: 2, sports: ['run'] }, 'swimming'],
  [{ primary_sport: 'run' }, 'running'],
  [{ primary_sport: '', sport_type: { id: 9, persian_name: 'دو و میدانی' } }, 'running'],
  [{ sports: [{ name: 'Cycling' }, { id: 3 }] }, 'multisport'],
  [{ sport_types: [{ title: 'Mountain bike' }, 'دوچرخه سواری', null] }, 'cycling'],
  [{ data: { user: { sport_type: ' Triathlon ' } } }, 'multisport'],
  [{ sport_type_id: 12 }, undefined],
  [null, undefined],
])('reads %j as %s', (profile, sport) => expect(resolveCheckinSport(profile)).toBe(sport));

it('stops looking in a profile that holds itself', () => {
  const profile: Record<string, unknown> = { name: 'x' };
  profile.user = profile;
  expect(resolveCheckinSport(profile)).toBeUndefined();
});
