/*
 * Picks the bundled picture for a metric: pace gets running, heart rate its own, and both power
 * metrics share cycling.
 */
import cycling from '#/assets/Images/records/cycling-progress.webp';
import heartRate from '#/assets/Images/records/heart-rate-progress.webp';
import running from '#/assets/Images/records/running-progress.webp';
import type { RecordMetric } from '../query/values';

export function recordPicture(metric: RecordMetric) {
  if (metric === 'pace') return running;
  return metric === 'heart_rate' ? heartRate : cycling;
}
