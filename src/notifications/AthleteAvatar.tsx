import { StyleSheet, View } from 'react-native';
import type { Athlete } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { useXeltoTheme } from '#/design/theme/provider';
import { ProfilePhoto } from '#/shell/chrome/ProfilePhoto';

/** How wide a face is. */
export const FACE = 34;

interface AthleteAvatarProps {
  athlete: Athlete;
  overlapping?: boolean;
}

/** A small face; in a row each may cover the one before by a little. */
export function AthleteAvatar({ athlete, overlapping = false }: AthleteAvatarProps) {
  const { row } = useAppLayout();
  const { surface } = useXeltoTheme();
  const covering = row.flexDirection === 'row' ? { marginLeft: -8 } : { marginRight: -8 };
  return (
    <View style={[styles.ring, { backgroundColor: surface }, overlapping && covering]}>
      {/* A coach among the own athletes isn't here to change the picture. */}
      <ProfilePhoto user={{ ...athlete, id: undefined }} size={FACE} />
    </View>
  );
}

const styles = StyleSheet.create({ ring: { padding: 2, borderRadius: FACE / 2 + 2 } });
