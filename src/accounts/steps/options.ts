/*
 * Lists the choices that the sign-up offers, as plain data, together with the pictures for them.
 * The steps map over these lists, so their order is the order on screen. Labels, helps and figures
 * are text keys to be passed through `t`, not words to show as they are.
 */
import coachPicture from '#/assets/Images/onboarding_coach_v2.webp';
import cyclistPicture from '#/assets/Images/onboarding_cyclist_v2.webp';
import goalPicture from '#/assets/Images/onboarding_goal_hero_branded_v3.webp';
import runnerPicture from '#/assets/Images/onboarding_runner_v2.webp';
import swimmerPicture from '#/assets/Images/onboarding_swimmer_v2.webp';

/**
 * Gathered under one name because pictures are shared: the runner serves both a role and a sport.
 */
export const pictures = {
  runner: runnerPicture,
  cyclist: cyclistPicture,
  swimmer: swimmerPicture,
  coach: coachPicture,
  goal: goalPicture,
};

/**
 * `RoleStep` stores the key in `state.role`, and `SportStep` compares that with `COACH`, so a key
 * can't be changed here alone. `as const` keeps the keys as literal types instead of plain
 * strings.
 */
export const SIGNUP_ROLE_OPTIONS = [
  {
    key: '2',
    picture: pictures.runner,
    icon: 'mci/run-fast',
    label: 'native.n0a12fb4ffc71',
    help: 'native.n9b22a8ac0b66',
    figures: 'native.nb8708658cecc',
  },
  {
    key: '3',
    picture: pictures.coach,
    icon: 'mci/account-supervisor-outline',
    label: 'native.nfe93eedd4e6f',
    help: 'native.n872b2e87fcb6',
    figures: 'native.nc642ded89c5f',
  },
] as const;

/**
 * The key also selects the entry in `raised` of `SportStep`. Each figure doubles as the React key
 * of its pill, so it must not occur twice in one sport.
 */
export const SIGNUP_SPORT_OPTIONS = [
  {
    key: 'runner',
    picture: pictures.runner,
    icon: 'mci/run-fast',
    label: 'signUp.runner',
    figures: ['signUp.runnerWeek', 'signUp.runnerPace'],
  },
  {
    key: 'cyclist',
    picture: pictures.cyclist,
    icon: 'mci/bike-fast',
    label: 'signUp.cyclist',
    figures: ['signUp.cyclistWeek', 'signUp.cyclistFtp'],
  },
  {
    key: 'swimmer',
    picture: pictures.swimmer,
    icon: 'mci/swim',
    label: 'signUp.swimmer',
    figures: ['signUp.swimmerWeek', 'signUp.swimmerCss'],
  },
] as const;

/**
 * These have no picture of their own; `GoalStep` lays its list over a single backdrop.
 */
export const SIGNUP_GOAL_OPTIONS = [
  {
    key: 'performance',
    icon: 'mci/chart-timeline-variant-shimmer',
    label: 'signUp.performance',
    help: 'signUp.performanceHelp',
  },
  {
    key: 'race',
    icon: 'mci/trophy-outline',
    label: 'signUp.race',
    help: 'signUp.raceHelp',
  },
  {
    key: 'consistency',
    icon: 'mci/heart-pulse',
    label: 'signUp.consistency',
    help: 'signUp.consistencyHelp',
  },
] as const;

export const SIGNUP_EXPERIENCE_OPTIONS = [
  {
    key: 'new',
    icon: 'mci/sprout-outline',
    label: 'signUp.new',
    help: 'signUp.newHelp',
  },
  {
    key: 'consistent',
    icon: 'mci/calendar-check-outline',
    label: 'signUp.consistent',
    help: 'signUp.consistentHelp',
  },
  {
    key: 'advanced',
    icon: 'mci/lightning-bolt-outline',
    label: 'signUp.advanced',
    help: 'signUp.advancedHelp',
  },
] as const;
