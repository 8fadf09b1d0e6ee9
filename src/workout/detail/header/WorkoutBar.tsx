import { Children, type ComponentProps, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PressTarget } from '#/design/motion/PressTarget';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName, XeltoTheme } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { IconComp } from '#/workout-model/sports/IconComp';
import { ActionButton } from './ActionButton';
import { DockIconButton } from './DockIconButton';
import { GarminSyncIndicator } from './GarminSyncIndicator';
import { barActions, dockActions, type WorkoutActions } from './headerActions';

export interface WorkoutBarProps extends WorkoutActions {
  /** "sticky" keeps the bar clear of the phone's clock; "inset" leaves that to the screen. */
  layout?: 'sticky' | 'inset';
  /** The bar lies over a map. */
  overArtwork?: boolean;
  themeMode?: ThemeName;
  title?: string;
  dateText?: string;
  /** Makes the date a button. */
  onDatePress?: () => void;
  /** Without it there is no icon of the sport. */
  sportName?: string | null;
  sportEnglishName?: string | null;
  garminSynced?: boolean;
  onClose?: () => void;
  /** Stands below the bar. */
  trailing?: ReactNode;
}

const NARROW = 380;
/** How far its words follow the system's text size: they share one line with its buttons. */
const GROWTH = 1.3;

/** The bar of a workout that is looked at: its name, day and sport, and what can be done with it. */
export function WorkoutBar({
  layout = 'sticky',
  overArtwork = false,
  themeMode,
  title,
  dateText,
  onDatePress,
  sportName,
  sportEnglishName,
  garminSynced = false,
  onClose,
  trailing,
  ...actions
}: WorkoutBarProps) {
  const theme = useXeltoTheme(themeMode);
  const { isRtl } = useLocale();
  const { width } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const narrow = width < NARROW;
  const dock = dockActions(actions);
  return (
    <View style={[styles.place, layout === 'sticky' && { paddingTop: top + 8 }]}>
      <Sides
        style={[
          styles.bar,
          { width: Math.min(width, 480) - 28, gap: narrow ? 4 : 8 },
          barColours(theme, overArtwork),
        ]}
      >
        <Sides style={{ gap: narrow ? 0 : 2 }}>
          {barActions(actions).map((action) => (
            <ActionButton
              key={action.key}
              action={action}
              color={theme.text}
              size={17}
              style={({ pressed }) => [
                styles.button,
                narrow && styles.narrowButton,
                pressed && styles.pressed,
                action.loading && styles.busy,
              ]}
            />
          ))}
          {garminSynced && <GarminSyncIndicator backgroundColor={theme.surface} />}
        </Sides>
        <View style={styles.words}>
          <Heading ofScreen numberOfLines={1} maxFontSizeMultiplier={GROWTH} style={styles.title}>
            {title || '—'}
          </Heading>
          {!!dateText && (
            <DateLine
              dateText={dateText}
              onDatePress={onDatePress}
              theme={theme}
              overArtwork={overArtwork}
            />
          )}
        </View>
        {!!sportName && (
          <View accessible accessibilityRole="image" accessibilityLabel={sportName}>
            <IconComp name={sportEnglishName || sportName} size={24} color={theme.textMuted} />
          </View>
        )}
        {onClose && (
          <PressTarget
            ref={wayOut}
            accessibilityLabel={t('headerParity.back')}
            onPress={onClose}
            style={({ pressed }) => [styles.button, styles.back, pressed && styles.pressed]}
          >
            <Icon
              name={isRtl ? 'ion/arrow-forward' : 'ion/arrow-back'}
              size={23}
              color={theme.text}
            />
          </PressTarget>
        )}
      </Sides>
      {dock.length > 0 && (
        <Row style={[styles.dock, { width: Math.min(width, 480) - 28 }]}>
          {dock.map((action) => (
            <DockIconButton key={action.key} action={action} />
          ))}
        </Row>
      )}
      {trailing}
    </View>
  );
}

/** Its parts keep their sides in every language, and are read out from where reading begins. */
function Sides({ children, ...row }: ComponentProps<typeof Row>) {
  const { isRtl } = useLocale();
  const parts = Children.toArray(children);
  return <Row {...row}>{isRtl ? parts.toReversed() : parts}</Row>;
}

/** Behind what lies over a map. */
export const overArtworkColor = (theme: XeltoTheme): string =>
  theme.name === 'dark' ? '#20202099' : '#FFFFFF99';

function barColours(theme: XeltoTheme, overArtwork: boolean) {
  const dark = theme.name === 'dark';
  const plain = dark ? theme.glass : theme.surfaceRaised;
  return {
    backgroundColor: overArtwork ? overArtworkColor(theme) : plain,
    borderColor: dark ? theme.glassBorder : theme.hairline,
  };
}

interface DateLineProps {
  dateText: string;
  onDatePress?: () => void;
  theme: XeltoTheme;
  overArtwork: boolean;
}

function DateLine({ dateText, onDatePress, theme, overArtwork }: DateLineProps) {
  const line = (
    <DataText
      calendar
      numberOfLines={1}
      maxFontSizeMultiplier={GROWTH}
      style={[
        styles.date,
        { color: theme.textSubtle, fontFamily: theme.fontBold },
        overArtwork && theme.name === 'light' && styles.lit,
      ]}
    >
      {dateText}
    </DataText>
  );
  if (!onDatePress) return line;
  return (
    <PressTarget onPress={onDatePress} hitSlop={12} style={styles.dateButton}>
      {line}
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  place: { alignItems: 'center', gap: 8, paddingVertical: 8, pointerEvents: 'box-none' },
  bar: {
    minHeight: 60,
    paddingHorizontal: 6,
    borderWidth: 1,
    borderRadius: 20,
  },
  button: { minWidth: 40, minHeight: 44, borderRadius: 12 },
  narrowButton: { minWidth: 36 },
  back: { minWidth: 44 },
  pressed: { opacity: 0.65 },
  busy: { opacity: 0.5 },
  words: { flex: 1, minWidth: 0, alignItems: 'flex-end' },
  title: { maxWidth: '100%', fontSize: 15, lineHeight: 23, textAlign: 'right' },
  date: { fontSize: 13, lineHeight: 19, textAlign: 'right' },
  // Grey words would be lost on a dark map.
  lit: {
    marginRight: -6,
    paddingHorizontal: 6,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: '#FFFFFF99',
  },
  dateButton: { minHeight: 20 },
  dock: { gap: 6 },
});
