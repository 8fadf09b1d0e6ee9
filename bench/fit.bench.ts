/*
 * Checks a large activity file for two costs: the checksum as a multiple of a plain loop over the
 * same bytes, and the longest time that validation in turns keeps the script busy.
 */
import { fitFile } from '#/devices/protocols/fit/fit.fixture';
import { validateFitInTurns } from '#/devices/protocols/fit/validateFit';
import { crc16 } from '#/devices/protocols/wire/crc16';
import { type Figure, fastest } from './figure';

const MEGABYTES = 20;

export async function bench(): Promise<Figure[]> {
  const file = fitFile(Array.from({ length: MEGABYTES * 1024 * 1024 }, (_, at) => at % 251));
  let sum = 0;
  const added = fastest(() => {
    // The sum lives outside the closure and `| 0` keeps it a 32-bit integer, so the loop stays
    // cheap yet has a result.
    for (let at = 0; at < file.length; at += 1) sum = (sum + (file[at] as number)) | 0;
  });
  return [
    {
      name: `checksum of an activity of ${MEGABYTES} MB, against adding up its bytes`,
      ratio: fastest(() => crc16(file)) / added,
      aim: '≤ 3',
    },
    {
      name: 'longest block of the script while it is checked, against 50 ms',
      ratio: (await longestBlock(() => validateFitInTurns(file))) / 50,
      aim: '≤ 1',
    },
  ];
}

/** For how many milliseconds nothing else could run meanwhile, at most. */
async function longestBlock(work: () => Promise<unknown>): Promise<number> {
  let longest = 0;
  let last = performance.now();
  const look = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  };
  // The timer can fire only when the script is free, so a gap between two looks bounds a block:
  // looks at 5 and 47 ms give 42. The last look, after the timer is cleared, covers the stretch
  // since its final tick.
  const timer = setInterval(look, 0);
  await work();
  clearInterval(timer);
  look();
  return longest;
}
