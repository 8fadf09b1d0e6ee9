import { cleanup, configure } from '@testing-library/react/pure';
import { afterEach } from 'vitest';

export * from '@testing-library/react/pure';

configure({ asyncUtilTimeout: 10_000 });

// What stayed on the page would go on after its window is gone: the run fails then, though all tests pass.
afterEach(cleanup);
