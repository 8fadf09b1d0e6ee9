import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Athlete } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { wordTone } from '#/design/theme/wordTone';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { useScreen } from '#/shell/navigation/useScreen';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { CoachAssistantModal } from './CoachAssistantModal';
import { removeAthlete } from './removeAthlete';

/** What a coach can do for an athlete of his own; a shared one belongs to somebody else. */
export function AthleteActions({ athlete }: { athlete: Athlete }) {
  const theme = useXeltoTheme();
  const { open } = useScreen<'athleteDetails'>();
  const [assisting, setAssisting] = useState(false);
  const { busy, write } = useRequestGuard(athlete.id);
  const relation = athlete.coaching_relationship;
  if (relation === 'assistant') return null;
  const isSelf = relation === 'self';

  const remove = () =>
    write(async (answer) => {
      try {
        await removeAthlete(athlete.id);
      } catch (failure) {
        await reportFailure(failure, answer, {
          title: 'native.n28954419dfe6',
          fallback: t('native.n85404bb46bdf'),
        });
      }
    });
  const askToRemove = () =>
    systemAlert(
      t('native.nf0d926397d41'),
      t('native.ndfec6fdd022f', { p0: athlete.full_name ?? '' }),
      [
        { text: t('native.nfa7af603d430'), cancel: true },
        { text: t('native.n59ca629220a6'), destructive: true, onPress: () => void remove() },
      ],
    );

  const quiet = HOME_THEME[theme.name].t3;
  return (
    <View style={[styles.bar, { borderTopColor: theme.hairline }]}>
      <Action
        label={t('native.n6badcac8c181')}
        name={t('native.n35b8b91f5a2c')}
        icon="ion/settings-outline"
        color={quiet}
        onPress={() => open('setting', undefined, 'setting')}
      />
      {!isSelf && (
        <Action
          label={t('native.n38d3b201f254')}
          name={t('native.n7d0480b8dc20')}
          icon="ion/people-outline"
          color={quiet}
          onPress={() => setAssisting(true)}
        />
      )}
      {!isSelf && (
        <Action
          label={t('native.n59ca629220a6')}
          name={t('native.nf0d926397d41')}
          icon={busy ? 'ion/hourglass-outline' : 'ion/trash-outline'}
          color={theme.name === 'dark' ? wordTone(theme, '#FF6B3D') : theme.errorText}
          busy={busy}
          onPress={askToRemove}
        />
      )}
      <CoachAssistantModal
        visible={assisting}
        athlete={athlete}
        onClose={() => setAssisting(false)}
      />
    </View>
  );
}

interface ActionProps {
  label: string;
  /** For screen readers. */
  name: string;
  icon: IconName;
  color: string;
  busy?: boolean;
  onPress: () => void;
}

const Action = ({ label, name, icon, color, busy = false, onPress }: ActionProps) => (
  <PressTarget
    accessibilityLabel={name}
    busy={busy}
    onPress={onPress}
    style={({ pressed }) => [styles.action, { opacity: busy ? 0.48 : pressed ? 0.7 : 1 }]}
  >
    <DataText
      numberOfLines={1}
      adjustsFontSizeToFit
      minimumFontScale={0.75}
      style={[styles.label, { color }]}
    >
      {label}
    </DataText>
    <Icon name={icon} size={18} color={color} />
  </PressTarget>
);

const styles = StyleSheet.create({
  // From right to left in every language.
  bar: {
    flexDirection: 'row-reverse',
    marginHorizontal: 16,
    marginTop: 12,
    borderTopWidth: 1,
  },
  action: { flex: 1, flexDirection: 'row', gap: 6, paddingVertical: 8 },
  label: { flexShrink: 1, fontSize: 13, lineHeight: 20, textAlign: 'center' },
});
