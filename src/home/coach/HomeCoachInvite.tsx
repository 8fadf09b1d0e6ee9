/*
 * Draws a picture card whose button opens the dialog for adding a coach. It decides by itself
 * whether to appear, from the user in the store, so a parent can place it without a condition.
 * Once a request is sent, the user is loaded again, and the card goes away if the new record is
 * marked as coached.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import picture from '#/assets/Images/home/welcome-coach.jpg';
import { getMe } from '#/backend/store/loaders';
import { dispatch, useAppSelector } from '#/backend/store/store';
import { DSButton } from '#/design/controls/DSButton';
import { OtaImage } from '#/design/surfaces/OtaImage';
import { DataText } from '#/design/text/DataText';
import { brandAction } from '#/design/theme/designTokens';
import { useLocale } from '#/locale/useLocale';
import { Gradient } from '#/platform/Gradient';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { homeWelcomeCopy } from '#/wellness/checkin/cards/homeWelcomeCopy';
import { isMarked } from '#/workout-model/numbers';
import { AddCoachModal } from './AddCoachModal';

/** Invites an athlete without a coach to find one. */
export function HomeCoachInvite({ findCoach = false }: { findCoach?: boolean }) {
  useLocale();
  const user = useAppSelector(({ Me }) => Me?.user);
  const [searching, setSearching] = useState(false);
  // Has to stay below the hooks, which React needs in the same order on each render. As long as no
  // user is loaded nothing is shown, so a coached athlete doesn't see the invitation flash by.
  if (!user || isMarked(user.Is_coached)) return null;
  const copy = homeWelcomeCopy();
  // The picture comes first, the gradient darkens it, and the texts lie on top. The last two
  // digits of each colour are its opacity: 0, about 72% and about 94%. A failed reload of the user
  // is handed to leaveEndedSession.
  return (
    <View testID="home-coach-invite" style={styles.card}>
      <OtaImage
        aria-hidden
        source={picture}
        otaAssetPath="drawable-mdpi/src_assets_images_home_welcomecoach.jpg"
        resizeMode="cover"
        style={styles.picture}
      />
      <Gradient
        direction="right"
        colors={['#101B1500', '#101B15B8', '#101B15F0']}
        stops={[0, 0.5, 1]}
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.texts}>
        <DataText accessibilityRole="header" style={styles.heading}>
          {copy.coach}
        </DataText>
        <DSButton
          theme="dark"
          variant="ghost"
          label={findCoach ? copy.findCoach : copy.addCoach}
          onPress={() => setSearching(true)}
          style={styles.button}
        />
      </View>
      <AddCoachModal
        visible={searching}
        isCoached={false}
        onClose={() => setSearching(false)}
        onSent={() => void getMe(dispatch).catch(leaveEndedSession)}
      />
    </View>
  );
}

/**
 * The hidden overflow cuts the picture and the gradient to the rounded corners. The dark
 * background keeps the white heading readable while there is no picture.
 */
const styles = StyleSheet.create({
  card: {
    minHeight: 128,
    justifyContent: 'center',
    borderRadius: 24,
    overflow: 'hidden',
    backgroundColor: '#101B15',
  },
  picture: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
  texts: { width: '52%', alignSelf: 'flex-end', gap: 10, padding: 14 },
  heading: {
    fontSize: 16,
    lineHeight: 26,
    color: '#FFFFFF',
    fontFamily: 'IRANSansX-Bold',
    textAlign: 'right',
  },
  button: {
    alignSelf: 'stretch',
    borderWidth: 1,
    borderColor: brandAction.background,
    borderRadius: 999,
  },
});
