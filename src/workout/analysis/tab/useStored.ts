import { useEffect, useEffectEvent, useState } from 'react';

interface Stored<Value> {
  /** What the value belongs to, such as a workout. */
  about?: string | number;
  /** Counts until the phone has said what it keeps. */
  usual: Value;
  read: () => Promise<Value>;
  write: (value: Value) => Promise<void>;
}

/** A setting that the phone keeps. What the user chooses counts at once. */
export function useStored<Value>({ about, usual, read, write }: Stored<Value>) {
  const [known, setKnown] = useState<{ about?: string | number; value: Value }>();
  const readNow = useEffectEvent(read);
  useEffect(() => {
    let live = true;
    void readNow().then((value) => {
      if (!live) return;
      setKnown((before) => (before && before.about === about ? before : { about, value }));
    });
    return () => {
      live = false;
    };
  }, [about]);
  const choose = (value: Value) => {
    setKnown({ about, value });
    void write(value);
  };
  return [known && known.about === about ? known.value : usual, choose] as const;
}
