import { useMemo } from 'react';
import { useAppSelector } from '#/backend/store/store';
import { requestCalendarDate } from '#/calendar/requests';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Toaster } from '#/shell/chrome/Toaster';
import { navigateMainTab } from '#/shell/navigation/tabRegistry';
import { useScreen } from '#/shell/navigation/useScreen';
import { useUnsavedChanges } from '#/shell/navigation/useUnsavedChanges';
import { Page } from '#/shell/page/Page';
import { AtpProgramView } from '../program/AtpProgramView';
import { AtpEventModal } from '../race/AtpEventModal';
import { editPlan, showPlan } from '../wizard/changes';
import { lastRaceISO, seasonFigures } from '../wizard/wizard';
import { useSeasonPlan } from './useSeasonPlan';
import { useSeasonRaces } from './useSeasonRaces';
import { WizardFrame } from './WizardFrame';

/** The athlete whom a coach selected, else the user. */
function useSeasonOwner() {
  useLocale();
  const user = useAppSelector(({ Me }) => Me?.user);
  const athlete = useAppSelector((state) => state.athlete);
  const own = [user?.first_name, user?.last_name].filter(Boolean).join(' ').trim();
  return {
    id: athlete?.id ?? user?.id,
    name: athlete?.full_name || own || t('native.n0a12fb4ffc71'),
    photo: (athlete?.profile_image ?? user?.profile_image) || null,
  };
}

/** The annual plan: the steps in which a season is planned, or the plan that there is. */
export function ATPScreen() {
  const { navigation } = useScreen<'atp'>();
  const owner = useSeasonOwner();
  const season = useSeasonPlan(owner.id);
  const { wizard, change, loading, error } = season;
  const races = useSeasonRaces(owner.id, change);
  const figures = useMemo(() => seasonFigures(wizard), [wizard]);
  const { requestLeave } = useUnsavedChanges(navigation, wizard.changed, {
    ofAthlete: true,
    ofTab: true,
  });

  if (loading || error) {
    return (
      <Page key={owner.id} loading={loading} error={error} tryAgain={() => void season.retry()} />
    );
  }
  if (wizard.saved && wizard.viewing) {
    const { plan, weeks } = wizard.saved.season;
    const edit = () => {
      change(editPlan);
      const [text1, text2] = [t('native.nd6aa12d559e9'), t('native.n8353ffc1d117')];
      Toaster({ type: 'success', text1, text2 });
    };
    return (
      <Page scroll={false}>
        <AtpProgramView
          key={`${owner.id} ${plan.id}`}
          atp={plan}
          weeks={weeks}
          events={wizard.races}
          onEdit={edit}
          onDelete={() => void season.remove()}
          onPlanUpdated={(saved) => season.takeChange({ plan: saved })}
          onWeeksUpdated={(saved) => season.takeChange({ weeks: saved })}
          onReload={season.reload}
          onCalendar={(date) => {
            requestCalendarDate(date);
            navigateMainTab('calendar');
          }}
        />
      </Page>
    );
  }
  const last = lastRaceISO(wizard);
  const { startISO, today } = wizard;
  return (
    <>
      <WizardFrame
        wizard={wizard}
        figures={figures}
        change={change}
        owner={owner}
        races={{ ...season.races, ...races }}
        saving={season.saving}
        onSave={() => void season.save()}
        onView={() => requestLeave(() => change(showPlan))}
      />
      {owner.id !== undefined && (
        <AtpEventModal
          {...races.sheet}
          userId={owner.id}
          defaultDateISO={startISO <= today && today <= last ? today : startISO}
          minDateISO={startISO}
          maxDateISO={last}
        />
      )}
    </>
  );
}
