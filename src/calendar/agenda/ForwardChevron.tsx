import { Icon } from '#/design/text/Icon';
import { useLocale } from '#/locale/useLocale';

/** Points on, in the reading direction. */
export function ForwardChevron({ color, size = 16 }: { color: string; size?: number }) {
  const { isRtl } = useLocale();
  return (
    <Icon name={isRtl ? 'ion/chevron-back' : 'ion/chevron-forward'} size={size} color={color} />
  );
}
