import { DSButton } from '#/design/controls/DSButton';
import { DSIconButton, DSIconButtonRow } from '#/design/controls/DSIconButton';
import { XeltoButton } from '#/design/controls/XeltoButton';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { Sample } from './Sample';

const variants = ['primary', 'secondary', 'muted', 'danger', 'neutral', 'ghost', 'glass'] as const;

const iconVariants = [
  'neutral',
  'toggle',
  'ghost',
  'primary',
  'secondary',
  'danger',
  'custom',
] as const;

export function ButtonsGallery() {
  const theme = useXeltoTheme();
  const icon = (variant: string) => (
    <Icon
      name="ion/settings-outline"
      color={/neutral|toggle|ghost/.test(variant) ? theme.text : '#202020'}
    />
  );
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
      <Sample title="DSIconButton: at rest, active, disabled">
        {iconVariants.map((variant) => (
          <DSIconButtonRow key={variant}>
            {(['sm', 'md', 'lg'] as const).map((size) => (
              <DSIconButton
                key={size}
                variant={variant}
                size={size}
                accessibilityLabel={`${variant} ${size}`}
                icon={icon(variant)}
              />
            ))}
            <DSIconButton
              active
              variant={variant}
              accessibilityLabel={`${variant} active`}
              icon={icon(variant)}
            />
            <DSIconButton
              disabled
              variant={variant}
              accessibilityLabel={`${variant} disabled`}
              icon={icon(variant)}
            />
          </DSIconButtonRow>
        ))}
      </Sample>
      <Sample title="XeltoButton" row>
        <XeltoButton title="ذخیره" variant="primary" />
        <XeltoButton title="ادامه" variant="secondary" />
        <XeltoButton title="امروز" variant="ghost" size="sm" />
        <XeltoButton title="بعدی" variant="neutral" size="sm" iconOnly icon={icon('neutral')} />
      </Sample>
    </>
  );
}
