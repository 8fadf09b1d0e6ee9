import type { ComponentProps } from 'react';
import { RefreshControl, ScrollView } from 'react-native';
import { useXeltoTheme } from '../theme/provider';

interface RefreshableScrollViewProps extends ComponentProps<typeof ScrollView> {
  refreshing: boolean;
  onRefresh: () => void;
  refreshTintColor?: string;
}

export function RefreshableScrollView({
  refreshing,
  onRefresh,
  refreshTintColor,
  ...scroll
}: RefreshableScrollViewProps) {
  const theme = useXeltoTheme();
  const colour = refreshTintColor ?? theme.accent;
  return (
    <ScrollView
      {...scroll}
      refreshControl={
        <RefreshControl
          enabled={scroll.scrollEnabled !== false}
          refreshing={refreshing}
          onRefresh={onRefresh}
          tintColor={colour}
          colors={[colour]}
        />
      }
    />
  );
}
