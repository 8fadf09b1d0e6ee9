/*
 * Gives FormScrollView a pull-to-refresh control and, on web, a button after the children that
 * calls the same onRefresh. The caller owns refreshing; the control and the button only mirror it.
 * Other scroll props are passed on, but refreshControl comes after the spread, so one from the
 * caller is replaced. Pulling is switched off only where scrollEnabled is explicitly false.
 */
import type { ComponentProps } from 'react';
import { Platform, RefreshControl, type ScrollView } from 'react-native';
import { t } from '#/locale/translate';
import { DSButton } from '../controls/DSButton';
import { FormScrollView } from '../surfaces/FormScrollView';
import { useXeltoTheme } from '../theme/provider';

interface RefreshableScrollViewProps extends ComponentProps<typeof ScrollView> {
  refreshing: boolean;
  onRefresh: () => void;
  refreshTintColor?: string;
  /** How much of its top something else covers. */
  covered?: number;
}

/** Pulled down it asks for news. Browsers can't be pulled: there a button stands at the end. */
export function RefreshableScrollView({
  refreshing,
  onRefresh,
  refreshTintColor,
  covered = 0,
  children,
  ...scroll
}: RefreshableScrollViewProps) {
  const theme = useXeltoTheme();
  // Handed over twice below, because RefreshControl reads tintColor on iOS and the colors list on
  // Android.
  const colour = refreshTintColor ?? theme.accent;
  return (
    <FormScrollView
      {...scroll}
      refreshControl={
        <RefreshControl
          enabled={scroll.scrollEnabled !== false}
          refreshing={refreshing}
          onRefresh={onRefresh}
          tintColor={colour}
          colors={[colour]}
          progressViewOffset={covered}
        />
      }
    >
      {children}
      {Platform.OS === 'web' && (
        <DSButton
          variant="ghost"
          size="sm"
          label={t('common.refresh')}
          loading={refreshing}
          onPress={onRefresh}
        />
      )}
    </FormScrollView>
  );
}
