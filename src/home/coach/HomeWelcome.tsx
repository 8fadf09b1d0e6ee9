/*
 * Lays out the first steps for a home that is still empty: the daily check-in, a tile for
 * recording a run, a tile for devices, an import row and the invitation to find a coach. Each step
 * leads to a screen of another stack or is a card that looks after itself, so the page keeps no
 * state. The texts come from one copy object shared with the invitation, and colours and direction
 * are read from the theme and layout on each render.
 */
import { type ImageSourcePropType, StyleSheet, View } from 'react-native';
import devicesPicture from '#/assets/Images/home/welcome-devices.jpg';
import runPicture from '#/assets/Images/home/welcome-run.jpg';
import { requestCalendarUpload } from '#/calendar/requests';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { OtaImage } from '#/design/surfaces/OtaImage';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';
import { useScreen } from '#/shell/navigation/useScreen';
import { DailyCheckinCard } from '#/wellness/checkin/cards/DailyCheckinCard';
import { homeWelcomeCopy } from '#/wellness/checkin/cards/homeWelcomeCopy';
import { backHome } from '../useHomeWays';
import { HomeCoachInvite } from './HomeCoachInvite';

interface HomeWelcomeProps {
  /** The home is seen. */
  active?: boolean;
  /** The athlete has a device already. */
  connected?: boolean;
}

/** In place of a home without anything to show yet: the first steps. */
export function HomeWelcome({ active = true, connected = false }: HomeWelcomeProps) {
  useLocale();
  const theme = useXeltoTheme();
  const { row, textAlign, chevronForwardIcon } = useAppLayout();
  const { open } = useScreen<'homeDashboard'>();
  const copy = homeWelcomeCopy();
  // Being connected changes the label of the device tile and nothing else: both labels open the
  // same screen. The invitation comes last and without a condition, since it draws nothing for a
  // coached athlete. Theme colours are added inline because the style sheet is built once, when
  // the module loads.
  return (
    <View testID="home-welcome" style={styles.page}>
      <View>
        <Heading style={[styles.title, { textAlign }]}>{copy.title}</Heading>
        <DataText style={[styles.subtitle, { color: theme.textMuted, textAlign }]}>
          {copy.subtitle}
        </DataText>
      </View>
      <DailyCheckinCard variant="home" presentation="welcome" active={active} />
      <Row style={styles.tiles}>
        <Tile
          label={copy.record}
          icon="ion/play-outline"
          source={runPicture}
          otaAssetPath="drawable-mdpi/src_assets_images_home_welcomerun.jpg"
          onPress={() => open('recordWorkout', backHome, 'calendarStack')}
        />
        <Tile
          label={connected ? copy.devices : copy.connect}
          icon="ion/bluetooth-outline"
          source={devicesPicture}
          otaAssetPath="drawable-mdpi/src_assets_images_home_welcomedevices.jpg"
          onPress={() =>
            open('connections', { connectionScope: 'account', ...backHome }, 'setting')
          }
        />
      </Row>
      <DSGlassSurface
        style={[
          styles.import,
          { backgroundColor: theme.surfaceRaised, borderColor: theme.hairline },
        ]}
      >
        <PressTarget
          accessibilityLabel={copy.import}
          onPress={() => {
            // The route carries no parameters, so opening the calendar alone wouldn't start an
            // import. The upload is asked for by the separate call that follows.
            open('calendar', undefined, 'calendarStack');
            requestCalendarUpload();
          }}
          style={({ pressed }) => [styles.importRow, row, { opacity: pressed ? 0.7 : 1 }]}
        >
          <Icon name="ion/cloud-upload-outline" size={22} color={theme.accentText} />
          <DataText numberOfLines={2} kind="large" bold style={styles.importLabel}>
            {copy.import}
          </DataText>
          <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textSubtle} />
        </PressTarget>
      </DSGlassSurface>
      <HomeCoachInvite />
    </View>
  );
}

interface TileProps {
  label: string;
  icon: IconName;
  source: ImageSourcePropType;
  /**
   * Names the same picture as source, by its folders and file name joined with underscores, in
   * lower case and without the hyphen: welcome-run.jpg ends in welcomerun.jpg. Moving or renaming
   * a picture means changing both.
   */
  otaAssetPath: string;
  onPress: () => void;
}

/**
 * The gradient is darkest at the top, where the icon and label stand: about 80% opaque there, 50%
 * at 45% of the way, and clear at the bottom. It must come after the picture and before the icon,
 * or it would lie beneath the one or dim the other. The picture is hidden from assistive
 * technology, as the label already names the tile.
 */
const Tile = ({ label, icon, source, otaAssetPath, onPress }: TileProps) => (
  <PressTarget
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => [styles.tile, { opacity: pressed ? 0.8 : 1 }]}
  >
    <OtaImage
      aria-hidden
      source={source}
      otaAssetPath={otaAssetPath}
      resizeMode="cover"
      style={styles.picture}
    />
    <Gradient
      direction="down"
      colors={['#101B15CC', '#101B1580', '#101B1500']}
      stops={[0, 0.45, 1]}
      style={StyleSheet.absoluteFill}
    />
    <Icon name={icon} size={26} color="#FFFFFF" />
    <DataText style={styles.tileLabel}>{label}</DataText>
  </PressTarget>
);

/**
 * The two tiles share the width equally. On a page 360 wide, padding and gap leave (360 − 32 − 12)
 * / 2 = 158 for each. The aspect ratio alone would make that about 161 high, so the minimum of 184
 * takes over, while wider pages let the ratio decide.
 */
const styles = StyleSheet.create({
  page: { gap: 16, padding: 16 },
  title: { fontSize: 28, lineHeight: 44 },
  subtitle: { fontSize: 14, lineHeight: 23 },
  tiles: { gap: 12, alignItems: 'stretch' },
  tile: {
    flex: 1,
    minHeight: 184,
    aspectRatio: 0.98,
    justifyContent: 'flex-start',
    gap: 6,
    padding: 14,
    borderRadius: 24,
    overflow: 'hidden',
    backgroundColor: '#101B15',
  },
  picture: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
  tileLabel: {
    fontSize: 14,
    lineHeight: 22,
    color: '#FFFFFF',
    fontFamily: 'IRANSansX-Bold',
    textAlign: 'center',
  },
  import: { borderRadius: 18, borderWidth: 1 },
  importRow: { minHeight: 56, gap: 12, paddingHorizontal: 16, justifyContent: 'flex-start' },
  importLabel: { flex: 1 },
});
