import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { AdvancedPerformance } from '#/backend/types';
import { Action, Choices } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { accentColor } from '#/design/theme/accents';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import type { useAnswer } from '#/shell/requests/useAnswer';
import { serverNumber } from '#/workout-model/numbers';
import { FigureTiles, MiniLineChart, measure, NoFigures } from './figures';
import { InsightCard } from './InsightCard';
import type { ExplainedInsight } from './types';

/** The shortest efforts that the FTP may be estimated from, in seconds. */
export const EFTP_MIN_DURATIONS = [180, 300, 600, 1200, 1800] as const;

type Performance = Pick<
  ReturnType<typeof useAnswer<AdvancedPerformance>>,
  'data' | 'error' | 'loading' | 'retry'
>;

interface PowerInsightProps {
  performance: Performance;
}

interface FrameProps<Block> extends PowerInsightProps {
  type: ExplainedInsight;
  block: (found: AdvancedPerformance) => Block | null | undefined;
  /** Stands above the figures also while there are none. */
  choices?: ReactNode;
  figures: (block: Block) => ReactNode;
}

/** Figures where there are some, else why there are none. */
function PowerInsight<Block extends { status?: string | null; reason?: string | null }>({
  type,
  performance: { data, error, loading, retry },
  block,
  choices,
  figures,
}: FrameProps<Block>) {
  const found = data && block(data);
  return (
    <InsightCard type={type}>
      {choices}
      <LoadingContent
        loading={loading}
        renderContent={() => {
          if (error && !data) return <Unavailable onRetry={retry} />;
          if (found?.status === 'ready')
            return <View style={styles.figures}>{figures(found)}</View>;
          return <NoFigures reason={found?.reason} />;
        }}
      />
    </InsightCard>
  );
}

export const Unavailable = ({ onRetry }: { onRetry: () => void }) => (
  <View style={styles.unavailable}>
    <Copy muted>{t('profileCurves.unavailable')}</Copy>
    <Action label={t('common.retry')} onPress={onRetry} />
  </View>
);

interface EstimatedFtpProps extends PowerInsightProps {
  shortest: number;
  onShortest: (seconds: number) => void;
}

export function EstimatedFtp({ performance, shortest, onShortest }: EstimatedFtpProps) {
  return (
    <PowerInsight
      type="estimated_ftp"
      performance={performance}
      block={({ estimated_ftp }) => estimated_ftp}
      choices={
        <Choices
          items={EFTP_MIN_DURATIONS.map((value) => ({
            value,
            label: `${value / 60} ${t('native.nb15aa8e25edd')}`,
          }))}
          value={shortest}
          onChange={onShortest}
        />
      }
      figures={(ftp) => {
        const delta = serverNumber(ftp.delta_from_configured_watts);
        const evidence = recordsOf(ftp.evidence).map((each) => each.estimated_ftp_watts);
        const { level, score } = ftp.confidence ?? {};
        return (
          <>
            <FigureTiles
              figures={[
                [t('native.n6c63b52ec8ac'), measure(ftp.configured_ftp_watts, 'W')],
                ['eFTP', measure(ftp.eftp_watts, 'W')],
                ['mFTP', measure(ftp.mftp_watts, 'W')],
                ['Δ', (delta !== null && delta > 0 ? '+' : '') + measure(delta, 'W')],
              ]}
            />
            {ftp.confidence && (
              <Copy muted>
                {[
                  `${t('native.n5f17e64a77f7')} ${level ?? MISSING}`,
                  `${formatMeasure(score)}%`,
                ].join(' · ')}
              </Copy>
            )}
            {evidence.length > 1 && <MiniLineChart values={evidence} color="#3977e8" />}
          </>
        );
      }}
    />
  );
}

export const Durability = ({ performance }: PowerInsightProps) => (
  <PowerInsight
    type="durability"
    performance={performance}
    block={({ durability }) => durability}
    figures={({ duration_seconds, buckets }) => {
      const minutes = serverNumber(duration_seconds);
      const length = measure(minutes === null ? null : minutes / 60, t('native.nfa95e25fd538'));
      return (
        <>
          <Copy muted>{[t('native.n2ff269ece7f6'), length].join(' ')}</Copy>
          <MiniLineChart
            values={recordsOf(buckets).map(({ power_watts }) => power_watts)}
            color="#8258e8"
          />
        </>
      );
    }}
  />
);

export function AnaerobicReserve({ performance }: PowerInsightProps) {
  const { name } = useXeltoTheme();
  const balance = performance.data?.w_prime_balance;
  return (
    <PowerInsight
      type="w_prime"
      performance={performance}
      block={({ power_model }) => power_model}
      figures={({ cp_watts, w_prime_kj, p_max_watts, r_squared }) => (
        <>
          <FigureTiles
            figures={[
              ['CP / mFTP', measure(cp_watts, 'W')],
              ['W′', measure(w_prime_kj, 'kJ', 1)],
              ['Pmax', measure(p_max_watts, 'W')],
              ['R²', formatMeasure(r_squared, 3, 3)],
            ]}
          />
          {balance?.status === 'ready' ? (
            <MiniLineChart
              values={recordsOf(balance.points).map(({ balance_percent }) => balance_percent)}
              color={accentColor('pink', 'main', name)}
            />
          ) : (
            <NoFigures reason={balance?.reason} />
          )}
        </>
      )}
    />
  );
}

const styles = StyleSheet.create({
  figures: { gap: 10 },
  unavailable: { alignItems: 'center', gap: 10, paddingVertical: 16 },
});
