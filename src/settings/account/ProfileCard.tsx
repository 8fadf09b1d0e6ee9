/*
 * Draws the card from the record it is given, while the name comes in separately so that it can
 * follow the form before anything is saved. One usePictureChange state serves both photos and the
 * removal button, so a picture change in progress also disables removal. Removal goes through a
 * system alert first, and pictures.remove() runs from its destructive button.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Athlete, Id } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { clamp } from '#/platform/clamp';
import { ProfilePhoto } from '#/shell/chrome/ProfilePhoto';
import { usePictureChange } from '#/shell/chrome/usePictureChange';

interface ProfileCardProps {
  id: Id | undefined;
  /**
   * While it is undefined the card still renders: the photos get null for the user, and both the
   * number and the removal button are left out.
   */
  person: Partial<Athlete> | undefined;
  /** As it is being typed. */
  name: string;
  /** Coaches have a logo of their own. */
  withLogo: boolean;
}

/** Who it is: the pictures, the name and the number. */
export function ProfileCard({ id, person, name, withLogo }: ProfileCardProps) {
  const theme = useXeltoTheme();
  const pictures = usePictureChange(id);
  // About a quarter of the window's width within fixed bounds: 390 wide gives 101.4, 250 gives 72
  // instead of 65, and 600 gives 112 instead of 156. The logo takes 0.7 of the result.
  const size = clamp(0.26 * useWindowDimensions().width, 72, 112);
  const dark = theme.name === 'dark';
  // Spread into both photos, so they can't differ in person, theme or change state; the logo adds
  // just its own field and size.
  const picture = { user: person ?? null, isDark: dark, pictures };
  // Shared by the button's border, icon and caption, so all three change together with the theme.
  const removal = dark ? '#FF6B3D' : theme.errorText;

  const askToRemove = () =>
    systemAlert(t('native.n5560e4d6ff81'), t('native.n38f805f1cfe6'), [
      { text: t('native.nfa7af603d430'), cancel: true },
      {
        text: t('native.n59ca629220a6'),
        destructive: true,
        // The alert doesn't wait for the promise; the card follows the work through pictures.busy,
        // which dims and disables the button.
        onPress: () => void pictures.remove(),
      },
    ]);

  return (
    <DSGlassSurface entrance style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <Row style={styles.pictures}>
        <ProfilePhoto {...picture} size={size} />
        {withLogo && (
          <View style={styles.logo}>
            <ProfilePhoto {...picture} field="coach_logo" size={0.7 * size} />
            <DataText style={[styles.caption, { color: theme.textMuted }]}>
              {t('native.nf65165375e79')}
            </DataText>
          </View>
        )}
      </Row>
      <View style={styles.texts}>
        <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
          {name}
        </DataText>
        {person?.mobile ? (
          <DataText kind="large" tone="subtle" style={styles.mobile}>
            {String(person.mobile)}
          </DataText>
        ) : null}
      </View>
      {person?.profile_image ? (
        <PressTarget
          accessibilityLabel={t('native.n4e0e59b8d9c0')}
          disabled={pictures.busy !== undefined}
          onPress={askToRemove}
          style={({ pressed }) => [
            styles.remove,
            { borderColor: removal, opacity: pressed || pictures.busy ? 0.6 : 1 },
          ]}
        >
          <Row style={styles.removeFace}>
            <Icon name="ion/trash-outline" size={16} color={removal} />
            <DataText style={[styles.caption, { color: removal }]}>
              {t('native.n4e0e59b8d9c0')}
            </DataText>
          </Row>
        </PressTarget>
      ) : null}
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: 12, padding: 20, borderRadius: 20 },
  pictures: { alignItems: 'flex-end', justifyContent: 'center', gap: 20 },
  logo: { alignItems: 'center', gap: 4 },
  caption: { fontSize: 13, lineHeight: 20, textAlign: 'center' },
  texts: { alignSelf: 'stretch', gap: 2 },
  name: { fontSize: 18, lineHeight: 28, textAlign: 'center' },
  mobile: { textAlign: 'center' },
  remove: { paddingHorizontal: 16, borderWidth: 1, borderRadius: 22 },
  removeFace: { gap: 6 },
});
