/*
 * Searches for Bluetooth devices and lets each one found be connected to and tried by hand, with
 * progress and timings as text. The visits module is loaded by the first search and then passed to
 * every device row. Each row owns one visit at a time, identified by its AbortController; whatever
 * arrives from an earlier visit is compared with it and dropped.
 */
import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { askBluetoothPermission, bluetooth } from '#/platform/bluetooth';
import type { FoundDevice } from '#/platform/bluetoothRadio';
import type { Acts, Tell } from './deviceVisits';
import { Sample } from './Sample';

/**
 * A type-only import leaves nothing at run time, so the module itself is loaded only by the
 * dynamic import in the search.
 */
type Visits = typeof import('./deviceVisits');

function Device({ device, visits }: { device: FoundDevice; visits: Visits }) {
  const theme = useXeltoTheme();
  const [acts, setActs] = useState<Acts>();
  const [busy, setBusy] = useState(false);
  const [news, setNews] = useState<Record<string, string>>({});
  // A ref, because running work must compare with the current visit and not with the one its
  // render saw. It causes no render itself; the state set alongside it does.
  const visiting = useRef<AbortController>(undefined);
  useEffect(() => () => visiting.current?.abort(), []);

  // The updater form keeps reports that arrive between two renders from overwriting each other. A
  // repeated name replaces its line.
  const tell = (name: string, value: string) => setNews((all) => ({ ...all, [name]: value }));

  // Runs one piece of work and reports it under its name: first an ellipsis, then progress, then
  // the result with the time taken, 2340 ms reading as 2.3 s. A rejection becomes text through
  // codeOf, so callers need not catch.
  async function run(name: string, work: (progress: Tell) => Promise<string>) {
    const visit = visiting.current;
    const isOpen = () => visiting.current === visit;
    const began = Date.now();
    setBusy(true);
    tell(name, '…');
    const result = await work((progress) => isOpen() && tell(name, progress)).catch(visits.codeOf);
    // The row may have been closed or reconnected during the wait. Without this check the old work
    // would clear the new visit's busy flag and write into its emptied news.
    if (!isOpen()) return;
    setBusy(false);
    tell(name, `${result} · ${((Date.now() - began) / 1000).toFixed(1)} s`);
  }

  function leave() {
    visiting.current?.abort();
    visiting.current = undefined;
    setActs(undefined);
    setBusy(false);
    setNews({});
  }

  // Closes the previous visit first, then stores the new controller before calling `run`, which
  // reads it at once to know which visit it belongs to.
  function connect() {
    leave();
    const visit = new AbortController();
    visiting.current = visit;
    const isOpen = () => visiting.current === visit;
    void run('connect', async () => {
      const found = await visits.visitOf(device)?.(
        device,
        visit.signal,
        (name, value) => isOpen() && tell(name, value),
      );
      // The acts become buttons only if the visit is still the current one when they arrive.
      if (isOpen()) setActs(found);
      return 'done';
    });
  }

  const { id, name, localName, rssi } = device;
  const lines = Object.entries(news).map(([subject, value]) => `${subject}: ${value}`);
  // The title wraps the name in Unicode isolate marks, so a right-to-left name cannot reorder the
  // id and signal strength after it. Act buttons are disabled while work runs, but connect and
  // close stay usable to break it off.
  return (
    <View testID={id}>
      <Sample title={`\u2068${name ?? localName}\u2069 · ${id} · ${rssi} dBm`} row>
        <DSButton size="sm" label="connect" onPress={connect} />
        {visiting.current && <DSButton size="sm" variant="neutral" label="close" onPress={leave} />}
        {Object.entries(acts ?? {}).map(([act, work]) => (
          <DSButton
            key={act}
            size="sm"
            variant="neutral"
            label={act}
            disabled={busy}
            onPress={() => void run(act, work)}
          />
        ))}
      </Sample>
      <DataText style={{ color: theme.text, textAlign: 'left' }}>{lines.join('\n')}</DataText>
    </View>
  );
}

/** Tries the links to devices by hand: those around, or in browsers the simulated ones. */
export function DevicesGallery() {
  const theme = useXeltoTheme();
  const [visits, setVisits] = useState<Visits>();
  const [found, setFound] = useState<FoundDevice[]>([]);
  const [state, setState] = useState('');
  const [searching, setSearching] = useState(false);

  // Searching is driven by the flag alone: setting it false, from the button or after an error,
  // runs the cleanup that ends the scan.
  useEffect(() => {
    if (!searching) return;
    // Does nothing until a scan exists, so the cleanup can call it at any moment.
    let stop = () => {};
    let wanted = true;
    async function search() {
      const loaded = await import('./deviceVisits');
      const allowed = await askBluetoothPermission(true);
      const current = allowed ? await bluetooth().state() : 'unauthorised';
      // Cleanup may have run during the awaits above; going on would start a scan that nobody
      // stops.
      if (!wanted) return;
      setVisits(loaded);
      setState(current);
      // Without permission, or with Bluetooth not on, the state is shown and the button falls back
      // to "search".
      if (current !== 'on') return setSearching(false);
      stop = bluetooth().scan(
        {},
        (device) => {
          if (!loaded.visitOf(device)) return;
          // A device reported again is ignored, so the list keeps its order and each row the
          // signal strength first seen.
          setFound((all) => (all.some(({ id }) => id === device.id) ? all : [...all, device]));
        },
        (error) => {
          setState(loaded.codeOf(error));
          setSearching(false);
        },
      );
    }
    void search();
    return () => {
      wanted = false;
      stop();
    };
  }, [searching]);

  // Found devices stay listed after a search stops, which keeps their rows mounted and any open
  // visit alive.
  return (
    <>
      <Sample title={`bluetooth: ${state}`} row>
        <DSButton
          label={searching ? 'stop' : 'search'}
          onPress={() => setSearching((already) => !already)}
        />
        <DataText style={{ color: theme.text }}>{found.length}</DataText>
      </Sample>
      {visits && found.map((device) => <Device key={device.id} device={device} visits={visits} />)}
    </>
  );
}
