import { memo, type ReactNode } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';

interface LoadingContentProps {
  loading: boolean;
  renderContent: () => ReactNode;
  /** What is being loaded, where that isn't plain. */
  message?: string;
  style?: StyleProp<ViewStyle>;
  /** Takes all the room of its parent. */
  fill?: boolean;
  /** Longer than a screen: the loader stands on what comes first. */
  long?: boolean;
}

/** Keeps what a screen showed last under a loader, until what it loads is there. */
export function LoadingContent({
  loading,
  renderContent,
  message,
  style,
  fill = false,
  long = false,
}: LoadingContentProps) {
  return (
    <View
      // On phones the loader says it. Android reads a view with a state out with all texts in it.
      aria-busy={Platform.OS === 'web' ? loading : undefined}
      style={[loading && styles.loading, fill && styles.fill, style]}
    >
      <View
        aria-hidden={loading}
        style={[styles.content, fill && styles.fill, loading && styles.deaf]}
      >
        <Content held={loading} renderContent={renderContent} />
      </View>
      {loading && (
        <NmLoadingOverlay
          message={message}
          variant={fill ? 'page' : 'inline'}
          style={long && styles.first}
        />
      )}
    </View>
  );
}

type ContentProps = { held: boolean } & Pick<LoadingContentProps, 'renderContent'>;

/** While it is held, it stays as it was drawn last. */
const Content = memo(
  ({ held, renderContent }: ContentProps) => (held ? null : renderContent()),
  (_, { held }) => held,
);

const styles = StyleSheet.create({
  loading: { minHeight: 104 },
  fill: { flex: 1 },
  // Never "auto": in a browser that would take presses where the screen around takes none.
  deaf: { pointerEvents: 'none' },
  first: { justifyContent: 'flex-start', paddingTop: 96 },
  content: { flexShrink: 1, minHeight: 0, alignSelf: 'stretch' },
});
