/*
 * Shows the picture at the top of the sign-in and registration screens, with a shade and, if
 * wanted, the brand over it. The variant picks the picture and the frame's corners; `compact`
 * lowers the frame and drops the tagline. The height is worked out first, from the window, because
 * it also decides how wide the brand's column is.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import loginPicture from '#/assets/Images/auth_login_hero_v1.webp';
import registerPicture from '#/assets/Images/auth_register_hero_v1.webp';
import { BrandMark } from '#/design/surfaces/BrandMark';
import { OtaImage } from '#/design/surfaces/OtaImage';
import { DataText } from '#/design/text/DataText';
import { graphite, xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { Gradient } from '#/platform/Gradient';

type Variant = 'login' | 'register';

interface AuthHeroProps {
  variant: Variant;
  compact?: boolean;
  /** Shows whose app it is. */
  branded?: boolean;
}

const pictures = { login: loginPicture, register: registerPicture };

/**
 * Dark at the top and darker at the bottom, where the logo and the tagline stand; clear at 45
 * percent of the height.
 */
const shade = ['rgba(16,16,16,.22)', 'rgba(16,16,16,0)', 'rgba(16,16,16,.76)'];

/** Below this three lines of the tagline would reach the bright line in the picture. */
const LOW = 280;

/**
 * A full header takes 34 percent of the window between its limits: 800 gives 272. A compact one is
 * 144 high, or 112 for the registration in windows up to 760.
 */
function heightOf(variant: Variant, compact: boolean, windowHeight: number): number {
  if (!compact) return clamp(windowHeight * 0.34, 220, 300);
  return variant === 'register' && windowHeight <= 760 ? 112 : 144;
}

/** The picture above the sign-in and the registration. */
export function AuthHero({ variant, compact = false, branded = true }: AuthHeroProps) {
  const { height } = useWindowDimensions();
  const register = variant === 'register';
  // Compared with `LOW` below: a full header gets the wide column in windows under about 824, so
  // that the tagline needs fewer lines.
  const frameHeight = heightOf(variant, compact, height);
  return (
    <View
      testID={`auth-hero-${variant}`}
      style={[styles.frame, register ? styles.card : styles.top, { height: frameHeight }]}
    >
      <OtaImage
        aria-hidden
        source={pictures[variant]}
        otaAssetPath={`drawable-mdpi/src_assets_images_auth_${variant}_hero_v1.png`}
        resizeMode="cover"
        style={compact && register ? styles.fromTop : styles.picture}
      />
      <Gradient
        direction="down"
        colors={shade}
        stops={[0, 0.45, 1]}
        style={[StyleSheet.absoluteFill, styles.untouchable]}
      />
      {branded && (
        <View style={[styles.brand, frameHeight < LOW && styles.wideBrand]}>
          <BrandMark dark width={88} height={32} />
          {!compact && <DataText style={styles.tagline}>{t('auth.brandTagline')}</DataText>}
        </View>
      )}
    </View>
  );
}

/**
 * `fromTop` derives its height from the width, so the frame cuts the picture off below: at a width
 * of 360 it is 240 high and its upper 112 or 144 show. `picture` fills the frame instead. The
 * shade lets touches through. The tagline keeps to the left in right-to-left languages too.
 */
const styles = StyleSheet.create({
  frame: { width: '100%', overflow: 'hidden', backgroundColor: graphite.canvas },
  top: { borderBottomLeftRadius: 28, borderBottomRightRadius: 28 },
  card: { borderRadius: 24, marginBottom: 24 },
  picture: { width: '100%', height: '100%' },
  fromTop: { width: '100%', height: 'auto', aspectRatio: 1.5 },
  untouchable: { pointerEvents: 'none' },
  brand: {
    position: 'absolute',
    top: 24,
    bottom: 24,
    left: 24,
    width: 164,
    justifyContent: 'space-between',
  },
  wideBrand: { width: 248 },
  tagline: {
    color: graphite.text,
    fontFamily: xeltoFonts.bold,
    fontSize: 16,
    lineHeight: 23,
    textAlign: 'left',
    writingDirection: 'ltr',
  },
});
