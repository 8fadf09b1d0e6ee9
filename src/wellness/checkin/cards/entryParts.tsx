/*
 * Provides the building blocks of a check-in card and the props they share. A card lays Backdrop
 * behind its content, opens with EntryHead and offers StartButton for the action. EntryHead hands
 * its props on to RefusedDay, which adds a row when an earlier day was refused. The words in
 * between are the card's own.
 */
import type { ReactNode } from 'react';
import { type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { OtaImage } from '#/design/surfaces/OtaImage';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';
import type { DailyCheckinRecord } from '../types';
import { dayName } from '../zoneDay';

export interface CheckinEntryProps {
  /** Today's saved check-in. */
  record?: DailyCheckinRecord | null;
  /** Today's answers wait to be sent. */
  pending?: boolean;
  /** Why the server refused today's answers. */
  refusal?: 'invalid' | 'conflict';
  /** An earlier day whose answers it refused. */
  refusedDay?: string | null;
  loading?: boolean;
  /** The day could not be loaded. */
  unavailable?: boolean;
  /**
   * Besides the welcome card's start button, this disables the row of a refused day, which loading
   * does not.
   */
  busy?: boolean;
  /**
   * energy is optional, as a card may start the check-in without an answer; the welcome card does.
   */
  onStart: (energy?: number) => void;
  /** Opens the answers of the earlier day. */
  onCorrect?: (day: string) => void;
  onHistory: () => void;
}

interface BackdropProps {
  source: ImageSourcePropType;
  otaAssetPath: string;
  colors: readonly string[];
  /**
   * One place from 0 to 1 for each of the colors, in the same order: the welcome card's 0, 0.4 and
   * 1 go with its three colors.
   */
  stops: readonly number[];
}

/**
 * Fills its parent by absolute position, so it belongs first among the children: later siblings
 * are then drawn over it. aria-hidden keeps the decoration from screen readers, and the gradient
 * comes after the picture so that it lies on top and tints it.
 */
export const Backdrop = ({ source, otaAssetPath, colors, stops }: BackdropProps) => (
  <View aria-hidden style={styles.backdrop}>
    <OtaImage
      source={source}
      otaAssetPath={otaAssetPath}
      resizeMode="cover"
      style={styles.picture}
    />
    <Gradient colors={colors} stops={stops} direction="down" style={StyleSheet.absoluteFill} />
  </View>
);

/** The state, what the card is about, and the ways to earlier days. */
export const EntryHead = ({ icon, ...props }: CheckinEntryProps & { icon: ReactNode }) => (
  <>
    <Row style={styles.head}>
      {icon}
      <DataText style={styles.title}>{t('dailyCheckin.title')}</DataText>
      <DSIconButton
        theme="dark"
        variant="ghost"
        size="sm"
        accessibilityLabel={t('dailyCheckin.entry.history')}
        icon={<Icon name="ion/time-outline" size={20} color={LIGHT} />}
        onPress={props.onHistory}
      />
    </Row>
    <RefusedDay {...props} />
  </>
);

/** Names the earlier day whose answers were refused, and opens them. */
function RefusedDay({ refusedDay: day, busy, onCorrect }: CheckinEntryProps) {
  // Called before the early return, because hooks must run in the same order on every render, with
  // or without a refused day.
  const { row } = useAppLayout();
  if (!day) return null;
  // Used twice: shown in the row, and joined with the word for editing in the accessibility label,
  // so that a screen reader gets both together.
  const text = t('dailyCheckin.entry.refused', { day: dayName(day) });
  return (
    <PressTarget
      accessibilityLabel={`${text}. ${t('dailyCheckin.edit')}`}
      disabled={busy}
      onPress={() => onCorrect?.(day)}
      style={[row, styles.refused]}
    >
      <Icon name="ion/alert-circle-outline" size={20} color={WARNING} />
      <View style={styles.refusedWords}>
        <DataText style={styles.refusedText}>{text}</DataText>
        <DataText style={[styles.refusedText, styles.link]}>{t('dailyCheckin.edit')}</DataText>
      </View>
    </PressTarget>
  );
}

/** Points on in the reading direction. */
function StartArrow() {
  const { isRtl } = useLocale();
  // The 'back' arrow points left, which is onward in a right-to-left language.
  const name: IconName = isRtl ? 'ion/arrow-back' : 'ion/arrow-forward';
  return (
    <View style={styles.arrow}>
      <Icon name={name} size={18} color={brandAction.background} />
    </View>
  );
}

interface StartButtonProps {
  label: string;
  disabled: boolean;
  /**
   * Set by the welcome card: full width, a testID, and no accessibility label of its own.
   * Otherwise that label is the button's text followed by the check-in's title.
   */
  wide?: boolean;
  onPress: () => void;
}

/**
 * The remaining props are spread last, so one added to StartButtonProps under a name that is also
 * set here would win.
 */
export const StartButton = ({ wide = false, ...button }: StartButtonProps) => (
  <DSButton
    theme="dark"
    testID={wide ? 'home-welcome-checkin-start' : undefined}
    icon={<StartArrow />}
    iconPosition="end"
    // Other cards of the home start something, too.
    accessibilityLabel={wide ? undefined : `${button.label}, ${t('dailyCheckin.title')}`}
    style={wide ? styles.wide : styles.start}
    {...button}
  />
);

/**
 * Must stay above styles, which reads it while the module loads; the components read it later,
 * when they render. The same goes for WARNING.
 */
export const LIGHT = '#FAF9F4';
const WARNING = '#FFE0A1';

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  picture: { width: '100%', height: '100%' },
  head: { gap: 12 },
  title: { flex: 1, fontSize: 15, lineHeight: 24, color: LIGHT, fontFamily: 'IRANSansX-Bold' },
  refused: {
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 10,
    padding: 12,
    borderRadius: 14,
    backgroundColor: '#0000004D',
  },
  refusedWords: { flex: 1, minWidth: 0 },
  refusedText: { fontSize: 13, lineHeight: 21, color: WARNING },
  link: { textDecorationLine: 'underline' },
  arrow: {
    width: 30,
    height: 30,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: brandAction.foreground,
  },
  start: { minWidth: 132 },
  wide: { width: '100%' },
});
