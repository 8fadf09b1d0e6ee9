import { useState } from 'react';
import { useLocale } from '#/locale/useLocale';
import { useCheckin, useHomeCard } from '../checkinContext';
import { CheckinCard } from './CheckinCard';
import { CheckinRow } from './CheckinRow';
import { History } from './History';

interface DailyCheckinCardProps {
  variant?: 'default' | 'calendar';
}

/** Today's check-in of the signed-in athlete; nothing for whoever has none to answer. */
export function DailyCheckinCard({ variant = 'default' }: DailyCheckinCardProps) {
  useLocale();
  const checkin = useCheckin();
  const [historyOpen, setHistoryOpen] = useState(false);
  useHomeCard(false);
  if (!checkin) return null;
  if (variant === 'calendar') return <CheckinRow checkin={checkin} />;
  const showHistory = () => {
    setHistoryOpen(true);
    void checkin.loadHistory();
  };
  return (
    <>
      <CheckinCard checkin={checkin} onHistory={showHistory} />
      <History
        records={checkin.history}
        state={checkin.historyState}
        visible={historyOpen}
        onClose={() => setHistoryOpen(false)}
      />
    </>
  );
}
