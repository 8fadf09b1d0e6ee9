/*
 * Shows a coach the recent check-ins of one athlete as a trend, with the full history behind it.
 * Records and loading state come from one hook and feed both the trend and the history, so the two
 * agree. Only whether the history is open is kept here.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { Row } from '#/design/Row';
import { NeuRaisedSurface } from '#/design/surfaces/NeuRaisedSurface';
import { OtaImage } from '#/design/surfaces/OtaImage';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { dailyCheckinArtwork } from '../artwork';
import { CheckinTrend } from '../trend/CheckinTrend';
import { History } from './History';
import { useAthleteCheckins } from './useAthleteCheckins';

/** How an athlete has been lately, for his coach. */
export function CoachDailyCheckinCard({ athleteId }: { athleteId: number }) {
  useLocale();
  const coachId = useAppSelector(({ Me }) => Number(Me?.user?.id));
  // Failure and records can come together: the trend then stays and the note is added below it.
  // The trend is keyed by athlete, so whatever was chosen in it does not carry over to another
  // one.
  const { records, state } = useAthleteCheckins(athleteId, coachId);
  const [historyOpen, setHistoryOpen] = useState(false);
  const failed = state === 'failed';
  // Outside a failure this note is seen only while there are no records, where it separates 'still
  // loading' from 'nothing there'. The picture goes with these two and is left out on a failure.
  const note = failed ? 'unavailable' : state === 'loading' ? 'loading' : 'empty';
  return (
    <NeuRaisedSurface style={styles.card}>
      <Heading kind="title">{t('checkinTrend.title')}</Heading>
      {records.length > 0 && (
        <CheckinTrend key={athleteId} records={records} onHistory={() => setHistoryOpen(true)} />
      )}
      {(records.length === 0 || failed) && (
        <Row style={styles.empty}>
          {!failed && (
            <OtaImage
              aria-hidden
              source={dailyCheckinArtwork('cycling')}
              otaAssetPath="drawable-mdpi/src_assets_images_dailycheckin_cyclingcalm.jpg"
              style={styles.picture}
            />
          )}
          <DataText kind="mediumTight" tone="muted" style={styles.note}>
            {t(`dailyCheckin.${note}`)}
          </DataText>
        </Row>
      )}
      <History
        records={records}
        state={state}
        visible={historyOpen}
        onClose={() => setHistoryOpen(false)}
      />
    </NeuRaisedSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 16 },
  empty: { gap: 12 },
  picture: { width: 76, height: 64, borderRadius: 12 },
  note: { flex: 1 },
});
