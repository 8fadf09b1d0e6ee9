import type { Athlete } from '#/backend/types';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { localeValue } from '#/locale/translate';
import type { MaybeNavigator } from '#/shell/navigation/navigate';

export interface CoachPeakTrendsPanelProps {
  /** The coach's roster; without anybody the panel draws nothing. */
  athletes: readonly Athlete[];
  /** A new number reads everything anew from the server. */
  refreshToken?: number;
  /** Of the screen around, which opens the workouts. */
  navigation: MaybeNavigator;
}

/** How the best efforts of up to three athletes develop. */
export function CoachPeakTrendsPanel({ athletes }: CoachPeakTrendsPanelProps) {
  if (athletes.length === 0) return null;
  return (
    <Card>
      <Copy title>{localeValue('مقایسه ورزشکاران', 'Compare athletes')}</Copy>
      <Copy muted>{localeValue('روند بهترین عملکرد', 'Best performance over time')}</Copy>
    </Card>
  );
}
