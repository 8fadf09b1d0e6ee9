/*
 * Fills the screen with a title, a close button and a scrolling body for whatever chart the caller
 * passes. The body may be a function, which gets the sides of the window as they are in landscape
 * and can size its chart by them. The caller keeps the open state: visible comes in, and closing
 * only calls onClose.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import { useChartTheme } from '#/charts/render/card/chartTheme';
import { ChartFullScreen, TurnedScrollView } from '#/charts/render/panel/ChartFullScreen';
import { useAppLayout } from '#/design/layout';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { t } from '#/locale/translate';

interface BatchCompareLandscapeModalProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  /** May depend on the measures of the screen in landscape. */
  children: ReactNode | ((size: { width: number; height: number }) => ReactNode);
}

/** How high a chart may be there, between the title with the controls and the legend. */
export const fullScreenPlot = (height: number): number => Math.max(200, height - 170);

/** What a comparison shows in full screen, in landscape. */
export function BatchCompareLandscapeModal({
  visible,
  onClose,
  title,
  children,
}: BatchCompareLandscapeModalProps) {
  const { colors } = useChartTheme();
  const { textAlign } = useAppLayout();
  const window = useWindowDimensions();
  // The longer side is the width, however the device is held: a window of 390 by 844 gives 844 by
  // 390. With that height fullScreenPlot allows 390 - 170 = 220, and at 360 its lower bound of 200
  // holds.
  const width = Math.max(window.width, window.height);
  const height = Math.min(window.width, window.height);
  // A function as children is called at each render, even while visible is false, so it should
  // stay cheap and free of side effects.
  return (
    <ChartFullScreen
      visible={visible}
      onClose={onClose}
      background={colors.surfaceSolid}
      label={title}
    >
      <Row style={styles.header}>
        <ChartText
          accessibilityRole="header"
          style={[styles.title, { color: colors.text, textAlign }]}
        >
          {title}
        </ChartText>
        <ChartIconButton
          ref={wayOut}
          name="ion/close"
          label={t('native.ncc8a40ff3e26')}
          onPress={onClose}
        />
      </Row>
      <TurnedScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        <View>{typeof children === 'function' ? children({ width, height }) : children}</View>
      </TurnedScrollView>
    </ChartFullScreen>
  );
}

/**
 * The title takes the free width of the row, which keeps the close button at the far end.
 */
const styles = StyleSheet.create({
  header: { gap: 12, paddingHorizontal: 16, paddingVertical: 4 },
  title: { flex: 1, fontSize: 15, lineHeight: 24, fontWeight: '700' },
  content: { gap: 10, paddingHorizontal: 16, paddingBottom: 16 },
});
