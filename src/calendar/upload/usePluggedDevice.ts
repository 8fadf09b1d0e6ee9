import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { watchFitnessDevice } from '#/devices/usb/usbBridge';

interface PluggedDeviceOptions {
  /** Files are going up another way. */
  busy: boolean;
  /** The days shown are the user's own: what is new may go there without being asked for. */
  isOwn: boolean;
}

/** The sheet for the files of a plugged-in device, which opens by itself when one is plugged in. */
export function usePluggedDevice({ busy, isOwn }: PluggedDeviceOptions) {
  const [plugged, setPlugged] = useState(false);
  const [visible, setVisible] = useState(false);
  const [autoStartSync, setAutoStart] = useState(false);
  const watching = useIsFocused() && !busy;

  const open = (autoStart: boolean) => {
    setAutoStart(autoStart);
    setVisible(true);
  };
  const tell = useEffectEvent((connected: boolean) => {
    if (connected && !plugged) open(isOwn);
    setPlugged(connected);
  });
  useEffect(
    () => (watching ? watchFitnessDevice((connected) => tell(connected)) : undefined),
    [watching],
  );

  return { plugged, visible, autoStartSync, open, close: () => setVisible(false) };
}
