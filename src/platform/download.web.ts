import type { Download } from './download';

export const download: Download = async () => {
  throw new Error('This browser has no files of the app');
};
