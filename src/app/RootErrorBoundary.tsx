import { Component, type ErrorInfo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { DebugLogger } from '#/backend/services/logger';
import { forgetAnswers } from '#/backend/store/store';
import { PressTarget } from '#/design/motion/PressTarget';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { monotonicNow } from '#/platform/device';

/** What fails again this soon after it was drawn anew was not helped by that. */
const RETRY_FAILS_WITHIN_MS = 60_000;

/**
 * Catches what fails while drawing and offers to draw it anew. Should that fail too, an answer of the
 * server may be to blame that the phone keeps, and the next try goes without any.
 */
export class RootErrorBoundary extends Component<{ children: ReactNode }, { hasError: boolean }> {
  override state = { hasError: false };
  private retriedAt = Number.NEGATIVE_INFINITY;
  private retryFailed = false;

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    this.retryFailed = monotonicNow() - this.retriedAt < RETRY_FAILS_WITHIN_MS;
    DebugLogger.exception('RenderFailure', error, { componentStack });
  }

  private retry = () => {
    if (this.retryFailed) forgetAnswers();
    this.retriedAt = monotonicNow();
    this.setState({ hasError: false });
  };

  override render() {
    if (!this.state.hasError) return this.props.children;
    return <Fallback onRetry={this.retry} />;
  }
}

// Plain views and texts: whatever failed may be part of the design system.
function Fallback({ onRetry }: { onRetry: () => void }) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.page, { backgroundColor: theme.surface }]}>
      <Text
        accessibilityRole="header"
        style={[styles.title, { color: theme.text, fontFamily: theme.fontBold }]}
      >
        {t('uiStates.renderTitle')}
      </Text>
      <Text
        accessibilityRole="alert"
        style={[styles.body, { color: theme.textMuted, fontFamily: theme.fontRegular }]}
      >
        {t('uiStates.renderBody')}
      </Text>
      <PressTarget onPress={onRetry} style={[styles.button, { backgroundColor: theme.accent }]}>
        <Text style={{ color: theme.onAccent, fontFamily: theme.fontBold }}>
          {t('native.n8ea79cd585d1')}
        </Text>
      </PressTarget>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
  title: { fontSize: 18, textAlign: 'center' },
  body: { fontSize: 14, lineHeight: 22, textAlign: 'center' },
  button: { paddingHorizontal: 24, borderRadius: 16 },
});
