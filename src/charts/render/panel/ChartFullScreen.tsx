import type { ComponentProps, ReactNode } from 'react';
import { Platform, type ViewStyle } from 'react-native';
import { AppModal } from '#/design/sheets/AppModal';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { ChartLandscapeSurface } from './ChartLandscapeSurface';
import { LeaveFullScreen } from './fullScreen';

interface ChartFullScreenProps {
  visible: boolean;
  onClose: () => void;
  background: string;
  /** The chart's name, where no heading says it. */
  label?: string;
  children: ReactNode;
}

/** Shows a chart alone, in landscape. */
export const ChartFullScreen = ({
  visible,
  onClose,
  background,
  label,
  children,
}: ChartFullScreenProps) => (
  <AppModal
    visible={visible}
    accessibilityLabel={label}
    animationType="fade"
    presentationStyle="fullScreen"
    onRequestClose={onClose}
  >
    {visible && (
      <ChartLandscapeSurface>
        <SafeArea plain style={{ backgroundColor: background }}>
          <LeaveFullScreen value={onClose}>{children}</LeaveFullScreen>
        </SafeArea>
      </ChartLandscapeSurface>
    )}
  </AppModal>
);

/** Scrolls what is shown there. */
export const TurnedScrollView = ({ style, ...scroll }: ComponentProps<typeof FormScrollView>) => (
  <FormScrollView {...scroll} style={[turnedScroll, style]} />
);

/** Browsers would take a drag across the page for a way back; `holdTurnedPage` scrolls in their place. */
const turnedScroll = Platform.OS === 'web' ? ({ touchAction: 'pan-y' } as ViewStyle) : undefined;
