/*
 * Lays out the top line of a calendar, with the titles at one end and round buttons at the other.
 * CalendarHeader keeps no state: each button hands its press to a handler from the props. Compact
 * mode leaves just the title and the two arrows. In the full layout the date picker and upload
 * buttons appear only if their handler is given, while the arrows and the today button are drawn
 * regardless.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { isRtlLocale } from '#/locale/translate';
import { buildAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { shadow } from '../theme/shadow';
import { type XeltoTheme, xeltoFonts } from '../theme/tokens';
import { monthLabels } from './monthLabels';
import { UploadIcon } from './UploadIcon';

export interface CalendarHeaderProps {
  title?: string;
  /**
   * Tested against undefined and not for truth, so the number 0 is still shown as a subtitle.
   * Compact mode leaves it out.
   */
  subtitle?: string | number;
  todayLabel: string;
  onPrevious?: () => void;
  onNext?: () => void;
  onToday?: () => void;
  onDatePickerPress?: () => void;
  onUpload?: () => void;
  /**
   * Has an effect only together with onUpload, since the button that takes it isn't drawn without
   * that handler.
   */
  onLongPressUpload?: () => void;
  /** A device is connected, which the upload button shows. */
  uploadConnected?: boolean;
  theme: XeltoTheme;
  /**
   * The direction of the month, which can differ from that of the app. It sets the side of the
   * arrows, the text alignment and the font of the today label, but the header as a whole is
   * turned only if the locale is right-to-left too.
   */
  rtl: boolean;
  compact: boolean;
}

interface RoundButtonProps {
  label: string;
  theme: XeltoTheme;
  /**
   * Gives a fixed width of 56 for a word; the other buttons are at least 36 wide and grow with
   * their content.
   */
  wide?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  children: ReactNode;
}

/**
 * The press handlers travel in the rest props to PressTarget, so a handler added to the props
 * reaches it without further changes. The target adds 6 of padding on each side and takes it back
 * as margin: a face of 36 gets a touch area of 48, yet the layout still counts 36. A long press
 * begins after 400 ms.
 */
const RoundButton = ({ theme, label, wide, children, ...press }: RoundButtonProps) => (
  <PressTarget
    {...press}
    accessibilityLabel={label}
    delayLongPress={400}
    style={({ pressed }) => [styles.target, pressed && styles.pressed]}
  >
    <View
      style={[
        styles.button,
        wide && styles.wide,
        { backgroundColor: theme.name === 'dark' ? theme.glass : '#E8ECF2' },
        theme.name === 'light' && buttonShadow,
      ]}
    >
      {children}
    </View>
  </PressTarget>
);

/**
 * For a right-to-left month two things change together: the inner row is turned and the arrow
 * signs are swapped. Previous then stands on the right with '›' and next on the left with '‹'.
 * With only one of the two changes the arrows would point at each other. The row around them is
 * fixed with rtl={false}, so the date picker and upload buttons keep their place after the arrows.
 */
export function CalendarHeader({
  title,
  subtitle,
  todayLabel,
  onPrevious,
  onNext,
  onToday,
  onDatePickerPress,
  onUpload,
  onLongPressUpload,
  uploadConnected = false,
  theme,
  rtl,
  compact,
}: CalendarHeaderProps) {
  // Asked for on each render and not once when the module loads, so the labels can follow a change
  // of language.
  const labels = monthLabels();
  const muted = { color: theme.textMuted };
  // Follows the month's direction alone, so the titles can be aligned to the right even where the
  // header itself isn't turned.
  const side = { textAlign: buildAppLayout(rtl).textAlign };
  const button = { theme };
  return (
    <Row rtl={rtl && isRtlLocale()} style={styles.header}>
      <View style={styles.titles}>
        <DataText
          numberOfLines={1}
          style={[styles.title, side, { color: theme.text, fontSize: compact ? 9 : 8 }]}
        >
          {title}
        </DataText>
        {!compact && subtitle !== undefined && (
          <DataText
            numberOfLines={1}
            style={[styles.subtitle, side, !rtl && styles.upperCase, { color: theme.textSubtle }]}
          >
            {subtitle}
          </DataText>
        )}
      </View>
      <Row rtl={false} style={styles.buttons}>
        {/* The arrows point outwards: in right-to-left months the next one is on the left. */}
        <Row rtl={rtl} style={styles.buttons}>
          <RoundButton {...button} label={labels.previous} onPress={onPrevious}>
            <DataText style={[styles.arrow, muted]}>{rtl ? '›' : '‹'}</DataText>
          </RoundButton>
          {!compact && (
            <RoundButton {...button} wide label={todayLabel} onPress={onToday}>
              <DataText
                numberOfLines={1}
                style={[rtl ? styles.persianToday : styles.latinToday, muted]}
              >
                {todayLabel}
              </DataText>
            </RoundButton>
          )}
          <RoundButton {...button} label={labels.next} onPress={onNext}>
            <DataText style={[styles.arrow, muted]}>{rtl ? '‹' : '›'}</DataText>
          </RoundButton>
        </Row>
        {!compact && onDatePickerPress && (
          <RoundButton {...button} label={labels.choose} onPress={onDatePickerPress}>
            <Icon name="ion/calendar-outline" size={19} color={theme.textMuted} />
          </RoundButton>
        )}
        {!compact && onUpload && (
          <RoundButton
            {...button}
            label={labels.upload}
            onPress={onUpload}
            onLongPress={onLongPressUpload}
          >
            <UploadIcon connected={uploadConnected} color={theme.textMuted} />
          </RoundButton>
        )}
      </Row>
    </Row>
  );
}

/**
 * Worn by the buttons in the light theme only. It may stand below RoundButton because it is read
 * on rendering, when the module has been run to its end.
 */
const buttonShadow = shadow({
  color: 'rgba(163,177,198,0.55)',
  x: 3,
  y: 3,
  opacity: 1,
  radius: 3,
  elevation: 4,
});

const styles = StyleSheet.create({
  header: {
    justifyContent: 'space-between',
    marginTop: -10,
    marginBottom: 5,
  },
  titles: { flexShrink: 1 },
  title: { fontFamily: xeltoFonts.bold, fontWeight: '700', letterSpacing: -0.15 },
  subtitle: {
    marginTop: 1,
    fontFamily: xeltoFonts.bold,
    fontSize: 11,
    fontWeight: '700',
    letterSpacing: 1.8,
  },
  upperCase: { textTransform: 'uppercase' },
  buttons: { gap: 8 },
  // The touch area reaches into the gaps.
  target: { minWidth: 0, minHeight: 0, margin: -6, padding: 6 },
  pressed: { opacity: 0.7 },
  button: {
    minWidth: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 999,
  },
  wide: { width: 56, paddingHorizontal: 10 },
  arrow: { fontSize: 22, lineHeight: 18, writingDirection: 'ltr' },
  persianToday: { fontFamily: xeltoFonts.bold, fontSize: 11 },
  latinToday: { fontSize: 12, fontWeight: '600' },
});
