/*
 * Shows `DSButton` in its looks side by side for checking by eye: each variant in three states,
 * then sizes and shapes, then icons and labels of different length. No button here has a press
 * handler. The labels mix Persian and English, so both directions of writing can be compared.
 */
import { DSButton } from '../controls/DSButton';
import { Icon } from '../text/Icon';
import { useXeltoTheme } from '../theme/provider';
import { Sample } from './Sample';

/**
 * `as const` keeps the names as literal types, which the `variant` prop can check. A new variant
 * appears in the gallery once it is listed here.
 */
const variants = ['primary', 'secondary', 'muted', 'danger', 'neutral', 'ghost', 'glass'] as const;

export function ButtonsGallery() {
  const theme = useXeltoTheme();
  return (
    <>
      <Sample title="DSButton: at rest, disabled, loading">
        {variants.map((variant) => (
          <Sample key={variant} title={variant} row>
            <DSButton variant={variant} label="شروع تمرین" />
            <DSButton variant={variant} label="Disabled" disabled />
            <DSButton variant={variant} label="در حال ذخیره" loading />
          </Sample>
        ))}
      </Sample>
      <Sample title="Sizes and shapes" row>
        {(['xs', 'sm', 'md', 'lg'] as const).map((size) => (
          <DSButton key={size} size={size} label={size} />
        ))}
        {(['pill', 'rectangular', 'rounded'] as const).map((shape) => (
          <DSButton key={shape} shape={shape} label={shape} variant="neutral" />
        ))}
      </Sample>
      <Sample title="Icons, full width, long label">
        <DSButton
          icon={<Icon name="ion/close" color="#202020" />}
          label="لغو"
          style={{ width: '100%' }}
        />
        <DSButton
          variant="neutral"
          icon={<Icon name="ion/download-outline" color={theme.text} />}
          iconPosition="end"
          label="دریافت"
        />
        <DSButton label="دعوت از مربی برای پیوستن به برنامهٔ تمرینی 12 هفته‌ای ماراتن تهران و همهٔ هم‌تیمی‌ها" />
      </Sample>
    </>
  );
}
