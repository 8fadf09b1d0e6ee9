/*
 * Lays out the top bar in three parts, identity, brand mark and actions, and adds the device strip
 * below it for athletes. The signed-in user decides which identity is drawn and whether the strip
 * appears. The theme is settled once, from themeMode or the surroundings, and provided again to
 * everything inside, so the parts need no theme prop.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { Row } from '#/design/Row';
import { BrandMark } from '#/design/surfaces/BrandMark';
import { Fill, GlassBackdrop } from '#/design/surfaces/glassLayers';
import { ReplayMask } from '#/design/surfaces/replayMask';
import { useXeltoTheme, XeltoThemeProvider } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { useLocale } from '#/locale/useLocale';
import type { Navigator } from '#/shell/navigation/navigate';
import { isAthleteUser } from '#/workout-model/role';
import { DeviceHeaderSync } from './DeviceHeaderSync';
import { HeaderActions } from './HeaderActions';
import { AthleteIdentity, type AthleteSelection, OwnIdentity } from './HeaderIdentity';
import { isNarrow } from './headerSizes';

/**
 * Props that Header does not name itself are gathered as selection and passed on to the identity,
 * so an addition to AthleteSelection gets there without a change here.
 */
export interface HeaderProps extends AthleteSelection {
  /** The screen's own. */
  navigation: Partial<Navigator>;
  /** Without one the header follows the screen's theme. */
  themeMode?: ThemeName;
  /** In place of switching the app's theme. */
  onToggleTheme?: () => void;
  /**
   * Matters for athletes only, as nobody else gets the strip.
   */
  hideDevicePrompt?: boolean;
}

/** The bar on top of most screens: whom they are about, and the ways to messages and settings. */
export function Header({
  navigation,
  themeMode,
  onToggleTheme,
  hideDevicePrompt = false,
  ...selection
}: HeaderProps) {
  const { isRtl } = useLocale();
  const narrow = isNarrow(useWindowDimensions().width);
  // Undefined until the user is known; the identity's place is then kept but stays empty, while
  // brand and actions already work.
  const user = useAppSelector(({ Me }) => Me?.user);
  // HeaderActions reads the theme from the provider below, so its switch shows and reverses the
  // theme the header is drawn in, even where that differs from the app's.
  const theme = useXeltoTheme(themeMode);
  const dark = theme.name === 'dark';
  const isAthlete = isAthleteUser(user);
  const brandWidth = narrow ? 96 : 112;
  // Both candidates are defined outside this function and take the same props. A component created
  // here would be a new type on each render and lose its state.
  const Identity = isAthlete ? OwnIdentity : AthleteIdentity;

  return (
    <XeltoThemeProvider theme={theme.name}>
      <View style={styles.column}>
        <Row
          style={[
            styles.bar,
            {
              paddingHorizontal: narrow ? 4 : 8,
              borderBottomColor: theme.hairline,
            },
          ]}
        >
          <View style={styles.background}>
            {dark && <GlassBackdrop dark />}
            <Fill color={theme.chrome} />
          </View>
          <ReplayMask style={[styles.identity, isRtl ? styles.atRight : styles.atLeft]}>
            {user && <Identity user={user} navigation={navigation} {...selection} />}
          </ReplayMask>
          <View style={[styles.brand, { width: brandWidth }]}>
            <BrandMark dark={dark} width={brandWidth} height={32} />
          </View>
          <HeaderActions navigation={navigation} onToggleTheme={onToggleTheme} />
        </Row>
        {isAthlete && !hideDevicePrompt && <DeviceHeaderSync navigation={navigation} />}
      </View>
    </XeltoThemeProvider>
  );
}

/**
 * Identity and actions both have flex 1 and share what the brand leaves, which holds the mark in
 * the middle. With 384 inside the padding and a mark of 112, each side gets 136, enough for three
 * buttons of 44. The background ignores touches so that it cannot take presses meant for the bar.
 */
const styles = StyleSheet.create({
  column: { width: '100%', zIndex: 20 },
  bar: { height: 60, borderBottomWidth: 1 },
  background: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  identity: { flex: 1, justifyContent: 'center' },
  atRight: { alignItems: 'flex-end', paddingLeft: 4 },
  atLeft: { alignItems: 'flex-start', paddingRight: 4 },
  brand: { height: 44, justifyContent: 'center' },
});
