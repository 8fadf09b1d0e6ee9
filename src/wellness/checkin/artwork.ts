/*
 * Chooses the picture for a check-in from the athlete's sport and, for cyclists, the question
 * being asked. The choice is made as a key first and then looked up, so the key can also be had
 * without the image.
 */
import type { ImageSourcePropType } from 'react-native';
import cycling from '#/assets/Images/daily-checkin/cycling.jpg';
import calm from '#/assets/Images/daily-checkin/cycling-calm.jpg';
import energy from '#/assets/Images/daily-checkin/cycling-energy.jpg';
import soreness from '#/assets/Images/daily-checkin/cycling-soreness.jpg';
import multisport from '#/assets/Images/daily-checkin/multisport.jpg';
import running from '#/assets/Images/daily-checkin/running.jpg';
import swimming from '#/assets/Images/daily-checkin/swimming.jpg';
import type { CheckinSport } from '#/workout-model/sports/checkinSport';
import type { QuestionKey } from './types';

/**
 * The names of sports double as keys here, because checkinArtworkKey returns the sport itself. A
 * new sport therefore needs an entry of the same name.
 */
const pictures = {
  cycling,
  'cycling-energy': energy,
  'cycling-soreness': soreness,
  'cycling-calm': calm,
  swimming,
  running,
  multisport,
} satisfies Record<string, ImageSourcePropType>;

type ArtworkKey = keyof typeof pictures;

/** Cyclists have a picture for each question. */
const ridingPictures: Record<QuestionKey, ArtworkKey> = {
  sleep_quality: 'cycling',
  energy: 'cycling-energy',
  muscle_soreness: 'cycling-soreness',
  mental_stress: 'cycling-calm',
};

/**
 * Running gives 'running' whatever the question, and no sport gives 'multisport'. Cycling with the
 * energy question gives 'cycling-energy', without a question 'cycling-calm'.
 */
export function checkinArtworkKey(
  sport?: CheckinSport | null,
  question?: QuestionKey | null,
): ArtworkKey {
  if (sport !== 'cycling') return sport ?? 'multisport';
  return question ? ridingPictures[question] : 'cycling-calm';
}

export const dailyCheckinArtwork = (
  sport?: CheckinSport | null,
  question?: QuestionKey | null,
): ImageSourcePropType => pictures[checkinArtworkKey(sport, question)];
