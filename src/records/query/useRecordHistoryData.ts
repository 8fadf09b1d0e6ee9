import { extractApiErrorMessage } from '#/backend/http/failureTexts';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useNextLook } from '#/shell/requests/useSignals';

interface RecordHistoryRead<Found> {
  /** Names all that the fetcher reads for. */
  scope: string;
  fetcher: (signal: AbortSignal) => Promise<Found>;
  defaultErrorMessage: string;
}

/**
 * What one choice of filters gives. Data, loading and error are always those of the current scope:
 * figures of another one are never shown. `refresh` keeps what is there until newer records come.
 */
export function useRecordHistoryData<Found>({
  scope,
  fetcher,
  defaultErrorMessage,
}: RecordHistoryRead<Found>) {
  const { data, error, loading, retry } = useAnswer({ ask: scope, read: fetcher });
  // The tab stays open behind the others, where new records don't reach it.
  useNextLook(() => {
    if (!loading) retry();
  });
  return {
    data,
    loading,
    error: error ? extractApiErrorMessage(error, defaultErrorMessage) : undefined,
    refresh: retry,
  };
}
