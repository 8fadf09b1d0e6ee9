import { useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { resetWorkout } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { LocalWorkoutType } from '#/backend/types';
import { calendarAddParams } from '#/calendar/addDate';
import { useEntryAthlete } from '#/calendar/entries/entryAthlete';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatJalaliDateKeyDisplay } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { WhoseName } from '#/shell/chrome/WhoseName';
import { leaveInScreen } from '#/shell/navigation/unsavedForms';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { WorkoutChromeHeader } from '../detail/header/WorkoutChromeHeader';
import { CalendarWorkoutPicker } from './CalendarWorkoutPicker';
import { useWorkoutCreation } from './form/useFormSave';
import { WorkoutEditor } from './form/WorkoutForm';
import { WorkoutCreationMethods } from './WorkoutCreationMethods';

/** Where a new workout of a day begins: with its sport, then with the way to make it. */
export function Add() {
  useLocale();
  const theme = useXeltoTheme();
  const { params, open, back } = useScreen<'add'>();
  const { key } = useRoute();
  const date = params?.data?.date ?? calendarAddParams('add')?.data.date ?? '';
  const [sport, setSport] = useState<LocalWorkoutType>();
  // A workout that was created, and whose result wasn't saved, goes on under another sport.
  const creation = useWorkoutCreation();
  const selected = useEntryAthlete();

  const opening = (type: LocalWorkoutType, tab: 1 | 2) =>
    ({
      date,
      workoutType: type.id,
      workoutTypeName: type.name,
      workoutTypeEnglishName: type.english_name,
      route: 'add',
      tab,
    }) as const;

  async function start(method: 'library' | 'structured', type: LocalWorkoutType) {
    if (method === 'library') return open('library', { data: { date, workoutType: type.id } });
    await resetWorkout(dispatch);
    open('workoutForm', { data: opening(type, 2) });
  }

  return (
    <Page
      header={false}
      top={
        <WorkoutChromeHeader
          overArtwork
          mode="form"
          title={t('native.nf01eaa6a6db6')}
          onClose={back}
        />
      }
    >
      <WhoseName id={creation.athleteId ?? selected} />
      <Row style={[styles.day, { backgroundColor: theme.surfaceSunken }]}>
        <Icon name="ion/calendar-outline" size={18} color={theme.textMuted} />
        <DataText calendar kind="mediumTight" style={styles.date}>
          {t('addWorkout.addTo', { date: formatJalaliDateKeyDisplay(date) })}
        </DataText>
      </Row>
      {sport ? (
        <WorkoutCreationMethods
          sport={sport}
          onSport={(next) => {
            // What was typed for one sport goes with it.
            if (next.id !== sport.id) leaveInScreen(key, () => setSport(next));
          }}
          onMethod={(method) => void start(method, sport)}
          quickContent={
            <WorkoutEditor
              key={sport.id}
              embedded
              opening={opening(sport, 1)}
              creation={creation}
            />
          }
        />
      ) : (
        <>
          <Heading style={styles.question}>{t('addCalendar.question')}</Heading>
          <CalendarWorkoutPicker onSelect={setSport} />
        </>
      )}
    </Page>
  );
}

const styles = StyleSheet.create({
  day: {
    alignSelf: 'stretch',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 14,
  },
  date: { flexShrink: 1 },
  question: { fontSize: 17, lineHeight: 28, marginVertical: 8 },
});
