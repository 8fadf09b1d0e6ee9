/*
 * Connects the check-in of the context with one of three looks: a row for the calendar, an entry
 * for the home, or a plain card. The home and default looks share a history sheet, whose opening
 * also starts the loading of its records. Without a check-in in the context nothing is drawn.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { useCheckin, useHomeCard } from '../checkinContext';
import { CheckinCard } from './CheckinCard';
import { CheckinRow } from './CheckinRow';
import { DailyCheckinEntry } from './DailyCheckinEntry';
import { History } from './History';

interface DailyCheckinCardProps {
  variant?: 'default' | 'calendar' | 'home';
  /** The home's card is on the screen, and offers the check-in by itself. */
  active?: boolean;
  presentation?: 'default' | 'welcome';
}

/** Today's check-in of the signed-in athlete; nothing for whoever has none to answer. */
export function DailyCheckinCard({
  variant = 'default',
  active = true,
  presentation = 'default',
}: DailyCheckinCardProps) {
  useLocale();
  const checkin = useCheckin();
  const [historyOpen, setHistoryOpen] = useState(false);
  // Called for each variant, as a hook may not be skipped; the others simply pass false. It also
  // has to stand before the return below.
  useHomeCard(variant === 'home' && active && checkin !== null);
  if (!checkin) return null;
  if (variant === 'calendar') return <CheckinRow checkin={checkin} />;
  const { today, error } = checkin;
  // Only these two errors concern the answers themselves. Another error reaches the home's entry
  // as 'unavailable', and only when there is no day to show.
  const refusal = error === 'invalid' || error === 'conflict' ? error : undefined;
  // Opens at once and lets the records arrive afterwards; the sheet is given the loading state for
  // that time.
  const showHistory = () => {
    setHistoryOpen(true);
    void checkin.loadHistory();
  };
  return (
    <View style={styles.card}>
      {variant === 'home' ? (
        <DailyCheckinEntry
          // Energy chosen yesterday says nothing of today.
          key={today?.local_date ?? ''}
          presentation={presentation}
          record={today?.checkin}
          pending={checkin.dayPending}
          refusal={refusal}
          refusedDay={checkin.refusedDay}
          loading={!today && !error}
          unavailable={!today && error !== ''}
          busy={checkin.busy}
          onStart={(energy) => void checkin.open(energy)}
          onCorrect={checkin.correct}
          onHistory={showHistory}
        />
      ) : (
        <CheckinCard checkin={checkin} onHistory={showHistory} />
      )}
      <History
        records={checkin.history}
        state={checkin.historyState}
        visible={historyOpen}
        onClose={() => setHistoryOpen(false)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ card: { alignSelf: 'stretch' } });
