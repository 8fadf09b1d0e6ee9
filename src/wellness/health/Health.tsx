/*
 * Decides which days the health screen covers and loads their history. The length and an optional
 * last day are state; from and to follow from them on each render and go to the history hook,
 * whose result is handed to the view with the setters.
 */
import { useState } from 'react';
import { useToday } from '#/backend/services/appReturn';
import { validUserId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ServerDay } from '#/locale/serverDay';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { HealthView } from './HealthView';
import { healthWindow } from './healthMetrics';
import { useHealthHistory } from './useHealthHistory';

/** What the signed-in user's own devices have measured, day by day. */
export function Health() {
  const theme = useXeltoTheme();
  const { navigation, back } = useScreen<'health'>();
  const id = useAppSelector(({ Me }) => Me?.user?.id);
  const today = useToday();
  const [days, setDays] = useState(30);
  /** Without one the window ends today, also when the next day begins. */
  const [earlier, setEarlier] = useState<ServerDay>();
  // If today is 6 May, a move to 4 July is stored as undefined and gives 6 May here, while 5 April
  // is stored as it is.
  const lastDay = earlier ?? today;
  const { from, to } = healthWindow(days, lastDay);
  // Checked before the conversion, since Number would turn a missing id into NaN or 0.
  const history = useHealthHistory(validUserId(id) ? Number(id) : undefined, from, to);
  return (
    <Page header={false} scroll={false} background={theme.surface}>
      <HealthView
        {...history}
        days={days}
        setDays={setDays}
        lastDay={lastDay}
        navigation={navigation}
        setLastDay={(day) => setEarlier(day < today ? day : undefined)}
        onBack={back}
      />
    </Page>
  );
}
