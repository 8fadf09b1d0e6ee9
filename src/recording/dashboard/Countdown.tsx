import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { AppModal } from '#/design/sheets/AppModal';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { type DisplayLanguage, recorderDigits } from '../display/format';
import type { RecordingSport } from '../types';
import { sportIcons } from './sportIcons';

interface CountdownProps {
  /** Null while none runs. */
  left: number | null;
  sport: RecordingSport;
  numberLanguage: DisplayLanguage;
  onCancel: () => void;
}

export function Countdown({ left, sport, numberLanguage, onCancel }: CountdownProps) {
  return (
    <AppModal
      transparent
      statusBarTranslucent
      animationType="fade"
      visible={left !== null}
      accessibilityLabel={t('recorder.start')}
      onRequestClose={onCancel}
    >
      <View style={styles.backdrop}>
        <Icon name={sportIcons[sport]} size={56} color={brandAction.background} />
        <DataText allowFontScaling={false} live="urgent" style={styles.number}>
          {left === null ? '' : recorderDigits(left, numberLanguage)}
        </DataText>
        <DSButton
          variant="ghost"
          theme="dark"
          size="lg"
          label={t('recorder.cancelStart')}
          onPress={onCancel}
        />
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 24,
    backgroundColor: '#15191DF5',
  },
  number: {
    minWidth: 160,
    color: '#FFFFFF',
    fontFamily: xeltoFonts.numberBold,
    fontSize: 120,
    lineHeight: 150,
    textAlign: 'center',
  },
});
