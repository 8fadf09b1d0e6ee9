/*
 * Connects the update engine to the real platform, server address, store and clock, and exports
 * the functions that the rest of the app calls.
 */
import { SERVER_URL } from '#/backend/config';
import { DebugLogger } from '#/backend/services/logger';
import * as store from '#/backend/storage/durableStore';
import { after } from '#/platform/after';
import { isAppActive, subscribeAppActive } from '#/platform/appState';
import { platformName } from '#/platform/device';
import { download } from '#/platform/download';
import { files } from '#/platform/files';
import { subscribeNetwork } from '#/platform/network';
import { restartApp, runsPackageScript } from '#/platform/restart';
import { createOtaEngine } from './otaEngine';
import { buildTrustRules } from './releaseTrust';

/**
 * Built once, when the module is first loaded, so that all importers share one engine. The queue
 * in createOtaInstallation only orders work within one installation object; a second one could
 * move the same folders at the same time.
 */
export const {
  checkForUpdates,
  startOtaUpdateResilience,
  checkOtaUpdateStatus,
  installOtaUpdate,
  restartForPendingOta,
  getInstalledOtaLabel,
} = createOtaEngine({
  android: platformName === 'android',
  address: `${SERVER_URL}/app/ota-bundle`,
  files,
  store,
  log: DebugLogger,
  trust: buildTrustRules,
  download,
  restart: restartApp,
  runsPackageScript,
  now: Date.now,
  after,
  isActive: isAppActive,
  subscribeActive: subscribeAppActive,
  subscribeNetwork,
});
