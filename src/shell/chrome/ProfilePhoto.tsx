import { type ReactNode, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Athlete, User } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { PictureField } from './changeProfilePhoto';
import { type PictureChange, usePictureChange } from './usePictureChange';

interface ProfilePhotoProps {
  user: Partial<Athlete> | null | undefined;
  size?: number;
  isDark?: boolean;
  showEditBadge?: boolean;
  /** The person's other picture. */
  field?: PictureField;
  /** Lets the user change it also where it isn't the own one, or together with others. */
  pictures?: PictureChange;
}

const looks = {
  profile_image: { icon: 'ion/person', label: 'auditFixes.changePhoto' },
  coach_logo: { icon: 'ion/image-outline', label: 'auditFixes.changeLogo' },
} as const;

interface RoundPictureProps {
  image: string | null | undefined;
  /** Stands there without a picture. */
  icon?: IconName;
  size: number;
  isDark?: boolean;
  children?: ReactNode;
}

/** A person's picture, and nothing else. */
export function RoundPicture({
  image,
  icon = looks.profile_image.icon,
  size,
  isDark = false,
  children,
}: RoundPictureProps) {
  const theme = useXeltoTheme(isDark ? 'dark' : 'light');
  const [failed, setFailed] = useState('');
  const address = typeof image === 'string' ? image.trim() : '';
  return (
    <View
      style={[
        styles.circle,
        { width: size, height: size, borderRadius: size / 2 },
        { borderColor: theme.hairline, backgroundColor: theme.surfaceRaised },
      ]}
    >
      {address && address !== failed ? (
        <Image
          source={{ uri: address }}
          onError={() => setFailed(address)}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <Icon
          name={size < 40 ? 'ion/person-circle-outline' : icon}
          size={size / 2}
          color={theme.textMuted}
        />
      )}
      {children}
    </View>
  );
}

/** A person's picture. The signed-in user's own is also the control that changes it. */
export function ProfilePhoto({
  user,
  size = 88,
  isDark = false,
  showEditBadge = true,
  field = 'profile_image',
  pictures,
}: ProfilePhotoProps) {
  const theme = useXeltoTheme(isDark ? 'dark' : 'light');
  const me = useAppSelector(({ Me }) => Me?.user);
  const ownChange = usePictureChange(me?.id);
  const { busy, change } = pictures ?? ownChange;
  const { icon, label } = looks[field];

  const own = Number(me?.id) > 0 && sameId(me?.id, user?.id);
  const image = (own ? me : (user as Partial<User> | undefined))?.[field];
  const picture = (
    <RoundPicture image={image} icon={icon} size={size} isDark={isDark}>
      {busy === field && (
        <View style={styles.busy}>
          <NmActivityIndicator color="#FFFFFF" />
        </View>
      )}
    </RoundPicture>
  );
  if (!own && !pictures) return picture;

  return (
    <PressTarget
      accessibilityLabel={t(label)}
      busy={busy !== undefined}
      onPress={() => change(field)}
      style={({ pressed }) => [styles.control, { opacity: pressed ? 0.7 : 1 }]}
    >
      <View>
        {picture}
        {showEditBadge && (
          <View style={[styles.badge, { backgroundColor: theme.accent }]}>
            <Icon name="ion/camera-outline" size={16} color={theme.onAccent} />
          </View>
        )}
      </View>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  circle: { borderWidth: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  busy: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#00000055',
  },
  control: { minWidth: 44, minHeight: 44 },
  badge: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 26,
    height: 26,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
