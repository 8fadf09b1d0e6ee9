import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { wayOut } from '#/design/motion/waysOut';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { tileStyle } from './IconTile';

interface BackButtonProps extends Pick<PressTargetProps, 'disabled' | 'testID'> {
  /** In place of "Back". */
  label?: string;
  onPress: () => void;
}

/** The way back from a screen; it stands where its bar begins. */
export function BackButton({ label, ...target }: BackButtonProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  return (
    <PressTarget {...target} ref={wayOut} accessibilityLabel={label ?? t('headerParity.back')}>
      {({ pressed }) => (
        <DSGlassSurface
          style={[
            tileStyle,
            {
              backgroundColor: theme.surfaceRaised,
              opacity: pressed || target.disabled ? 0.7 : 1,
            },
          ]}
        >
          <Icon
            name={isRtl ? 'ion/chevron-forward-outline' : 'ion/chevron-back-outline'}
            size={22}
            color={theme.text}
          />
        </DSGlassSurface>
      )}
    </PressTarget>
  );
}
