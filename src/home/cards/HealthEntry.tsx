import { DSButton } from '#/design/controls/DSButton';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';

/** The way to the history of the body's readings. */
export function HealthEntry({ onPress }: { onPress: () => void }) {
  useLocale();
  return (
    <DSButton
      variant="glass"
      label={`${t('health.title')} · ${t('health.history')}`}
      onPress={onPress}
      style={{ width: '100%' }}
    />
  );
}
