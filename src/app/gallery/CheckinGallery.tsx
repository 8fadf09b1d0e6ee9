/*
 * Shows the daily check-in's cards, form, history and trend in fixed states, without loading or
 * saving anything. Each card state is a partial view merged over an empty one and handed down
 * through the check-in context, whereas the form takes its state as props. The example records are
 * counted back from the phone's day, read once when the module loads.
 */
import { type ReactNode, useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { DSButton } from '#/design/controls/DSButton';
import { addDays, phoneDay } from '#/locale/serverDay';
import { DailyCheckinCard } from '#/wellness/checkin/cards/DailyCheckinCard';
import { History } from '#/wellness/checkin/cards/History';
import { CheckinContext } from '#/wellness/checkin/checkinContext';
import { makeDraft } from '#/wellness/checkin/checkinModel';
import { checkinOf, dayOf, measured } from '#/wellness/checkin/checkins.fixture';
import { emptyView } from '#/wellness/checkin/dailyCheckin';
import { DailyCheckinForm } from '#/wellness/checkin/form/DailyCheckinForm';
import { CheckinTrend } from '#/wellness/checkin/trend/CheckinTrend';
import type { DailyCheckinState, DailyCheckinView } from '#/wellness/checkin/types';
import { Sample } from './Sample';

const date = phoneDay();
const nothing = async () => undefined;
const actions = {
  open: nothing,
  correct: () => undefined,
  close: async () => true,
  change: () => undefined,
  submit: nothing,
  editCompleted: () => undefined,
  refresh: nothing,
  reloadLatest: async () => false,
  loadHistory: nothing,
  canPrompt: () => false,
};

/**
 * Newest first, with a day left out after every five records: index 4 is 4 days back and index 5
 * is 6 days back, so 26 records reach 30 days back. The resting rate is null at every third index,
 * and the record two places back is marked late, which gives the trend gaps and the history a
 * special row.
 */
const records = Array.from({ length: 26 }, (_, back) =>
  checkinOf(addDays(date, -back - Math.floor(back / 5)), {
    received_late: back === 2,
    biometrics: {
      hrv: measured(60 + ((back * 7) % 15), 'ms'),
      rhr: back % 3 ? measured(50 + (back % 4), 'bpm') : null,
      sleep_duration: measured(400 + back * 3, 'min'),
    },
  }),
);
/**
 * Spreads the fixture's own answers first, so only energy and the illness flag differ from an
 * ordinary day.
 */
const ill = checkinOf(date, {
  status: 'review',
  reasons: ['symptoms', 'energy'],
  answers: { ...checkinOf(date).answers, energy: 1, illness_or_unusual_pain: true },
});

/**
 * The key is the sample's title, and the value holds only what differs from the empty view;
 * `loading` therefore adds nothing.
 */
const states: Record<string, Partial<DailyCheckinView>> = {
  open: { today: dayOf(date, null), promptDismissed: true },
  saved: { today: dayOf(date, checkinOf(date)) },
  attention: { today: dayOf(date, ill) },
  pending: { today: dayOf(date, null), pending: true, dayPending: true },
  refused: { today: dayOf(date, null), error: 'invalid', refusedDay: addDays(date, -1) },
  loading: {},
  unavailable: { error: 'unavailable' },
};

function Provided({ view, children }: { view: Partial<DailyCheckinView>; children: ReactNode }) {
  // Order matters: the chosen view comes last, so it can override the history, its state or even
  // an action.
  const state: DailyCheckinState = {
    ...emptyView,
    history: records,
    historyState: 'loaded',
    ...actions,
    ...view,
  };
  return <CheckinContext value={state}>{children}</CheckinContext>;
}

/**
 * A draft for a day without a check-in, filled with the answers of the ill day, so the form opens
 * already answered.
 */
const answered = { ...makeDraft(dayOf(date, null)), answers: ill.answers };
/**
 * These are spread after the form's default props and win over them. The value type is plain
 * `object`, so the compiler does not catch a misspelled prop name here.
 */
const forms: Record<string, object> = {
  waiting: { pending: true, error: 'offline' },
  refused: { pending: true, error: 'conflict' },
  'an earlier day': { error: 'invalid', isOver: true },
  'not kept': { error: 'storage' },
  sending: { pending: true, busy: true },
  done: { completed: true, today: dayOf(date, ill) },
};

/** The daily check-in in its states. */
export function CheckinGallery() {
  // The name of the open form state; undefined keeps the form hidden, and closing sets it back.
  const [form, setForm] = useState<string>();
  const [historyOpen, setHistoryOpen] = useState(false);
  // The history opens from the button at the top or from the first trend, through one flag. The
  // second trend rebuilds every record from its date alone, dropping the biometrics set above, and
  // the third gets no records at all.
  return (
    <SafeAreaProvider>
      <Sample title="form" row>
        {Object.keys(forms).map((name) => (
          <DSButton key={name} size="sm" label={name} onPress={() => setForm(name)} />
        ))}
        <DSButton size="sm" label="history" onPress={() => setHistoryOpen(true)} />
      </Sample>
      <DailyCheckinForm
        visible={form !== undefined}
        draft={answered}
        today={dayOf(date, null)}
        completed={false}
        pending={false}
        busy={false}
        error=""
        sport="swimming"
        onChange={nothing}
        onClose={() => setForm(undefined)}
        onSubmit={nothing}
        onRetry={nothing}
        onReload={actions.reloadLatest}
        onConnect={nothing}
        {...forms[form ?? '']}
      />
      <History records={records} visible={historyOpen} onClose={() => setHistoryOpen(false)} />
      <Sample title="CheckinTrend">
        <CheckinTrend records={records} onHistory={() => setHistoryOpen(true)} />
        <CheckinTrend records={records.map((each) => checkinOf(each.local_date))} />
        <CheckinTrend records={[]} />
      </Sample>
      {Object.entries(states).map(([name, view]) => (
        <Provided key={name} view={view}>
          <Sample title={name}>
            <DailyCheckinCard variant="home" />
            <DailyCheckinCard variant="home" presentation="welcome" />
            <DailyCheckinCard />
            <DailyCheckinCard variant="calendar" />
          </Sample>
        </Provided>
      ))}
    </SafeAreaProvider>
  );
}
