/*
 * Builds a table of partial ring states and shows RingTrendsCard once under each. Every entry is
 * laid over noRing and reaches the card through RingConnection, not through props. The step goal
 * is live state, so a goal saved in the 'readings' card comes back to it on the next render.
 */
import { useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { noRing } from '#/devices/connections/ring/noRing';
import { RingConnection, type RingConnectionState } from '#/shell/chrome/deviceConnections';
import { RingTrendsCard } from '#/wellness/ring/RingTrendsCard';
import { ringSample } from './ringSample';
import { Sample } from './Sample';

const nothing = () => undefined;
const saved = { id: 'C0:00:00:00:00:21', name: 'R02_1A2B' };

/** The ring's card on the home: with a month of readings, and in the states without any. */
export function RingGallery() {
  // Held in state so that every render and both entries with a history use the same sample.
  const [history] = useState(ringSample);
  const [stepGoal, setStepGoal] = useState(8000);
  // Stands in for a save that succeeds: it is async and resolves to true once the goal is set.
  const saveStepGoal = async (steps: number) => {
    setStepGoal(steps);
    return true;
  };
  const hrvFailed = { key: 'hrv_proxy:2027-01-01', reason: 'timeout' } as const;
  // Built during render because it reads the current stepGoal. 'partly read' copies the history
  // and filters its records into a new array, so the sample in 'readings' stays whole.
  const rings: Record<string, Partial<RingConnectionState>> = {
    readings: { saved, history, stepGoal, saveStepGoal },
    none: {},
    remembered: { saved, error: 'timeout' },
    connected: { saved, connected: true },
    'first sync': { saved, connected: true, syncing: true, syncProgress: 40 },
    'partly read': {
      saved,
      history: {
        ...history,
        failures: [hrvFailed],
        records: history.records.filter(({ key }) => key.startsWith('activity')),
      },
    },
  };
  return (
    <SafeAreaProvider>
      {Object.entries(rings).map(([name, ring]) => (
        <Sample key={name} title={name}>
          <RingConnection value={{ ...noRing, ...ring }}>
            <RingTrendsCard onConnect={nothing} />
          </RingConnection>
        </Sample>
      ))}
    </SafeAreaProvider>
  );
}
