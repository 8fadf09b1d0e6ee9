import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { campaign } from './campaign.fixture';

const phone = vi.hoisted(() => ({
  stored: new Map<string, string>(),
  storeFails: false,
  active: true,
  listeners: new Set<(active: boolean) => void>(),
  modalOpen: false,
  update: { needs_update: false, is_force: false },
  campaign: undefined as unknown,
  fetched: 0,
  impressions: [] as object[],
}));
vi.mock('#/platform/kv', () => ({
  asyncStore: {
    get: async (key: string) => {
      if (phone.storeFails) throw new Error('The store is broken');
      return phone.stored.get(key) ?? null;
    },
    set: async (key: string, text: string) => {
      if (phone.storeFails) throw new Error('The store is broken');
      phone.stored.set(key, text);
    },
  },
}));
vi.mock('#/platform/appState', () => ({
  isAppActive: () => phone.active,
  subscribeAppActive: (listener: (active: boolean) => void) => {
    phone.listeners.add(listener);
    return () => phone.listeners.delete(listener);
  },
}));
vi.mock('#/design/sheets/AppModal', () => ({ isAppModalOpen: () => phone.modalOpen }));
vi.mock('#/updates/apkVersion', () => ({
  checkApkUpdateOnce: async () => ({ result: phone.update }),
  shouldShowApkUpdate: ({ needs_update, is_force }: typeof phone.update) =>
    needs_update || is_force,
}));
vi.mock('#/backend/api/apiService', () => ({
  ApiService: {
    getSurveyCampaign: async () => {
      phone.fetched += 1;
      return { campaign: phone.campaign };
    },
    recordSurveyImpression: async (body: object) => void phone.impressions.push(body),
  },
}));

const initial = { ...phone };
let surveys: typeof import('./surveyCampaign') & typeof import('./surveyInvites');

/** The app as freshly started: what it held in memory is gone. */
async function start(): Promise<void> {
  vi.resetModules();
  phone.listeners.clear();
  surveys = { ...(await import('./surveyCampaign')), ...(await import('./surveyInvites')) };
}

beforeEach(async () => {
  vi.useFakeTimers();
  Object.assign(phone, initial, { stored: new Map(), impressions: [], campaign });
  await start();
});
afterEach(() => void vi.useRealTimers());

describe('a campaign', () => {
  const { content, design } = campaign;
  const long = 9_007_199_254_740_992;

  it.each<[string, object, boolean]>([
    ['as described', {}, true],
    ['with members nobody knows', { audience: 'all' }, true],
    ['with empty extras', { content: { ...content, poster_url: null, hint: null } }, true],
    ['with a number as text', { max_views: '1' }, false],
    ['with a broken number', { cooldown_hours: 1.5 }, false],
    ['with an id too long to be exact', { id: long }, false],
    ['with another storage key', { storage_key: 'spring_1' }, false],
    ['without a design', { design: undefined }, false],
    ['with a blank title', { content: { ...content, title: ' ' } }, false],
    ['with an open address', { content: { ...content, cta_url: 'http://survey.example' } }, false],
    ['with a script', { content: { ...content, cta_url: 'javascript:https://a' } }, false],
    ['with a poster from elsewhere', { content: { ...content, poster_url: '/a.png' } }, false],
    ['with a short colour', { design: { ...design, button_color: '#fff' } }, false],
    ['with a picture too high', { design: { ...design, image_height: 321 } }, false],
  ])('%s is accepted: %3$j', (_, changes, accepted) => {
    const received = { ...campaign, ...changes };
    expect(surveys.parseSurveyCampaign(received)).toBe(accepted ? received : null);
  });
});

describe('an invitation', () => {
  /** Invites the user for a while and tells how often an invitation came up. */
  async function invite(userId: number, seconds = 11) {
    let shown = 0;
    const invites = surveys.startSurveyInvites(userId, (display) => {
      if (!display) return;
      shown += 1;
      invites.noteShown();
      invites.noteShown();
    });
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    return { invites, shown: () => shown };
  }
  const shownTo = async (userId: number, seconds?: number) => {
    const { invites, shown } = await invite(userId, seconds);
    invites.stop();
    return shown();
  };
  const switchApp = async (active: boolean, seconds: number) => {
    phone.active = active;
    for (const listener of [...phone.listeners]) listener(active);
    await vi.advanceTimersByTimeAsync(seconds * 1000);
  };

  it('comes once for each user, also after a restart, and is counted once', async () => {
    expect([await shownTo(1, 9), await shownTo(1), await shownTo(1), await shownTo(2)]).toEqual([
      0, 1, 0, 1,
    ]);
    expect(phone.impressions).toHaveLength(2);
    expect(phone.impressions[0]).toEqual({
      platform: 'preview',
      version: expect.any(String),
      revision: 4,
      display_id: expect.stringMatching(
        /^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/,
      ),
    });
    await start();
    expect([await shownTo(1), await shownTo(3)]).toEqual([0, 1]);
  });

  it('comes back after its pause when it may be seen more often', async () => {
    phone.campaign = { ...campaign, max_views: 3 };
    expect([await shownTo(1), await shownTo(1)]).toEqual([1, 0]);
    await start();
    expect(await shownTo(1)).toBe(0);
    vi.setSystemTime(Date.now() + 24 * 3_600_000);
    expect(await shownTo(1)).toBe(1);
  });

  it('is remembered while the app runs though the store is broken', async () => {
    phone.storeFails = true;
    expect([await shownTo(1), await shownTo(1)]).toEqual([1, 0]);
  });

  it('starts over when the app comes back', async () => {
    const { shown } = await invite(1, 5);
    await switchApp(false, 20);
    await switchApp(true, 9);
    expect([shown(), phone.fetched]).toEqual([0, 2]);
    await vi.advanceTimersByTimeAsync(2000);
    expect(shown()).toBe(1);
  });

  it('waits until nothing else is open', async () => {
    phone.modalOpen = true;
    const { shown } = await invite(1, 12);
    phone.modalOpen = false;
    await vi.advanceTimersByTimeAsync(10_000);
    expect(shown()).toBe(0);
    await vi.advanceTimersByTimeAsync(2000);
    expect([shown(), phone.fetched]).toEqual([1, 2]);
  });

  it('gives way to an update', async () => {
    phone.update = { needs_update: true, is_force: false };
    expect(await shownTo(1)).toBe(0);
  });
});
