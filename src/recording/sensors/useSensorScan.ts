import { useEffect, useRef, useState } from 'react';
import { BleSingleton, type SensorScanResult } from '#/devices/protocols/sensors/BleManagerService';
import { t } from '#/locale/translate';
import { after } from '#/platform/after';
import { systemAlert } from '#/platform/alert';
import { openBluetoothSettings } from '#/platform/bluetooth';
import { type BluetoothError, BluetoothFailure } from '#/platform/bluetoothRadio';
import { openAppSettings, openLocationSettings } from '#/platform/links';
import { updateScannedSensor } from './sensorLists';

const SCAN_MS = 15_000;

const leadToSettings = (title: string, message: string, openSettings: () => Promise<void>) =>
  systemAlert(title, message, [
    { text: t('native.nfa7af603d430'), cancel: true },
    {
      text: t('native.n899e530c91ca'),
      onPress: () => void openSettings().catch(() => undefined),
    },
  ]);

function tellFailure(error: unknown): void {
  if ((error as BluetoothError).errorCode === BluetoothFailure.placeOff) {
    const message = t('sensorPair.locationOff');
    leadToSettings(t('native.nc16edba1d316'), message, openLocationSettings);
  } else systemAlert(t('native.n28954419dfe6'), t('native.n1d4be03936a5'));
}

/** Looks for sensors nearby when asked; what was found stays until the next search. */
export function useSensorScan() {
  const [scanning, setScanning] = useState(false);
  const [found, setFound] = useState<SensorScanResult[]>([]);
  const stopTimer = useRef<() => void>(undefined);
  const left = useRef(false);
  useEffect(() => {
    left.current = false;
    return () => {
      left.current = true;
      stopTimer.current?.();
      BleSingleton.stopScan();
    };
  }, []);

  async function begin() {
    if (!(await BleSingleton.requestPermissions())) {
      leadToSettings(t('native.nebc7bc159c8f'), t('native.nd682ee716cdb'), openAppSettings);
      return false;
    }
    if (!(await BleSingleton.isBluethoothEnabled())) {
      const message = t('native.n1fbed4bb57eb');
      leadToSettings(t('native.na1b603c8da74'), message, openBluetoothSettings);
      return false;
    }
    if (left.current) return false;
    setFound([]);
    stopTimer.current = after(SCAN_MS, () => setScanning(false));
    BleSingleton.startScan(
      (result) => setFound((list) => updateScannedSensor(list, result)),
      (error) => {
        stopTimer.current?.();
        setScanning(false);
        tellFailure(error);
      },
    );
    return true;
  }

  async function scan() {
    setScanning(true);
    const begun = await begin().catch((error) => {
      tellFailure(error);
      return false;
    });
    if (!begun) setScanning(false);
  }
  return { scanning, found, scan: () => void scan() };
}
