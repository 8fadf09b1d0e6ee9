/*
 * Shows the stored recordings of one owner as pressable cards and hands the id of a pressed one to
 * the caller. The list is read from storage anew at each render, and a failed read becomes a
 * message where the cards would be. Each card then looks up its own ride in the outbox, whose
 * stage takes precedence over the status that was stored with the recording.
 */
import { FlatList, StyleSheet, View } from 'react-native';
import { XeltoSurface } from '#/design/controls/XeltoSurface';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { timeText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useRide } from '#/rides/outbox';
import { Page } from '#/shell/page/Page';
import { pageContent } from '#/shell/page/pageContent';
import { formatTime } from '../display/format';
import { RecordingStorage } from '../storage/RecordingStorage';
import type { RecordingSession } from '../types';
import { kilometres } from './figures';

function readList(ownerId: number): { recordings: RecordingSession[]; error?: string } {
  try {
    const stored = RecordingStorage.getStoredRecordings();
    // `filter` returns a new array, so the in-place `reverse` leaves the one that the storage
    // handed out in its order.
    return { recordings: stored.filter(({ userId }) => userId === ownerId).reverse() };
  } catch (error) {
    return { recordings: [], error: (error as Error).message };
  }
}

interface RecordingListProps {
  ownerId: number;
  onOpen: (id: string) => void;
}

export function RecordingList({ ownerId, onOpen }: RecordingListProps) {
  const theme = useXeltoTheme();
  const { recordings, error } = readList(ownerId);
  // A failed read also returns no recordings, so both texts reach the screen through the list's
  // empty component.
  const message = error
    ? t('recordSummary.readFailed', { reason: error })
    : t('recordSummary.empty');
  return (
    <Page title={t('recordSummary.list')} scroll={false}>
      <FlatList
        data={recordings}
        keyExtractor={({ id }) => id}
        contentContainerStyle={pageContent}
        ListEmptyComponent={
          <DataText
            accessibilityRole={error ? 'alert' : undefined}
            style={{ color: error ? theme.errorText : theme.textMuted }}
          >
            {message}
          </DataText>
        }
        renderItem={({ item }) => <Card session={item} onPress={() => onOpen(item.id)} />}
      />
    </Page>
  );
}

function Card({ session, onPress }: { session: RecordingSession; onPress: () => void }) {
  const theme = useXeltoTheme();
  const { id, sportType, startedAt, summary, status } = session;
  const ride = useRide(id);
  // While the outbox has a ride, the stored status isn't asked: a ride at 'waiting' isn't sent
  // even if the session says 'uploaded'. 'processing' counts as sent, for the server has the
  // recording by then.
  const isSent = ride ? ['processing', 'saved'].includes(ride.stage) : status === 'uploaded';
  // Without a ride this stays empty, which `??` below turns into 'local'. A session that is
  // 'finished' and has no ride is thus 'local', and one with a ride at 'waiting' is 'onItsWay'.
  const onItsWay = ride?.stage === 'refused' ? 'refused' : ride && 'onItsWay';
  const place = isSent ? 'sent' : (onItsWay ?? 'local');
  const muted = [styles.line, { color: theme.textMuted }];
  return (
    <PressTarget onPress={onPress} style={styles.press}>
      <XeltoSurface radius={20} entrance={false} style={styles.card}>
        <View style={styles.lines}>
          <DataText style={[styles.sport, { color: theme.text, fontFamily: theme.fontBold }]}>
            {t(`recordSummary.${sportType}`)}
          </DataText>
          <DataText calendar style={muted}>
            {timeText(startedAt)}
          </DataText>
          {summary && (
            <DataText style={muted}>
              {[kilometres(summary.distance), formatTime(summary.elapsedTime)].join(' · ')}
            </DataText>
          )}
          <DataText style={[styles.line, { color: theme.textSubtle }]}>
            {t(`recordSummary.${place}`)}
          </DataText>
        </View>
      </XeltoSurface>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  press: { width: '100%', alignItems: 'stretch' },
  card: { padding: 16 },
  lines: { gap: 4 },
  sport: { fontSize: 16, lineHeight: 26 },
  line: { fontSize: 13, lineHeight: 21 },
});
