/*
 * Runs one permission visit for each time the screen has the focus, and draws the sheet from the
 * state which that visit reports through `show`. The buttons only pass the user's wish to the
 * current visit; they never change the state here. The main button's label depends on whether the
 * system settings are needed, and a second way to the settings appears only when a message came up
 * while asking is still possible.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { dsSpacing } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoType } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import {
  closedPrompt,
  needsSettings,
  type PermissionVisit,
  startPermissionVisit,
} from './permissionVisit';

interface NotificationPermissionSheetProps {
  /** The signed-in user; without one nothing is asked. */
  userId?: Id | null;
  /** Called once a visit, when the sheet is closed or there is nothing to ask. */
  onDismiss?: () => void;
}

/** Asks for notifications whenever its screen comes to the front and they are off. */
export function NotificationPermissionSheet({
  userId,
  onDismiss,
}: NotificationPermissionSheetProps) {
  const theme = useXeltoTheme();
  const [{ visible, permission, loading, message }, show] = useState(closedPrompt);
  const visit = useRef<PermissionVisit>(null);
  // Holds the newest callback, so that the focus effect needn't depend on it. Otherwise a parent
  // that passes a new function with each render would end the visit and start another.
  const dismissed = useRef(onDismiss);
  // Has no dependencies on purpose: it runs after each render of this component.
  useEffect(() => {
    dismissed.current = onDismiss;
  });

  // Reduced to yes or no, so a change from one user to another doesn't restart the visit, while
  // signing in or out does.
  const known = Boolean(userId);
  useFocusEffect(
    useCallback(() => {
      const tell = () => dismissed.current?.();
      // Whoever waits for the answer goes on without one.
      if (!known) return tell();
      const started = startPermissionVisit(show, tell);
      visit.current = started;
      // Runs when the screen loses the focus, goes away, or `known` changes, so no two visits
      // overlap.
      return () => started.end();
    }, [known]),
  );

  // Before a first visit the ref is null, and the call does nothing.
  const dismiss = () => visit.current?.dismiss();
  const wide = { width: '100%' } as const;
  return (
    <DSBottomSheet
      visible={visible}
      onClose={dismiss}
      title={t('pushPermission.title')}
      subtitle={t('pushPermission.body')}
      footer={
        <View style={{ flex: 1, gap: dsSpacing[2] }}>
          <DSButton
            variant="secondary"
            shape="rounded"
            label={t(
              needsSettings(permission) ? 'pushPermission.settings' : 'pushPermission.enable',
            )}
            loading={loading}
            onPress={() => visit.current?.enable()}
            style={wide}
          />
          {message !== '' && permission === 'request' && (
            <DSButton
              variant="ghost"
              label={t('pushPermission.settings')}
              disabled={loading}
              onPress={() => visit.current?.openSettings()}
              style={wide}
            />
          )}
          <DSButton
            variant="ghost"
            label={t('pushPermission.later')}
            disabled={loading}
            onPress={dismiss}
            style={wide}
          />
        </View>
      }
    >
      <View style={{ gap: dsSpacing[3] }}>
        <Icon
          name="ion/notifications-outline"
          size={dsSpacing[8]}
          color={theme.accentText}
          style={{ alignSelf: 'center' }}
        />
        {needsSettings(permission) && (
          <DataText style={[xeltoType.body, { color: theme.text }]}>
            {t('pushPermission.nativeSettings')}
          </DataText>
        )}
        {message !== '' && (
          <DataText accessibilityRole="alert" style={[xeltoType.small, { color: theme.errorText }]}>
            {message}
          </DataText>
        )}
      </View>
    </DSBottomSheet>
  );
}
