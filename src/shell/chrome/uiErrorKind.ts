import { t } from '#/locale/translate';

type UiErrorKind = 'forbidden' | 'missing' | 'rateLimit' | 'load' | 'timeout' | 'connection';

interface Failure {
  message?: unknown;
  code?: unknown;
  status?: unknown;
  response?: { status?: unknown } | null;
  data?: { status?: unknown } | null;
}

const byStatus: Record<number, UiErrorKind> = {
  403: 'forbidden',
  404: 'missing',
  429: 'rateLimit',
};

const timeoutCodes = ['ECONNABORTED', 'ETIMEDOUT'];

const spoken = ['timeout', 'connection'] as const;

/** What a failure means to the user. A status decides; without one the failure's words do. */
export function uiErrorKind(error: unknown): UiErrorKind {
  const failure: Failure = typeof error === 'object' && error !== null ? error : {};
  const status = Number(failure.response?.status ?? failure.status ?? failure.data?.status);
  if (status >= 400) return byStatus[status] ?? 'load';

  const text = String(failure.message ?? error ?? '');
  const { code } = failure;
  if (/timeout|timed out/i.test(text) || timeoutCodes.includes(String(code))) return 'timeout';
  const offline =
    /network request failed|network error|failed to fetch|loading module|offline|ERR_NETWORK/i;
  if (offline.test(text) || code === 'ERR_NETWORK') return 'connection';
  // Of some failures only the text is left that the user would read.
  return spoken.find((kind) => text === t(`uiStates.${kind}Body`)) ?? 'load';
}
