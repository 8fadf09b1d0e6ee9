import type { ReactNode } from 'react';
import { Platform, StyleSheet, View, type ViewStyle } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { withAlpha } from '#/design/theme/withAlpha';
import { Gradient } from '#/platform/Gradient';
import type { MeasureScrubber } from './useMeasureScrubber';

/** Until it is measured. */
export const FIRST_WIDTH = 320;

interface ScrubAreaProps {
  scrubber: MeasureScrubber;
  label: string;
  hint?: string;
  disabled: boolean;
  min: number;
  max: number;
  now: number;
  /** The value as screen readers say it. */
  text: string;
  height: number;
  onWidth: (width: number) => void;
  children: ReactNode;
}

/** Where a measure is dragged. What is drawn in it keeps one direction in every language. */
export function ScrubArea({
  scrubber,
  label,
  hint,
  disabled,
  min,
  max,
  now,
  text,
  height,
  onWidth,
  children,
}: ScrubAreaProps) {
  const theme = useXeltoTheme();
  return (
    <View
      {...scrubber.panHandlers}
      {...scrubber.webKeys}
      accessible
      accessibilityRole="adjustable"
      accessibilityLabel={label}
      accessibilityHint={hint}
      accessibilityActions={scrubber.accessibilityActions}
      onAccessibilityAction={scrubber.onAccessibilityAction}
      aria-disabled={disabled}
      aria-valuemin={min}
      aria-valuemax={max}
      aria-valuenow={now}
      aria-valuetext={text}
      onLayout={({ nativeEvent }) => onWidth(nativeEvent.layout.width || FIRST_WIDTH)}
      style={[
        styles.area,
        scrubber.panStyle,
        { height, outlineColor: theme.accentText },
        !disabled && sideways,
      ]}
    >
      <View aria-hidden style={styles.drawing}>
        {children}
      </View>
    </View>
  );
}

const sideways = (Platform.OS === 'web' ? { cursor: 'ew-resize' } : undefined) as
  | ViewStyle
  | undefined;

interface MeasureHeadingProps {
  icon: IconName;
  label: string;
}

export function MeasureHeading({ icon, label }: MeasureHeadingProps) {
  const theme = useXeltoTheme();
  return (
    <Row style={styles.heading}>
      <Icon name={icon} size={18} color={theme.textSubtle} />
      <DataText style={[styles.label, { color: theme.textMuted }]}>{label}</DataText>
    </Row>
  );
}

interface SideFadesProps {
  colour: string;
  /** Of the width, on each side. */
  part: number;
}

/** Lets a drawing end softly at both sides. */
export function SideFades({ colour, part }: SideFadesProps) {
  const clear = withAlpha(colour, '00') ?? 'transparent';
  return (
    <Gradient
      direction="right"
      colors={[colour, clear, clear, colour]}
      stops={[0, part, 1 - part, 1]}
      style={StyleSheet.absoluteFill}
    />
  );
}

const styles = StyleSheet.create({
  area: { borderRadius: 16 },
  drawing: { flex: 1, overflow: 'hidden', borderRadius: 16, pointerEvents: 'none' },
  heading: { gap: 8 },
  label: { flex: 1, fontSize: 13, lineHeight: 20 },
});
