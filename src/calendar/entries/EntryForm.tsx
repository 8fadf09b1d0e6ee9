import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { Icon } from '#/design/text/Icon';
import { filledAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { Page } from '#/shell/page/Page';

interface EntryFormProps {
  title: string;
  /** In whose calendar the entry stands. */
  whose: Id | undefined;
  /** Something is being loaded or saved: the fields stand still meanwhile. */
  busy: boolean;
  /** Why there is nothing to fill in; then nothing can be saved either. */
  error?: unknown;
  tryAgain?: () => void;
  onSave: () => void;
  /** Saves with a small round button. */
  compact?: boolean;
  children: ReactNode;
}

/** What the forms of a calendar day's entries are drawn in. */
export function EntryForm({
  title,
  whose,
  busy,
  error,
  tryAgain,
  onSave,
  compact = false,
  children,
}: EntryFormProps) {
  const theme = useXeltoTheme();
  const color = filledAction(theme, 'primary').foreground;
  const check = <Icon name="ion/checkmark" size={18} color={color} />;
  const save = compact ? (
    <DSIconButton
      variant="primary"
      size="sm"
      icon={check}
      accessibilityLabel={t('dsControls.save')}
      disabled={busy}
      onPress={onSave}
    />
  ) : (
    <DSButton icon={check} label={t('dsControls.save')} loading={busy} onPress={onSave} />
  );
  return (
    <Page
      title={title}
      whose={whose}
      action={error ? undefined : save}
      loading={busy}
      error={error}
      tryAgain={tryAgain}
    >
      <DSGlassSurface style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
        {children}
      </DSGlassSurface>
    </Page>
  );
}

const styles = StyleSheet.create({ card: { gap: 8, padding: 16, borderRadius: 20 } });
