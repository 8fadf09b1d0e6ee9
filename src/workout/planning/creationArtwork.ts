import type { ImageSourcePropType } from 'react-native';
import adventure from '#/assets/Images/calendar-events/adventure-v3.jpg';
import general from '#/assets/Images/calendar-events/general-v3.jpg';
import mountainBike from '#/assets/Images/calendar-events/mountain_bike-v3.jpg';
import ocr from '#/assets/Images/calendar-events/ocr-v3.jpg';
import rest from '#/assets/Images/calendar-events/rest-v3.jpg';
import rowing from '#/assets/Images/calendar-events/rowing-v3.jpg';
import running from '#/assets/Images/calendar-events/running-v3.jpg';
import snow from '#/assets/Images/calendar-events/snow-v3.jpg';
import swimming from '#/assets/Images/calendar-events/swimming-v3.jpg';
import triathlon from '#/assets/Images/calendar-events/triathlon-v3.jpg';
import library from '#/assets/Images/section-heroes/library-v1.webp';
import workoutBuilder from '#/assets/Images/section-heroes/workout-builder-v1.webp';

/** By the ids of the workout types. */
const artworks = new Map<number, ImageSourcePropType>([
  [1, running],
  [2, workoutBuilder],
  [3, swimming],
  [4, triathlon],
  [5, ocr],
  [7, rest],
  [8, mountainBike],
  [9, library],
  [11, snow],
  [12, rowing],
  [14, adventure],
]);

/** The picture above the ways to make a workout of a sport. */
export const workoutCreationArtwork = (typeId: number): ImageSourcePropType =>
  artworks.get(typeId) ?? general;
