/*
 * Keeps track of which chart is being set up and which is having its load calculated anew, and
 * returns the sheets for both with the functions that open them. Each sheet is open while its
 * state holds a subject and closes when that becomes undefined. Opened sits between state and
 * sheet, so that a closing sheet still has its content. A detour to the zones parks the
 * recalculation under a key of the screen, and the next focus picks it up again.
 */
import { useFocusEffect } from '@react-navigation/native';
import { Fragment, type ReactNode, useCallback, useEffectEvent, useState } from 'react';
import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { ChartEntry } from '#/backend/types';
import { goOnWithAthlete } from '#/shell/chrome/athleteRecord';
import { useScreen } from '#/shell/navigation/useScreen';
import { positiveNumber } from '#/workout-model/numbers';
import type { DedicatedMetric } from '../dedicated/athleteCharts';
import {
  type PmcRecalculateDraft,
  rememberPmcFtpReturn,
  takePmcFtpReturn,
} from '../dedicated/ftpReturn';
import type { ChosenRange, DisplayRange } from '../range/ranges';
import { MetricsChartSettingsModal } from './MetricsChartSettingsModal';
import { PeriodicChartSettingsModal } from './PeriodicChartSettingsModal';
import { PmcRecalculateModal } from './PmcRecalculateModal';
import { PmcSettingsModalFull } from './PmcSettingsModalFull';
import { PowerProfileSettingsModal } from './PowerProfileSettingsModal';
import { useRecalculation } from './useRecalculation';

interface ChartSheetsOptions {
  userId: number;
  metric?: DedicatedMetric;
  /** The days that the charts show. */
  dateRange: DisplayRange;
  /**
   * Parked together with the draft when the user leaves to edit the FTP, and handed to onChosen on
   * the way back.
   */
  chosen: ChosenRange;
  /** Brings back what was chosen before the FTP was edited. */
  onChosen: (chosen: ChosenRange) => void;
  onSaved: () => void;
}

/**
 * The draft is there only after a return from editing the FTP; otherwise the sheet opens without
 * one.
 */
interface RecalculationSubject {
  entry: ChartEntry;
  draft?: PmcRecalculateDraft;
}

/** The sheets in which a chart is set up and its load calculated anew; the screen draws them once. */
export function useChartSheets({
  userId,
  metric,
  dateRange,
  chosen,
  onChosen,
  onSaved,
}: ChartSheetsOptions) {
  const { open } = useScreen<'readinessChart'>();
  // Shared by the load settings and the recalculation sheet, so a calculation started in one also
  // counts as busy in the other.
  const recalculation = useRecalculation(userId);
  const [edited, setEdited] = useState<ChartEntry>();
  const [calculated, setCalculated] = useState<RecalculationSubject>();
  // The store holds one athlete, whose FTP may be used only if it is the user of these charts; for
  // another one it is null.
  const ftp = useAppSelector(({ athlete }) =>
    sameId(athlete?.id, userId) ? positiveNumber(athlete?.setting?.ftp) : null,
  );

  // Keeps the parked state of different screens apart: user 5 without a metric gets 5:charts.
  const screen = `${userId}:${metric ?? 'charts'}`;
  // An effect event sees the newest screen and onChosen, while the focus callback stays the same
  // and doesn't run again with each render.
  const comeBack = useEffectEvent(() => {
    const parked = takePmcFtpReturn(screen);
    if (!parked) return;
    onChosen(parked.chosen);
    setCalculated(parked);
  });
  useFocusEffect(useCallback(() => comeBack(), []));

  // Zones are edited for the selected athlete.
  const editFtp = (entry: ChartEntry, draft: PmcRecalculateDraft) =>
    goOnWithAthlete(userId, undefined, () => {
      // The draft is parked before the sheet is closed and the other screen opened, so that it is
      // there when this screen gets the focus again.
      rememberPmcFtpReturn(screen, { entry, draft, chosen });
      setCalculated(undefined);
      open('PowerZone', { from: 'pmcRecalculate' });
    });
  return {
    openSettings: setEdited,
    openRecalculation: (entry: ChartEntry) => setCalculated({ entry }),
    sheets: (
      <>
        <Opened subject={edited}>
          {(entry, visible) => {
            const sheet = { visible, entry, onSaved, onClose: () => setEdited(undefined) };
            switch (entry.chart_type) {
              case 'metrics_chart':
                return <MetricsChartSettingsModal {...sheet} />;
              case 'periodic_chart':
                return <PeriodicChartSettingsModal {...sheet} />;
              case 'power_profile':
                return <PowerProfileSettingsModal {...sheet} />;
              // The new setting is put into a copy of the entry, because the entry held here is
              // still the one from before the save.
              case 'pmc_report':
                return (
                  <PmcSettingsModalFull
                    {...sheet}
                    dateRange={dateRange}
                    recalculation={recalculation}
                    onRecalculate={(setting) => setCalculated({ entry: { ...entry, setting } })}
                  />
                );
              default:
                return null;
            }
          }}
        </Opened>
        <Opened subject={calculated}>
          {({ entry, draft }, visible) => (
            <PmcRecalculateModal
              visible={visible}
              userId={userId}
              entry={entry}
              dateRange={dateRange}
              draft={draft}
              ftp={ftp}
              recalculation={recalculation}
              onEditFtp={(choice) => editFtp(entry, choice)}
              onClose={() => setCalculated(undefined)}
            />
          )}
        </Opened>
      </>
    ),
  };
}

interface OpenedProps<Subject> {
  subject: Subject | undefined;
  children: (subject: Subject, visible: boolean) => ReactNode;
}

/** Gives each opening a sheet of its own, which keeps what it is about while it slides out. */
function Opened<Subject>({ subject, children }: OpenedProps<Subject>) {
  // Counts the openings to use as a key. The first subject gets 1 and keeps it while closing; the
  // next opening gets 2, so its sheet mounts afresh with no leftover state.
  const [last, setLast] = useState({ subject, openings: 0 });
  const [open, setOpen] = useState(false);
  // State is set during the render, which React repeats at once. The condition is false on that
  // second pass, so it can't loop.
  if (open !== (subject !== undefined)) {
    setOpen(subject !== undefined);
    if (subject !== undefined) setLast({ subject, openings: last.openings + 1 });
  }
  if (last.subject === undefined) return null;
  return <Fragment key={last.openings}>{children(last.subject, subject !== undefined)}</Fragment>;
}
