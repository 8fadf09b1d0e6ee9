/*
 * Asks for landscape on mounting and draws by the window's real shape, so the content lies
 * sideways while the window is still upright.
 */
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { holdLandscape } from '#/platform/orientation';
import { ChartTurned } from '../touch/direction';
import { holdTurnedPage } from './holdTurnedPage';

/**
 * Kept outside the component so that a render doesn't hand React a new ref and start the hold
 * over; a null canvas starts nothing.
 */
const hold = (canvas: unknown) => (canvas ? holdTurnedPage(canvas) : undefined);

/**
 * Shows what is in it in landscape: the phone turns, and where it doesn't, the content is drawn
 * turned by a quarter.
 */
export function ChartLandscapeSurface({ children }: { children: ReactNode }) {
  const { width, height } = useWindowDimensions();
  useEffect(holdLandscape, []);

  // A window of 390 by 844 gives a canvas of 844 by 390 at left -227 and top 227: both share one
  // centre, around which it rotates.
  const turned = height > width;
  return (
    <View style={styles.surface}>
      <View
        testID="chart-landscape-canvas"
        ref={turned ? hold : undefined}
        style={
          turned
            ? {
                position: 'absolute',
                width: height,
                height: width,
                left: (width - height) / 2,
                top: (height - width) / 2,
                transform: [{ rotate: '90deg' }],
              }
            : StyleSheet.absoluteFill
        }
      >
        <ChartTurned value={turned}>{children}</ChartTurned>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ surface: { flex: 1, overflow: 'hidden' } });
