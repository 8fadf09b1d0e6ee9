import { StyleSheet } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { uiErrorKind } from '#/shell/chrome/uiErrorKind';

interface ChartStatusProps {
  loading: boolean;
  /** What is wrong with the chosen range: asking again wouldn't help. */
  fault?: string;
  /** Why the charts are those of before. */
  error?: unknown;
  onRetry: () => void;
}

/** One line on what is going on. It has its room always: nothing moves when it comes and goes. */
export function ChartStatus({ loading, fault, error, onRetry }: ChartStatusProps) {
  const theme = useXeltoTheme();
  const failure = error === undefined ? undefined : t(`uiStates.${uiErrorKind(error)}Title`);
  const problem = fault ?? (loading ? undefined : failure);
  const text = problem ?? (loading ? t('native.nb4ad4b31d4f7') : '');
  return (
    <Row style={styles.line}>
      <ChartText
        live="changes"
        // The server's own words may be long.
        numberOfLines={fault ? undefined : 1}
        style={[styles.text, { color: problem ? theme.errorText : theme.textMuted }]}
      >
        {text}
      </ChartText>
      {problem && !fault && (
        <PressTarget hitSlop={12} onPress={onRetry} style={styles.retry}>
          <ChartText style={[styles.text, { color: theme.accentText }]}>
            {t('native.n8ea79cd585d1')}
          </ChartText>
        </PressTarget>
      )}
    </Row>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 20, justifyContent: 'center', gap: 8 },
  text: { fontSize: 11, lineHeight: 18, fontWeight: '700' },
  retry: { minHeight: 20 },
});
