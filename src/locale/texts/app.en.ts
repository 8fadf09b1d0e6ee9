/*
 * Bundles the English JSON of the same seventeen subjects as its Arabic and Persian counterparts,
 * in one default array. The type of this module also goes into AllTexts, from which TextKey is
 * derived.
 */
import analysis from './analysis/en.json';
import assistant from './assistant/en.json';
import calendar from './calendar/en.json';
import charts from './charts/en.json';
import devices from './devices/en.json';
import entries from './entries/en.json';
import home from './home/en.json';
import library from './library/en.json';
import notifications from './notifications/en.json';
import plan from './plan/en.json';
import planning from './planning/en.json';
import recording from './recording/en.json';
import records from './records/en.json';
import settings from './settings/en.json';
import wellness from './wellness/en.json';
import workout from './workout/en.json';
import zones from './zones/en.json';

/**
 * The sign-up texts are not among these, as they have a tier of their own.
 */
export default [
  analysis,
  assistant,
  calendar,
  charts,
  devices,
  entries,
  home,
  library,
  notifications,
  plan,
  planning,
  recording,
  records,
  settings,
  wellness,
  workout,
  zones,
];
