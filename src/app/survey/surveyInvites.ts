import { ApiService } from '#/backend/api/apiService';
import { APP_VERSION } from '#/backend/config';
import type { Id } from '#/backend/types';
import { isAppModalOpen } from '#/design/sheets/AppModal';
import { isAppActive, subscribeAppActive } from '#/platform/appState';
import { platformName } from '#/platform/device';
import { asyncStore } from '#/platform/kv';
import { randomUuid } from '#/platform/uuid';
import {
  hasSeenSurvey,
  markSurveyShown,
  parseSurveyCampaign,
  type SurveyCampaign,
  surveyStorageKey,
} from './surveyCampaign';

/** An invitation on the screen. */
export interface SurveyDisplay {
  campaign: SurveyCampaign;
  userId: Id;
  displayId: string;
}

const RETRY_MS = 3000;
const surveyPlatform = platformName === 'web' ? 'preview' : platformName;

/** Invites the user once the server, the phone and the screen allow it, until it is stopped. */
export function startSurveyInvites(userId: Id, show: (display: SurveyDisplay | null) => void) {
  let shown: SurveyDisplay | null = null;
  let counted: string | undefined;
  let stopped = false;
  let attempting = false;
  /** Changes whenever the app leaves or enters the foreground: what began before is void. */
  let generation = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function display(next: SurveyDisplay | null): void {
    shown = next;
    show(next);
  }

  async function findCampaign(isCurrent: () => boolean): Promise<SurveyCampaign | undefined> {
    const answer = await ApiService.getSurveyCampaign(surveyPlatform, APP_VERSION);
    const campaign = parseSurveyCampaign(answer?.campaign);
    if (!campaign || !isCurrent()) return undefined;
    const { max_views, cooldown_hours } = campaign;
    const key = surveyStorageKey(userId, campaign);
    if (await hasSeenSurvey(asyncStore, key, max_views === 1, cooldown_hours)) return undefined;
    // Only now: the tabs are quicker without the code for updates.
    const { checkApkUpdateOnce, shouldShowApkUpdate } = await import('#/updates/apkVersion');
    const update = await checkApkUpdateOnce();
    if (!isCurrent() || (update && shouldShowApkUpdate(update.result))) return undefined;
    return campaign;
  }

  async function attempt(): Promise<void> {
    if (stopped || attempting || shown || !isAppActive()) return;
    clearTimeout(timer);
    attempting = true;
    const started = generation;
    const isCurrent = () => !stopped && generation === started;
    const campaign = await findCampaign(isCurrent).catch(() => undefined);
    attempting = false;
    if (!isCurrent()) return attempt();
    if (!campaign) return;
    timer = setTimeout(() => {
      if (shown || !isAppActive()) return;
      if (isAppModalOpen()) timer = setTimeout(attempt, RETRY_MS);
      else display({ campaign, userId, displayId: randomUuid() });
    }, campaign.design.delay_seconds * 1000);
  }

  void attempt();
  const stopListening = subscribeAppActive((active) => {
    generation += 1;
    clearTimeout(timer);
    display(null);
    if (active) void attempt();
  });

  return {
    /** The invitation is on the screen; a display counts once, however often this is said. */
    noteShown(): void {
      if (!shown || shown.displayId === counted) return;
      const { campaign, displayId } = shown;
      counted = displayId;
      void markSurveyShown(
        asyncStore,
        surveyStorageKey(userId, campaign),
        campaign.max_views === 1,
      );
      ApiService.recordSurveyImpression({
        platform: surveyPlatform,
        version: APP_VERSION,
        revision: campaign.revision,
        display_id: displayId,
      }).catch(() => undefined);
    },
    close: () => display(null),
    stop(): void {
      stopped = true;
      clearTimeout(timer);
      stopListening();
      display(null);
    },
  };
}
