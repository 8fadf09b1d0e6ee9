import { type ComponentProps, type ReactNode, type Ref, useState } from 'react';
import { type ScrollViewInstance, StyleSheet, useWindowDimensions, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { RefreshableScrollView } from '#/design/sheets/RefreshableScrollView';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { SafeArea } from '#/design/surfaces/SafeArea';
import type { IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { DSRequestError } from '../chrome/DSRequestError';
import { Header, type HeaderProps } from '../chrome/Header';
import { LoadingContent } from '../chrome/LoadingContent';
import { useScreen } from '../navigation/useScreen';
import { pageContent } from './pageContent';
import { ZonePageHeader, type ZonePageHeaderProps } from './ZonePageHeader';

/** Browsers end the page above the keyboard: on a small phone this leaves no room for the field and both headers. */
const LOW = 440;

type SaveProps = Omit<ComponentProps<typeof DSButton>, 'style'>;

interface PageProps extends Partial<Pick<ZonePageHeaderProps, 'whose'>> {
  /** Settings of the main header; false for a page without it. */
  header?: Omit<HeaderProps, 'navigation'> | false;
  /** Gives the page a bar of its own with this title and the way back. */
  title?: string;
  icon?: IconName;
  /** In place of going back to where the page was opened from. */
  onBack?: () => void;
  onHelp?: () => void;
  /** Stands at the end of that bar. */
  action?: ReactNode;
  /** Stands still above what scrolls, below the headers. */
  top?: ReactNode;
  /** Stands still below what scrolls, above the tab bar. */
  bottom?: ReactNode;
  /** Saves the form that the page holds; its button stays in sight there, above the keyboard. */
  save?: SaveProps;
  /** Holds back the content, or keeps it as it was under a loader. */
  loading?: boolean;
  /** Why there is nothing to show: a card says so in place of the content. */
  error?: unknown;
  tryAgain?: () => void;
  /** Lets the user pull the page down. */
  onRefresh?: () => Promise<unknown>;
  /** False for a page with a list, which scrolls by itself and takes `pageContent` along. */
  scroll?: boolean;
  scrollRef?: Ref<ScrollViewInstance>;
  /** A colour in place of the app's background. */
  background?: string;
  /** For a page that tells nothing of a person: recordings of the app may show it. */
  recordable?: boolean;
  children?: ReactNode;
}

/** What a screen of the tabs is drawn in. */
export function Page({
  header = {},
  title,
  icon,
  whose,
  onBack,
  onHelp,
  action,
  top,
  bottom,
  save,
  loading,
  error,
  tryAgain,
  background,
  recordable,
  children,
  ...scrolling
}: PageProps) {
  const theme = useXeltoTheme();
  const { navigation, back } = useScreen();
  const failed = Boolean(error) && !loading;
  const { height } = useWindowDimensions();
  // Without a height nothing was measured yet.
  const low = title !== undefined && height > 0 && height < LOW;
  const content = () => <Content {...scrolling}>{children}</Content>;
  return (
    <SafeArea
      recordable={recordable}
      plain={background !== undefined}
      style={{ backgroundColor: background ?? theme.surface }}
    >
      {header && !low && <Header {...header} navigation={navigation} />}
      {title !== undefined && (
        <ZonePageHeader
          title={title}
          icon={icon}
          whose={whose}
          onHelp={onHelp}
          action={action}
          onBack={onBack ?? back}
        />
      )}
      {top}
      {failed ? (
        <DSRequestError error={error} tryAgain={tryAgain} />
      ) : (
        <LoadingContent fill loading={loading ?? false} renderContent={content} />
      )}
      {(bottom || (save && !failed)) && (
        <View style={styles.bottom}>
          {bottom}
          {save && !failed && <DSButton {...save} style={styles.save} />}
        </View>
      )}
    </SafeArea>
  );
}

type ContentProps = Pick<PageProps, 'scroll' | 'scrollRef' | 'onRefresh' | 'children'>;

function Content({ scroll = true, scrollRef, onRefresh, children }: ContentProps) {
  const [refreshing, setRefreshing] = useState(false);
  if (!scroll) return <View style={styles.fill}>{children}</View>;
  const props = {
    ref: scrollRef,
    showsVerticalScrollIndicator: false,
    keyboardDismissMode: 'on-drag',
    contentContainerStyle: pageContent,
    children,
  } as const;
  if (!onRefresh) return <FormScrollView {...props} />;
  const refresh = async () => {
    setRefreshing(true);
    await onRefresh();
    setRefreshing(false);
  };
  return (
    <RefreshableScrollView {...props} refreshing={refreshing} onRefresh={() => void refresh()} />
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  bottom: { ...pageContent, gap: 8, paddingVertical: 12, paddingBottom: 12 },
  save: { alignSelf: 'stretch' },
});
