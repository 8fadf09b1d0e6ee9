/** Recorded workouts as the server sends their samples, one a second. */

const START = 1_760_000_000;

/** Repeatable, and as restless as a sensor. */
const noise = (at: number): number => {
  const value = Math.sin(at * 12.9898) * 43_758.5453;
  return value - Math.floor(value) - 0.5;
};

/** Hard minutes and easy ones over hills, along a loop. */
export function rideSamples(seconds: number) {
  let metres = 0;
  return Array.from({ length: seconds }, (_, at) => {
    const hard = at % 1200 > 600 && at % 240 < 150;
    const slope = Math.sin(at / 900);
    const speed = 29 - 9 * slope + (hard ? 3 : 0) + 2 * noise(at);
    metres += speed / 3.6;
    const angle = (at / seconds) * 2 * Math.PI;
    return {
      timestamp: START + at,
      elapsed_time: at,
      power: Math.max(0, Math.round((hard ? 285 : 165) + 25 * slope + 90 * noise(at + 0.5))),
      heart_rate: Math.round(128 + (hard ? 24 : 0) + 8 * Math.sin(at / 70) + at / 2400),
      cadence: Math.round(86 - 8 * slope + 8 * noise(at + 0.2)),
      speed: Math.round(speed * 100) / 100,
      distance: Math.round(metres * 10) / 10,
      altitude: Math.round(13_000 - 2800 * Math.cos(at / 900)) / 10,
      position_lat: 35.75 + 0.2 * Math.sin(angle),
      position_long: 51.2 + 0.3 * Math.cos(angle),
    };
  });
}

/** With strides, as watches count them, and a stop at a traffic light that is marked as one. */
export function runSamples(seconds: number) {
  let metres = 0;
  return Array.from({ length: seconds }, (_, at) => {
    const paused = at % 1500 > 1400;
    const speed = paused ? 0 : 12 + 1.5 * Math.sin(at / 200) + noise(at);
    metres += speed / 3.6;
    return {
      timestamp: START + at,
      paused,
      heart_rate: Math.round(150 + 10 * Math.sin(at / 260) - (paused ? 25 : 0)),
      cadence: paused ? 0 : Math.round(87 + 3 * noise(at + 0.3)),
      speed: Math.round(speed * 100) / 100,
      distance: Math.round(metres * 10) / 10,
      altitude: 1250 + Math.round(60 * Math.sin(at / 500)) / 10,
    };
  });
}
