import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWordTone } from '#/design/theme/wordTone';
import { useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import { t } from '#/locale/translate';

interface CommentInviteProps {
  /** How many the workout has. */
  commentCount?: number;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Invites the athlete to write to the coach, and leads to the comments. */
export function CommentInvite({ commentCount = 0, onPress, style }: CommentInviteProps) {
  const theme = useWorkoutSummaryTheme();
  const tone = useWordTone();
  if (!onPress) return null;
  const begun = commentCount > 0;
  return (
    <PressTarget
      accessibilityLabel={t('native.neead868aea16')}
      value={begun && t('native.ndeb7e6ef8934', { p0: commentCount })}
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed, style]}
    >
      <NeumorphicSurface entrance variant="raisedSm" radius={20}>
        <Row style={styles.row}>
          <View style={[styles.tile, { backgroundColor: theme.pinkSoftBg }]}>
            <Text allowFontScaling={false} style={styles.emoji}>
              💬
            </Text>
          </View>
          <View style={styles.words}>
            <DataText style={[styles.title, { color: theme.textPrimary }]}>
              {t(begun ? 'native.n73822ea557e3' : 'native.n74dcb8f13bb6')}
            </DataText>
            <DataText style={[styles.text, { color: theme.textSecondary }]}>
              {begun ? t('native.ndeb7e6ef8934', { p0: commentCount }) : t('native.nb0cc5171544c')}
            </DataText>
          </View>
          <DataText
            numberOfLines={1}
            maxFontSizeMultiplier={1.3}
            style={[
              styles.pill,
              begun && styles.count,
              { color: tone(theme.pink, { tint: 0.15 }), backgroundColor: theme.pinkSoftBg },
            ]}
          >
            {begun ? commentCount : t('native.neead868aea16')}
          </DataText>
        </Row>
      </NeumorphicSurface>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'stretch', borderRadius: 20 },
  pressed: { opacity: 0.88 },
  row: { gap: 12, padding: 14 },
  tile: { width: 42, height: 42, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  emoji: { fontSize: 20, lineHeight: 26 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontFamily: xeltoFonts.bold, fontSize: 14, lineHeight: 22 },
  text: { fontSize: 11, lineHeight: 18 },
  pill: {
    paddingHorizontal: 12,
    paddingVertical: 7,
    borderRadius: 99,
    overflow: 'hidden',
    fontFamily: xeltoFonts.bold,
    fontSize: 11,
    textAlign: 'center',
  },
  count: { minWidth: 32, paddingHorizontal: 8, fontSize: 13 },
});
