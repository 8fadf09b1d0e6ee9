import { configure } from '@testing-library/react/pure';

export * from '@testing-library/react/pure';

configure({ asyncUtilTimeout: 10_000 });
