import { fitFile } from '#/devices/protocols/fit/fit.fixture';
import { validateFit } from '#/devices/protocols/fit/validateFit';
import { type Figure, fastest } from './figure';

const MEGABYTES = 4;

export async function bench(): Promise<Figure[]> {
  const file = fitFile(Array.from({ length: MEGABYTES * 1024 * 1024 }, (_, at) => at % 251));
  let sum = 0;
  const added = fastest(() => {
    for (let at = 0; at < file.length; at += 1) sum = (sum + (file[at] as number)) | 0;
  });
  return [
    {
      name: `checking an activity of ${MEGABYTES} MB, against adding up its bytes`,
      ratio: fastest(() => validateFit(file)) / added,
      aim: '≤ 12',
    },
  ];
}
