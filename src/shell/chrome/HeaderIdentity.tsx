import { StyleSheet, useWindowDimensions } from 'react-native';
import { GET_ATHLETE } from '#/backend/store/actions';
import { sameId } from '#/backend/store/ids';
import { dispatch, useAppSelector } from '#/backend/store/store';
import type { Athlete, Id, User } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { type Navigator, navigate, navigatorWith } from '#/shell/navigation/navigate';
import { leaveForAthlete } from '../navigation/unsavedForms';
import { NmAthleteSlideDown } from './AthletePicker';
import { addAthlete } from './addAthlete';
import { isNarrow } from './headerSizes';
import { ProfilePhoto } from './ProfilePhoto';
import { recordingAthleteId, selectedPerson, shortName } from './shownPerson';

interface IdentityProps {
  /** The signed-in user. */
  user: User;
  navigation: Partial<Navigator>;
}

/** An athlete's own picture and name; the name leads to the profile. */
export function OwnIdentity({ user, navigation }: IdentityProps) {
  const { isRtl } = useLocale();
  const openProfile = () => {
    // Only two stacks have the profile. From the others the settings open it.
    const parent = navigatorWith('account', navigation) ? undefined : 'setting';
    navigate(navigation, 'account', { data: { type: 2 } }, parent);
  };
  return (
    <Row style={styles.row}>
      <Photo person={user} />
      <PressTarget
        accessibilityLabel={user.full_name || t('headerParity.profile')}
        onPress={openProfile}
        style={[styles.name, { alignItems: isRtl ? 'flex-end' : 'flex-start' }]}
      >
        {/* In a row a long name gets shorter. */}
        <Row style={styles.row}>
          <ShortName person={user} />
        </Row>
      </PressTarget>
    </Row>
  );
}

export interface AthleteSelection {
  athleteSelectionLocked?: boolean;
  /** In place of the athlete that the app has selected; null for nobody. */
  athleteSelectionId?: Id | null;
  /** In place of the coach's roster. */
  athleteOptions?: readonly Athlete[] | null;
}

const nobody: readonly Athlete[] = [];

/** The athlete whose data the app shows, and the way to choose another one. */
export function AthleteIdentity({
  user,
  navigation,
  athleteSelectionLocked = false,
  athleteSelectionId,
  athleteOptions,
}: IdentityProps & AthleteSelection) {
  const theme = useXeltoTheme();
  const roster = useAppSelector(({ header }) => header?.athletes);
  const selected = useAppSelector(({ athlete }) => athlete);
  const recording = useAppSelector((state) => recordingAthleteId(state.recording));

  // A live recording goes on for the athlete it was started for, while a coach's list still leads to
  // the days of another one: those are named there.
  const locked = athleteSelectionLocked || recording != null;
  const selectedId =
    athleteSelectionId === undefined
      ? (selected?.id ?? recording)
      : (recording ?? athleteSelectionId);
  const athletes = athleteOptions ?? roster ?? nobody;
  const person = selectedPerson(user, athletes, selected, selectedId);
  const photo = <Photo person={person} />;
  const own = sameId(person?.id, user.id);

  const openSettings = (athlete: Athlete) =>
    leaveForAthlete(athlete.id, () => {
      dispatch({ type: GET_ATHLETE, payload: athlete });
      navigate(navigation, 'athleteSettings', undefined, 'setting');
    });
  return (
    <Row style={styles.row}>
      {/* The own picture is a control of its own, so it stands beside the picker. */}
      {own && photo}
      <NmAthleteSlideDown
        athletes={athletes}
        value={selectedId}
        disabled={locked}
        dark={theme.name === 'dark'}
        placeholder={person?.full_name || undefined}
        onSelect={(athlete) =>
          leaveForAthlete(athlete.id, () => void addAthlete(dispatch, athlete))
        }
        onOpenSettings={locked ? undefined : openSettings}
        triggerContent={
          <Row style={styles.row}>
            {!own && photo}
            <ShortName person={person} />
          </Row>
        }
      />
    </Row>
  );
}

type Person = Partial<Athlete> | undefined;

function Photo({ person }: { person: Person }) {
  const theme = useXeltoTheme();
  const narrow = isNarrow(useWindowDimensions().width);
  return (
    <ProfilePhoto
      user={person}
      size={narrow ? 30 : 32}
      isDark={theme.name === 'dark'}
      showEditBadge={false}
    />
  );
}

function ShortName({ person }: { person: Person }) {
  const theme = useXeltoTheme();
  const narrow = isNarrow(useWindowDimensions().width);
  const size = narrow ? { fontSize: 13, maxWidth: 66 } : { fontSize: 14, maxWidth: 82 };
  return (
    <DataText
      numberOfLines={1}
      adjustsFontSizeToFit
      minimumFontScale={0.8}
      style={[styles.shortName, size, { color: theme.text }]}
    >
      {shortName(person)}
    </DataText>
  );
}

const styles = StyleSheet.create({
  row: { flexShrink: 1, maxWidth: '100%', gap: 6 },
  name: { flexShrink: 1, minHeight: 44 },
  shortName: { flexShrink: 1, fontFamily: 'IRANSansX-Bold' },
});
