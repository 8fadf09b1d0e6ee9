import { type ReactNode, useEffect, useState } from 'react';

const MOMENT_MS = 150;

/** For loaders: most waits are over sooner, and end sooner without one to draw. */
export function AfterMoment({ children }: { children: ReactNode }) {
  const [passed, setPassed] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setPassed(true), MOMENT_MS);
    return () => clearTimeout(timer);
  }, []);
  return passed && children;
}
