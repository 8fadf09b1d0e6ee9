/*
 * Condenses the account's device connections into one pressable strip. The three connection hooks
 * feed deviceRows, and summarise turns the rows into a single phase, percentage and busy flag.
 * With a summary the strip opens a sheet that shows the same rows; without one it leads to the
 * connections screen.
 */
import { NavigationRouteContext } from '@react-navigation/native';
import { useContext, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoType } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { type Navigator, navigate } from '#/shell/navigation/navigate';
import { DeviceProgressSheet } from './DeviceProgressSheet';
import { useAccountGarmin, useAccountIgp, useAccountRing } from './deviceConnections';
import { deviceRows, phaseLabel, type SyncSummary, summarise } from './deviceRows';

/** A line under an athlete's header: how the sync of the devices stands, or the way to one. */
export function DeviceHeaderSync({ navigation }: { navigation: Partial<Navigator> }) {
  // The hooks run as arguments, in a fixed order and ahead of the early returns below, as React
  // requires.
  const rows = deviceRows(useAccountGarmin(), useAccountIgp(), useAccountRing());
  const [open, setOpen] = useState(false);
  const summary = summarise(rows);
  // The context is read directly because useRoute throws outside a screen. Here a missing route
  // just means that this is not the connections screen.
  const isThere = useContext(NavigationRouteContext)?.name === 'connections';

  // The sheet is closed first so that it does not stay open over the screen it leads to. From the
  // connect strip, where no sheet is open, this changes nothing.
  const openConnections = () => {
    setOpen(false);
    navigate(navigation, 'connections', { connectionScope: 'account' }, 'setting');
  };
  // With nothing to sum up the strip is an invitation to connect. On the connections screen it
  // would lead to where the user already is, so nothing is drawn.
  if (!summary) {
    if (isThere) return null;
    return <Strip icon="ion/bluetooth" label={t('deviceSync.connect')} onPress={openConnections} />;
  }
  const { phase, percent, busy } = summary;
  return (
    <>
      <Strip
        icon={iconOf(summary)}
        label={phaseLabel(phase)}
        percent={percent}
        busy={busy}
        onPress={() => setOpen(true)}
      />
      <DeviceProgressSheet
        visible={open}
        rows={rows}
        busy={busy}
        onClose={() => setOpen(false)}
        onConnections={openConnections}
      />
    </>
  );
}

/**
 * Busy is checked first, so a sync that is still running shows the sync icon even if its phase
 * already reads 'complete'.
 */
function iconOf({ phase, busy }: SyncSummary): IconName {
  if (busy) return 'ion/sync-outline';
  return phase === 'complete' ? 'ion/checkmark-circle-outline' : 'ion/bluetooth';
}

interface StripProps {
  icon: IconName;
  label: string;
  percent?: number;
  busy?: boolean;
  onPress: () => void;
}

function Strip({ icon, label, percent, busy, onPress }: StripProps) {
  const theme = useXeltoTheme();
  const { row, chevronForwardIcon } = useAppLayout();
  const small = [xeltoType.small, { color: theme.text }];
  // Compared with undefined and turned into text, so that a sync at 0 still shows "0%"; a plain
  // truth test on the number would hide it.
  const progress = percent === undefined ? undefined : `${percent}%`;
  return (
    <PressTarget
      accessibilityLabel={progress ? `${label} ${progress}` : label}
      aria-busy={busy}
      onPress={onPress}
      style={[
        styles.strip,
        row,
        { backgroundColor: theme.surface, borderBottomColor: theme.hairline },
      ]}
    >
      <Icon name={icon} size={17} color={theme.text} />
      <DataText numberOfLines={1} adjustsFontSizeToFit style={[small, styles.label]}>
        {label}
      </DataText>
      {progress && <DataText style={small}>{progress}</DataText>}
      <Icon name={`ion/${chevronForwardIcon}`} size={16} color={theme.textMuted} />
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  strip: {
    alignSelf: 'stretch',
    minHeight: 44,
    borderRadius: 0,
    gap: 8,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
  },
  label: { flex: 1 },
});
