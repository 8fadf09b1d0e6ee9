/*
 * Puts the Persian texts of seventeen subjects into one default array. Unlike the first Persian
 * texts, which texts.ts imports statically, these are behind a dynamic import.
 */
import analysis from './analysis/fa.json';
import assistant from './assistant/fa.json';
import calendar from './calendar/fa.json';
import charts from './charts/fa.json';
import devices from './devices/fa.json';
import entries from './entries/fa.json';
import home from './home/fa.json';
import library from './library/fa.json';
import notifications from './notifications/fa.json';
import plan from './plan/fa.json';
import planning from './planning/fa.json';
import recording from './recording/fa.json';
import records from './records/fa.json';
import settings from './settings/fa.json';
import wellness from './wellness/fa.json';
import workout from './workout/fa.json';
import zones from './zones/fa.json';

/**
 * Stands in the order of the imports, which makes a forgotten subject easy to spot.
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
