import { useEffect, useRef, useState } from 'react';
import { late } from '#/shell/late/late';
import { removeOldPackages } from './apkDownload';
import { closedGate, startApkGate } from './apkGate';
import { getInstalledApkVersion } from './apkVersion';

const AppUpdateBottomSheet = late(
  async () => (await import('./AppUpdateBottomSheet')).AppUpdateBottomSheet,
  () => null,
);

/** Shows the update sheet whenever a newer installer package is due. */
export function AppUpdateGate() {
  const [{ reply, currentVersion, visible }, setState] = useState(closedGate);
  const gate = useRef<ReturnType<typeof startApkGate>>(null);

  useEffect(() => {
    void getInstalledApkVersion().then(removeOldPackages);
    const started = startApkGate(setState);
    gate.current = started;
    return started.stop;
  }, []);

  if (!reply) return null;
  return (
    <AppUpdateBottomSheet
      visible={visible}
      data={reply}
      currentVersion={currentVersion}
      onDismiss={reply.is_force ? undefined : () => gate.current?.dismiss()}
    />
  );
}
