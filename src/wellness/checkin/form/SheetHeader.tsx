/*
 * Stacks the head of the check-in sheet in layers, and the order of the elements decides what
 * covers what. The picture lies lowest, the sky fades over its upper edge, and the title row and
 * sport badge come on top. The wave is drawn last in the colour of the sheet below, so that the
 * sheet seems to rise into the picture. Width and height come from the caller, and the picture's
 * size and place are worked out from them.
 */
import { Image, StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Icon, type IconName } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';
import type { CheckinSport } from '#/workout-model/sports/checkinSport';
import { dailyCheckinArtwork } from '../artwork';
import type { QuestionKey } from '../types';
import { checkinMaterial } from './checkinMaterial';

/** Where the picture begins; above it there is only sky. */
const PICTURE_TOP = 54;
/**
 * Reaches 40 past `PICTURE_TOP`, and the picture fades in over that stretch.
 */
const SKY_HEIGHT = 94;
/**
 * The first two are equal, so the sky is solid down to the stop at 54 / 94, about 0.57. The last
 * is the same colour fully transparent, which lets it fade without changing hue.
 */
const SKY = ['#F7F4EC', '#F7F4EC', '#F7F4EC00'];
/**
 * Drawn in a box of 500 by 46 and closed along the bottom. The `Svg` stretches it to the header's
 * width, while its height of 46 stays unscaled.
 */
const WAVE = 'M0 42C90 5 230 54 340 18C408 -4 460 0 500 9V46H0Z';

/**
 * The `Record` type makes a new sport fail to compile until it has an icon here.
 */
const sportIcons: Record<CheckinSport, IconName> = {
  cycling: 'ion/bicycle',
  swimming: 'mci/water-outline',
  running: 'mci/walk',
  multisport: 'mci/walk',
};

interface SheetHeaderProps {
  width: number;
  /**
   * Of the whole header, including the 54 of sky above the picture.
   */
  height: number;
  /** Of the sheet below, which rises into the picture. */
  background: string;
  /**
   * Without one there is no badge, and the picture is the one `dailyCheckinArtwork` gives for no
   * sport.
   */
  sport?: CheckinSport;
  /**
   * Without one the picture keeps the shape of 16 to 9 and is placed by `cut`.
   */
  question?: QuestionKey;
  completed: boolean;
  pending: boolean;
  /** The form's day, where it isn't today. */
  pastDay?: string;
  /**
   * Changes only the label of the button, which is there in either case and calls the same
   * `onBack`.
   */
  canGoBack: boolean;
  /** Such as "1 / 5". */
  progress: string;
  disabled: boolean;
  onBack: () => void;
}

export function SheetHeader({
  width,
  height,
  background,
  sport,
  question,
  completed,
  pending,
  pastDay,
  canGoBack,
  progress,
  disabled,
  onBack,
}: SheetHeaderProps) {
  const { isRtl } = useLocale();
  const locked = completed || pending;
  const room = height - PICTURE_TOP;
  const picture = (width * 9) / 16;
  // The share of the surplus height that is lost at the top. With a width of 360 and a height of
  // 234, `room` is 180 and `picture` 202.5, so 22.5 is too much: swimming loses 11.25 at the top,
  // the others 5.625 and the rest at the bottom.
  const cut = sport === 'swimming' ? 0.5 : 0.25;
  // A question's picture fills the room and is cropped by `cover`. The other one keeps its full
  // height and is shifted, with `window` clipping what sticks out.
  const place = question
    ? { width, height: room }
    : { width, height: picture, top: (room - picture) * cut };
  // The end of a key under `dailyCheckin.`; completed is asked first and so wins over pending.
  const title = completed ? 'saved' : pending ? 'experience.pendingTitle' : 'title';
  // A past day's name stays under the title even when locked, while the general subtitle shows
  // only for open answers. The pill holds the progress until an icon for saved or waiting takes
  // its place.
  return (
    <View style={[styles.header, { height }]}>
      <View style={[styles.window, { height: room }]}>
        <Image
          aria-hidden
          source={dailyCheckinArtwork(sport, question)}
          resizeMode="cover"
          style={[styles.picture, place]}
        />
      </View>
      <Gradient
        colors={SKY}
        stops={[0, PICTURE_TOP / SKY_HEIGHT, 1]}
        direction="down"
        style={styles.sky}
      />
      <Row style={styles.row}>
        <PressTarget
          accessibilityLabel={t(
            canGoBack && !locked ? 'dailyCheckin.experience.back' : 'dailyCheckin.later',
          )}
          disabled={disabled}
          onPress={onBack}
          style={styles.button}
        >
          <Icon
            name={isRtl ? 'ion/arrow-forward' : 'ion/arrow-back'}
            size={22}
            color={checkinMaterial.ink}
          />
        </PressTarget>
        <View style={styles.title}>
          <DataText
            accessibilityRole="header"
            numberOfLines={1}
            adjustsFontSizeToFit
            style={styles.titleText}
          >
            {t(`dailyCheckin.${title}`)}
          </DataText>
          {(pastDay || !locked) && (
            <DataText numberOfLines={1} adjustsFontSizeToFit style={styles.subtitle}>
              {pastDay ?? t('dailyCheckin.subtitle')}
            </DataText>
          )}
        </View>
        <View style={styles.pill}>
          {locked ? (
            <Icon
              name={completed ? 'ion/checkmark' : 'ion/cloud-upload-outline'}
              size={18}
              color={checkinMaterial.ink}
            />
          ) : (
            <DataText style={styles.progress}>{workoutDigits(progress)}</DataText>
          )}
        </View>
      </Row>
      {sport && (
        <View style={styles.badge}>
          <Icon name={sportIcons[sport]} size={16} color={checkinMaterial.ink} />
          <DataText style={styles.badgeText}>
            {t(`dailyCheckin.experience.sport.${sport}`)}
          </DataText>
        </View>
      )}
      <View style={styles.wave}>
        <Svg width={width} height={46} viewBox="0 0 500 46" preserveAspectRatio="none">
          <Path d={WAVE} fill={background} />
        </Svg>
      </View>
    </View>
  );
}

/**
 * The wave lets touches through and reaches 1 below the header, which clips it, so no strip of
 * picture is left along the bottom edge.
 */
const styles = StyleSheet.create({
  header: { overflow: 'hidden', backgroundColor: SKY[0] },
  window: { position: 'absolute', top: PICTURE_TOP, left: 0, right: 0, overflow: 'hidden' },
  // Whoever is in it stands opposite the badge.
  picture: { position: 'absolute', transform: [{ scaleX: -1 }] },
  sky: { position: 'absolute', top: 0, left: 0, right: 0, height: SKY_HEIGHT },
  row: { gap: 12, paddingHorizontal: 14, paddingTop: 12 },
  button: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFFB8',
  },
  title: { flex: 1, minWidth: 0 },
  titleText: {
    fontSize: 16,
    lineHeight: 24,
    color: checkinMaterial.ink,
    fontFamily: 'IRANSansX-Bold',
  },
  subtitle: { fontSize: 12, lineHeight: 18, color: checkinMaterial.muted },
  pill: {
    minWidth: 44,
    minHeight: 32,
    paddingHorizontal: 10,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFFB8',
  },
  progress: { fontSize: 13, color: checkinMaterial.ink },
  badge: {
    position: 'absolute',
    left: 16,
    bottom: 26,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 14,
    backgroundColor: '#FFFFFFD9',
  },
  badgeText: { fontSize: 12, lineHeight: 18, color: checkinMaterial.ink },
  wave: { position: 'absolute', bottom: -1, left: 0, right: 0, pointerEvents: 'none' },
});
