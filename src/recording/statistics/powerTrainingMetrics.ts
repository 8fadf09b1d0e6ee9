import type { PowerInsights } from './PowerRecordingAnalytics';

export interface PowerTrainingMetrics {
  normalizedPower: number | null;
  intensityFactor: number | null;
  tss: number | null;
  calories: number | null;
}

const KJ_PER_KCAL = 4.184;
/** The share of what the body burns that reaches the pedals. */
const EFFICIENCY = 0.239;

export function powerTrainingMetrics(
  insights: PowerInsights | undefined,
  ftp: number | string | null | undefined,
): PowerTrainingMetrics {
  const { normalizedPower = null, workKj = null, powerSeconds = 0 } = insights ?? {};
  const threshold = Number(ftp);
  const known = normalizedPower !== null && Number.isFinite(threshold) && threshold > 0;
  const intensityFactor = known ? normalizedPower / threshold : null;
  return {
    normalizedPower,
    intensityFactor,
    tss: intensityFactor === null ? null : (intensityFactor ** 2 * powerSeconds * 100) / 3600,
    calories: workKj === null ? null : workKj / KJ_PER_KCAL / EFFICIENCY,
  };
}
