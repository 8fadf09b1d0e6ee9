import type { ImageSourcePropType } from 'react-native';
import adventure from '#/assets/Images/calendar-events/adventure-v3.jpg';
import alpineSkiing from '#/assets/Images/calendar-events/alpine_skiing-v3.jpg';
import aquabike from '#/assets/Images/calendar-events/aquabike-v3.jpg';
import aquathlon from '#/assets/Images/calendar-events/aquathlon-v3.jpg';
import cycling from '#/assets/Images/calendar-events/cycling-v3.jpg';
import cyclocross from '#/assets/Images/calendar-events/cyclocross-v3.jpg';
import duathlon from '#/assets/Images/calendar-events/duathlon-v3.jpg';
import general from '#/assets/Images/calendar-events/general-v3.jpg';
import mountainBike from '#/assets/Images/calendar-events/mountain_bike-v3.jpg';
import ocr from '#/assets/Images/calendar-events/ocr-v3.jpg';
import openWater from '#/assets/Images/calendar-events/open_water-v3.jpg';
import roadRunning from '#/assets/Images/calendar-events/road_running-v3.jpg';
import rowing from '#/assets/Images/calendar-events/rowing-v3.jpg';
import running from '#/assets/Images/calendar-events/running-v3.jpg';
import skiMountaineering from '#/assets/Images/calendar-events/ski_mountaineering-v3.jpg';
import snow from '#/assets/Images/calendar-events/snow-v3.jpg';
import snowshoeing from '#/assets/Images/calendar-events/snowshoeing-v3.jpg';
import speedSkating from '#/assets/Images/calendar-events/speed_skating-v3.jpg';
import swimming from '#/assets/Images/calendar-events/swimming-v3.jpg';
import trackCycling from '#/assets/Images/calendar-events/track_cycling-v3.jpg';
import trackRunning from '#/assets/Images/calendar-events/track_running-v3.jpg';
import triathlon from '#/assets/Images/calendar-events/triathlon-v3.jpg';
import xterra from '#/assets/Images/calendar-events/xterra-v3.jpg';
import type { EventArtKind } from './eventArt';

export const calendarEventArtSources: Record<EventArtKind, ImageSourcePropType> = {
  adventure,
  alpine_skiing: alpineSkiing,
  aquabike,
  aquathlon,
  cycling,
  cyclocross,
  duathlon,
  general,
  mountain_bike: mountainBike,
  ocr,
  open_water: openWater,
  road_running: roadRunning,
  rowing,
  running,
  ski_mountaineering: skiMountaineering,
  snow,
  snowshoeing,
  speed_skating: speedSkating,
  swimming,
  track_cycling: trackCycling,
  track_running: trackRunning,
  triathlon,
  xterra,
};
