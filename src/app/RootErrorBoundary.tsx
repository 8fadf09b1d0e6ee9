import { Component, type ErrorInfo, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { DebugLogger } from '#/backend/services/logger';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

/** Catches what fails while drawing and offers to draw it anew. */
export class RootErrorBoundary extends Component<{ children: ReactNode }, { hasError: boolean }> {
  override state = { hasError: false };

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    DebugLogger.exception('RenderFailure', error, { componentStack });
  }

  override render() {
    if (!this.state.hasError) return this.props.children;
    return <Fallback onRetry={() => this.setState({ hasError: false })} />;
  }
}

// Plain views: whatever failed may be part of the design system.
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
      <Pressable
        accessibilityRole="button"
        onPress={onRetry}
        style={[styles.button, { backgroundColor: theme.accent }]}
      >
        <Text style={{ color: theme.onAccent, fontFamily: theme.fontBold }}>
          {t('native.n8ea79cd585d1')}
        </Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
  title: { fontSize: 18, textAlign: 'center' },
  body: { fontSize: 14, lineHeight: 22, textAlign: 'center' },
  button: { minHeight: 48, justifyContent: 'center', paddingHorizontal: 24, borderRadius: 16 },
});
