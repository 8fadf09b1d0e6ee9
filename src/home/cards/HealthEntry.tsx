import { DSButton } from '#/design/controls/DSButton';
import { useLocale } from '#/locale/useLocale';
import { healthCopy } from '#/wellness/health/healthCopy';

/** The way to the history of the body's readings. */
export function HealthEntry({ onPress }: { onPress: () => void }) {
  const { title, history } = healthCopy[useLocale().locale];
  return (
    <DSButton
      variant="glass"
      label={`${title} · ${history}`}
      onPress={onPress}
      style={{ width: '100%' }}
    />
  );
}
