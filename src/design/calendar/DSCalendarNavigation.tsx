/*
 * Builds the bar that steps through the months, opens a choice of months and returns to today.
 * DSCalendarNavigation prepares the month steps once and sets them in one of three frames: a bare
 * compact row, frosted glass or a matte surface. The caller owns the month on show and hears of
 * presses through callbacks. The only state here is the measured width, which decides whether the
 * buttons move to a second line.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '../controls/DSButton';
import { buildAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { DSMatteSurface } from '../surfaces/DSMatteSurface';
import { DSFrostedSurface } from '../surfaces/frosted';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { dsControlMetrics, dsRadii, dsSpacing } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, type XeltoTheme, xeltoType } from '../theme/tokens';
import { CalendarNumber } from './CalendarNumber';
import { MonthArrows } from './MonthArrows';

export interface CalendarNavigationLabels {
  previous: string;
  next: string;
  today: string;
  /** What pressing the month does. */
  choose: string;
}

export interface CalendarUploadAction {
  label: string;
  onPress: () => void;
}

interface DSCalendarNavigationProps {
  theme?: ThemeName;
  /**
   * Ready-made text, as is the year. The two are joined with a space for the accessibility label,
   * so "May" and "2024" are announced as "May 2024".
   */
  month: string;
  year: string;
  rtl?: boolean;
  /** Over artwork: clear frost in place of matte surfaces. */
  embedded?: boolean;
  /** One plain row without surfaces. */
  compact?: boolean;
  labels: CalendarNavigationLabels;
  onPrevious: () => void;
  onNext: () => void;
  onToday: () => void;
  onOpen: () => void;
  /**
   * Without it there is no upload button, and the row stays on one line however narrow it gets.
   */
  uploadAction?: CalendarUploadAction;
}

/** Below this width the buttons go to a line of their own. */
const NARROW = 300;

/**
 * Whatever isn't named in the parameters is collected in month and spread into MonthSteps. A prop
 * added to the interface but not picked out here ends up there without a type error.
 */
export function DSCalendarNavigation({
  theme: themeName,
  rtl = false,
  embedded = false,
  compact = false,
  labels,
  onToday,
  uploadAction,
  ...month
}: DSCalendarNavigationProps) {
  const theme = useXeltoTheme(themeName);
  // The first render comes before any layout has been measured. A start of 360 lies above NARROW,
  // so the bar begins on one line and wraps only once onLayout has reported a smaller width.
  const [width, setWidth] = useState(360);
  const steps = <MonthSteps {...month} theme={theme} rtl={rtl} compact={compact} labels={labels} />;
  const row = { testID: 'calendar-navigation-row' };

  // This branch must stay below the hooks, which have to run in the same order on each render. Its
  // row has no onLayout, so the width isn't measured in compact mode.
  if (compact) {
    return (
      <Row {...row} rtl={rtl} style={styles.compactRow}>
        {steps}
        <PressTarget accessibilityLabel={labels.today} onPress={onToday} style={styles.todayButton}>
          <DataText
            numberOfLines={1}
            style={[styles.small, { color: theme.accentText, fontFamily: theme.fontBold }]}
          >
            {labels.today}
          </DataText>
        </PressTarget>
        <UploadButton theme={theme} action={uploadAction} />
      </Row>
    );
  }

  // With an upload action and a width of 280 the month takes the whole first line, and today and
  // upload wrap below it. At exactly 300, or at 280 without the action, everything stays on one
  // line.
  const narrow = uploadAction !== undefined && width < NARROW;
  // Shared by the frosted and the matte surface, so that both have the same height, corners and
  // border. The resolved theme's name is passed on, which keeps them in step with the colours
  // chosen here.
  const surface = {
    theme: theme.name,
    style: [styles.surface, { borderColor: theme.glassBorder }],
  };
  // The today button is built by hand inside the frost when embedded and is a DSButton otherwise.
  // Both take styles.today, so the month keeps the same room in either case.
  return (
    <Row
      {...row}
      rtl={rtl}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.row, narrow && styles.wraps]}
    >
      <View testID="calendar-month-navigation" style={narrow ? styles.wholeLine : styles.grows}>
        {embedded ? (
          <DSFrostedSurface {...surface} embedded appearance="clear">
            {steps}
          </DSFrostedSurface>
        ) : (
          <DSMatteSurface {...surface}>{steps}</DSMatteSurface>
        )}
      </View>
      {embedded ? (
        <DSFrostedSurface
          embedded
          appearance="clear"
          theme={theme.name}
          testID="calendar-today-glass"
          style={styles.today}
        >
          <PressTarget
            accessibilityLabel={labels.today}
            onPress={onToday}
            style={({ pressed }) => [styles.todayButton, pressed && styles.pressed]}
          >
            <DataText
              numberOfLines={1}
              style={[xeltoType.body, { color: theme.text, fontFamily: theme.fontBold }]}
            >
              {labels.today}
            </DataText>
          </PressTarget>
        </DSFrostedSurface>
      ) : (
        <DSButton
          theme={theme.name}
          variant="glass"
          shape="rounded"
          label={labels.today}
          onPress={onToday}
          style={styles.today}
        />
      )}
      <UploadButton theme={theme} action={uploadAction} framed />
    </Row>
  );
}

interface MonthStepsProps
  extends Pick<
    DSCalendarNavigationProps,
    'month' | 'year' | 'labels' | 'onPrevious' | 'onNext' | 'onOpen'
  > {
  /**
   * The resolved theme with its colours, where the props of the bar carry only a theme's name.
   */
  theme: XeltoTheme;
  rtl: boolean;
  compact: boolean;
}

/** The month, which opens a choice of months, between the arrows to its neighbours. */
const MonthSteps = ({ month, year, onOpen, compact, ...arrows }: MonthStepsProps) => {
  // Read from arrows without being removed from it, because MonthArrows needs the same three
  // through the spread below. Naming them in the parameter list instead would take them away from
  // it.
  const { theme, rtl, labels } = arrows;
  // A long month name is kept on one line by scaling it down to no less than 0.75 of its size, so
  // the compact 13 can fall to 9.75. In compact mode the target takes the negative margin in place
  // of the fade on pressing, since one conditional chooses between the two.
  return (
    <MonthArrows {...arrows} style={styles.steps}>
      <PressTarget
        accessibilityLabel={`${month} ${year}`}
        accessibilityHint={labels.choose}
        onPress={onOpen}
        style={({ pressed }) => [
          styles.month,
          buildAppLayout(rtl).row,
          compact ? styles.compactTarget : pressed && styles.pressed,
        ]}
      >
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.75}
          style={[
            compact ? styles.compactMonth : xeltoType.body,
            styles.shrinks,
            { color: theme.text, fontFamily: theme.fontBold },
          ]}
        >
          {month}
        </DataText>
        <CalendarNumber
          style={
            compact
              ? [styles.small, { color: theme.text }]
              : [xeltoType.small, { color: theme.textMuted }]
          }
        >
          {year}
        </CalendarNumber>
        {compact && <Icon name="ion/chevron-down" size={12} color={theme.textMuted} />}
      </PressTarget>
    </MonthArrows>
  );
};

interface UploadButtonProps {
  theme: XeltoTheme;
  action?: CalendarUploadAction;
  /**
   * Adds the border, a larger icon and the fade on pressing. The compact row goes without them.
   */
  framed?: boolean;
}

/**
 * Without an action the expression is undefined and React draws nothing, so callers can place this
 * button unconditionally.
 */
const UploadButton = ({ theme, action, framed = false }: UploadButtonProps) =>
  action && (
    <PressTarget
      testID="calendar-upload-button"
      accessibilityLabel={action.label}
      onPress={action.onPress}
      style={({ pressed }) =>
        framed && [styles.frame, { borderColor: theme.glassBorder }, pressed && styles.pressed]
      }
    >
      <Icon name="ion/cloud-upload-outline" size={framed ? 22 : 20} color={theme.text} />
    </PressTarget>
  );

/**
 * Has to stand above the styles: StyleSheet.create below runs as soon as the module loads and
 * reads this value.
 */
const { minTouchTarget } = dsControlMetrics;

const styles = StyleSheet.create({
  row: { gap: dsSpacing[2] },
  compactRow: { gap: dsSpacing[1] },
  wraps: { flexWrap: 'wrap' },
  grows: { flex: 1, minWidth: 0 },
  wholeLine: { width: '100%' },
  surface: {
    height: minTouchTarget,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: dsRadii.r2,
  },
  steps: { flex: 1, minWidth: 0 },
  month: { flex: 1, minWidth: 0, gap: dsSpacing[1] },
  shrinks: { flexShrink: 1 },
  pressed: { opacity: 0.7 },
  today: { width: dsSpacing[16], borderRadius: dsRadii.r2 },
  todayButton: { paddingHorizontal: dsSpacing[2] },
  frame: { borderWidth: 1, borderRadius: dsRadii.r2 },
  /** Small phones need the blank edges of the arrows for the month's name. */
  compactTarget: { marginHorizontal: -6 },
  compactMonth: { fontSize: 13 },
  small: { fontSize: 12 },
});
