/*
 * Gathers the Arabic texts of seventeen subjects, from analysis to zones, into one array as the
 * default export. A dynamic import in texts.ts names this module as the "app" tier of ar.
 */
import analysis from './analysis/ar.json';
import assistant from './assistant/ar.json';
import calendar from './calendar/ar.json';
import charts from './charts/ar.json';
import devices from './devices/ar.json';
import entries from './entries/ar.json';
import home from './home/ar.json';
import library from './library/ar.json';
import notifications from './notifications/ar.json';
import plan from './plan/ar.json';
import planning from './planning/ar.json';
import recording from './recording/ar.json';
import records from './records/ar.json';
import settings from './settings/ar.json';
import wellness from './wellness/ar.json';
import workout from './workout/ar.json';
import zones from './zones/ar.json';

/**
 * A new subject needs both an import above and a place here.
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
