import { StyleSheet, View } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { font } from '#/design/theme/legacy';
import { t } from '#/locale/translate';

/** Questions to begin with; a press writes one into the field, to be changed and sent. */
const starters = ['fitness', 'comparison', 'latest', 'load'] as const;

interface WelcomeProps {
  disabled: boolean;
  /** A question was chosen, which the user may still change. */
  onStart: (prompt: string) => void;
}

/** Before anything was asked. */
export function Welcome({ disabled, onStart }: WelcomeProps) {
  const colors = useFeatureColors();
  return (
    <View style={styles.column}>
      <View style={[styles.badge, { backgroundColor: colors.control, borderColor: colors.border }]}>
        <Icon name="mci/waveform" size={30} color={colors.accent} />
      </View>
      <View style={styles.words}>
        <Heading style={styles.title}>{t('assistant.voice.speak')}</Heading>
        <DataText style={[font.font, styles.hint, { color: colors.muted }]}>
          {t('assistant.voice.hint')}
        </DataText>
      </View>
      <Row style={styles.grid}>
        {starters.map((name) => (
          <PressTarget
            key={name}
            accessibilityLabel={t(`assistant.starters.${name}.prompt`)}
            disabled={disabled}
            onPress={() => onStart(t(`assistant.starters.${name}.prompt`))}
            style={[
              styles.starter,
              { backgroundColor: colors.control, borderColor: colors.border },
              disabled && styles.disabled,
            ]}
          >
            <DataText style={[font.font, styles.label, { color: colors.text }]}>
              {t(`assistant.starters.${name}.label`)}
            </DataText>
          </PressTarget>
        ))}
      </Row>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', gap: 12 },
  badge: {
    width: 64,
    height: 64,
    borderRadius: 32,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { alignSelf: 'stretch' },
  title: { fontSize: 16, lineHeight: 27, textAlign: 'center' },
  hint: { fontSize: 12, lineHeight: 22, textAlign: 'center' },
  grid: { alignSelf: 'stretch', flexWrap: 'wrap', gap: 8 },
  starter: {
    flexBasis: '45%',
    flexGrow: 1,
    minHeight: 52,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: 14,
  },
  label: { fontSize: 13, textAlign: 'center' },
  disabled: { opacity: 0.45 },
});
