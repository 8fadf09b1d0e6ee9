import type { WorkoutTypeName } from '#/backend/catalogues/workoutTypes';
import type { Id } from '#/backend/types';
import { sportWithId } from '#/workout-model/sports/sportOf';

interface SportColor {
  color: string;
  /** For icons in the dark theme, where the colour itself would be too dark. */
  dark?: string;
}

/** The colours of the sports. */
const IconNames: Readonly<Record<WorkoutTypeName, SportColor>> = {
  Bike: { color: '#56197f', dark: '#C59AE9' },
  Strength: { color: '#51164c', dark: '#DB9BD2' },
  Run: { color: '#185165', dark: '#7EC8E0' },
  Walk: { color: '#ab9f05', dark: '#D9D267' },
  Swim: { color: '#087fb3', dark: '#62C6F1' },
  Brick: { color: '#851b41', dark: '#EB91B1' },
  Crosstrain: { color: '#cd316a', dark: '#F58CB2' },
  Race: { color: '#1a5063' },
  'Day Off': { color: '#85969d' },
  'Mountain Bike': { color: '#b36800', dark: '#E9AD51' },
  Custom: { color: '#8c1094', dark: '#DDA0E4' },
  'XC-Ski': { color: '#d16039', dark: '#F0A083' },
  Rowing: { color: '#19acd7' },
  Other: { color: '#8c1094', dark: '#DDA0E4' },
};

const OTHER_SPORT: SportColor = { color: '#ab9f05', dark: '#D9D267' };

/** The colours of a sport's badge: its fill is the colour itself, thinned out. */
export function sportBadge(typeId: Id, dark: boolean) {
  const type = sportWithId(typeId);
  const sport = type ? IconNames[type] : OTHER_SPORT;
  return {
    icon: (dark && sport.dark) || sport.color,
    fill: `${sport.color}${dark ? '40' : '20'}`,
  };
}
