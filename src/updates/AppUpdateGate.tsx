import { lazy, Suspense, useEffect, useRef, useState } from 'react';
import { removeOldPackages } from './apkDownload';
import { closedGate, startApkGate } from './apkGate';

const AppUpdateBottomSheet = lazy(async () => ({
  default: (await import('./AppUpdateBottomSheet')).AppUpdateBottomSheet,
}));

/** Shows the update sheet whenever a newer installer package is due. */
export function AppUpdateGate() {
  const [{ reply, currentVersion, visible }, setState] = useState(closedGate);
  const gate = useRef<ReturnType<typeof startApkGate>>(null);

  useEffect(() => {
    void removeOldPackages();
    const started = startApkGate(setState);
    gate.current = started;
    return started.stop;
  }, []);

  if (!reply) return null;
  return (
    <Suspense fallback={null}>
      <AppUpdateBottomSheet
        visible={visible}
        data={reply}
        currentVersion={currentVersion}
        onDismiss={reply.is_force ? undefined : () => gate.current?.dismiss()}
      />
    </Suspense>
  );
}
