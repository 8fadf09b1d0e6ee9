/*
 * Shows one coach as a card to press, with a portrait, an optional rank, the name and a mark that
 * is filled when the coach is selected. Selection belongs to the parent: the card draws what it is
 * given and reports presses. The one piece of state sits in the portrait, which remembers the
 * addresses that failed and moves on to the next. Its key is made of both addresses, so a change
 * of either starts it afresh.
 */
import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import type { CoachCandidate } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { twoDigits } from '#/locale/digits';
import { t } from '#/locale/translate';

interface CoachDiscoveryCardProps {
  coach: CoachCandidate;
  /** The place in the list. */
  rank?: number;
  /**
   * Swaps the two surfaces as well as the border and the mark: a selected card is sunken with a
   * raised portrait, an unselected one the reverse, so the portrait stays distinct from the card.
   */
  selected: boolean;
  disabled?: boolean;
  onPress?: () => void;
}

/** A coach to choose. */
export function CoachDiscoveryCard({
  coach,
  rank,
  selected,
  disabled = false,
  onPress,
}: CoachDiscoveryCardProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // Also the source of the portrait's initial. Spreading the string there splits it by code
  // points, so a character made of two UTF-16 units isn't cut in half.
  const name = coach.full_name?.trim() ?? '';
  const small = [styles.small, { color: theme.textSubtle }];
  // The count is compared with null, not tested for truth, so a coach with 0 athletes still shows
  // the count, and the accessible value repeats it. The mobile number takes that place just when
  // the count is null or undefined.
  return (
    <PressTarget
      accessibilityLabel={name}
      value={
        coach.athletes_count != null &&
        `${workoutDigits(coach.athletes_count)} ${t('app.addCoach.athletesLabel')}`
      }
      selected={selected}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.card,
        row,
        {
          borderColor: selected ? brandAction.background : theme.hairline,
          backgroundColor: selected ? theme.surfaceSunken : theme.surfaceRaised,
          opacity: pressed ? 0.8 : 1,
        },
      ]}
    >
      <View>
        <Portrait
          key={`${coach.profile_image} ${coach.coach_logo}`}
          addresses={[coach.profile_image, coach.coach_logo]}
          initial={[...name][0]}
          background={selected ? theme.surfaceRaised : theme.surfaceSunken}
        />
        {rank !== undefined && (
          <View style={styles.rank}>
            <DataText maxFontSizeMultiplier={1.2} style={styles.place}>
              {twoDigits(rank)}
            </DataText>
          </View>
        )}
      </View>
      <View style={styles.texts}>
        <DataText numberOfLines={2} kind="title" bold>
          {name}
        </DataText>
        {coach.athletes_count != null ? (
          <Row style={styles.count}>
            <Icon name="ion/people-outline" size={16} color={theme.textSubtle} />
            <DataText style={small}>{workoutDigits(coach.athletes_count)}</DataText>
            <DataText style={small}>{t('app.addCoach.athletesLabel')}</DataText>
          </Row>
        ) : (
          coach.mobile && <DataText style={small}>{coach.mobile}</DataText>
        )}
      </View>
      <View style={[styles.mark, selected ? styles.chosen : { borderColor: theme.textDisabled }]}>
        {selected && <Icon name="ion/checkmark" size={16} color={brandAction.foreground} />}
      </View>
    </PressTarget>
  );
}

interface PortraitProps {
  /** Tried one after another. */
  addresses: (string | null | undefined)[];
  initial?: string;
  /** Stands out from the card. */
  background: string;
}

/**
 * Shows the first address that hasn't failed, or the initial when none is left. With a picture and
 * a logo, an error on the picture brings the logo, and an error on that brings the initial.
 */
function Portrait({ addresses, initial, background }: PortraitProps) {
  const theme = useXeltoTheme();
  // Kept by address, not by position. A failed address isn't tried again until the portrait is
  // mounted anew.
  const [failed, setFailed] = useState<string[]>([]);
  // Worked out on each render, so there is no index to keep in step. Null and undefined are passed
  // over, and if both addresses are the same, one failure rules out both.
  const address = addresses.find((each) => each && !failed.includes(each));
  return (
    <View style={[styles.portrait, { backgroundColor: background }]}>
      {address ? (
        <Image
          source={{ uri: address }}
          onError={() => setFailed((before) => [...before, address])}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <DataText style={[styles.initial, { color: theme.textMuted, fontFamily: theme.fontBold }]}>
          {initial}
        </DataText>
      )}
    </View>
  );
}

/**
 * The rank hangs 9 points below the portrait. It is drawn beside the portrait, not inside it,
 * because the portrait's hidden overflow would cut it off. The zero minimum width of the texts
 * lets a long name shrink instead of pushing the mark out of the card.
 */
const styles = StyleSheet.create({
  card: {
    alignSelf: 'stretch',
    justifyContent: 'flex-start',
    minHeight: 112,
    gap: 14,
    padding: 14,
    borderWidth: 1,
    borderRadius: 20,
  },
  portrait: {
    width: 68,
    height: 68,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  initial: { fontSize: 26, lineHeight: 40 },
  rank: {
    position: 'absolute',
    bottom: -9,
    alignSelf: 'center',
    minWidth: 28,
    height: 20,
    borderRadius: 10,
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: brandAction.background,
  },
  place: {
    fontFamily: xeltoFonts.numberBold,
    fontSize: 11,
    lineHeight: 16,
    color: brandAction.foreground,
  },
  texts: { flex: 1, minWidth: 0, gap: 4 },
  count: { gap: 5 },
  small: { fontSize: 12, lineHeight: 20 },
  mark: {
    width: 26,
    height: 26,
    borderRadius: 13,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  chosen: { borderColor: brandAction.background, backgroundColor: brandAction.background },
});
