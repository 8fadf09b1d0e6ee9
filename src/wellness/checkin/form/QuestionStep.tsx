/*
 * Shows one rated question with the words for the chosen answer, the arc to choose from and a hint
 * that appears once there is an answer. The answer is read from the draft and goes back as a
 * changed copy of it, so nothing is stored here and the parent's next render shows the choice.
 */
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText, type DataTextProps } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import type { DailyCheckinDraft, QuestionKey } from '../types';
import { hintText, ratingText } from './answerText';
import { CheckinArc } from './CheckinArc';
import { checkinMaterial } from './checkinMaterial';

interface QuestionStepProps {
  question: QuestionKey;
  draft: DailyCheckinDraft;
  disabled: boolean;
  /** Goes to the question. */
  heading: DataTextProps;
  /**
   * Receives the whole draft, not just the answer. Both levels are copied, so the other answers
   * and the typed readings must be in the draft that was passed in.
   */
  onChange: (draft: DailyCheckinDraft) => void;
}

export function QuestionStep({ question, draft, disabled, heading, onChange }: QuestionStepProps) {
  const { isRtl } = useLocale();
  // Null or undefined while the question is open. The hint tests for both with `!= null`.
  const selected = draft.answers[question];
  return (
    <View style={styles.step}>
      <View style={styles.words}>
        <DataText {...heading} accessibilityRole="header" style={styles.question}>
          {t(`dailyCheckin.question.${question}`)}
        </DataText>
        <DataText live="changes" style={styles.answer}>
          {ratingText(question, selected)}
        </DataText>
      </View>
      <CheckinArc
        question={question}
        selected={selected}
        disabled={disabled}
        rtl={isRtl}
        onChange={(answer) =>
          onChange({ ...draft, answers: { ...draft.answers, [question]: answer } })
        }
      />
      <View style={styles.hintRoom}>
        {selected != null && (
          <Row style={styles.hint}>
            <Icon name="ion/checkmark-circle" size={18} color={brandAction.background} />
            <DataText style={styles.hintText}>{hintText(question, selected)}</DataText>
          </Row>
        )}
      </View>
    </View>
  );
}

/**
 * A hint of one line takes 8 + 20 + 8 = 36 and fits the 48 reserved for it. One of two lines needs
 * 56 and makes the room grow.
 */
const styles = StyleSheet.create({
  step: { flexGrow: 1, alignItems: 'center', justifyContent: 'space-evenly', gap: 18 },
  words: { alignItems: 'center', gap: 8 },
  question: {
    fontSize: 20,
    lineHeight: 32,
    textAlign: 'center',
    color: checkinMaterial.onGraphite,
    fontFamily: 'IRANSansX-Bold',
  },
  answer: {
    fontSize: 15,
    lineHeight: 24,
    textAlign: 'center',
    color: checkinMaterial.graphiteMuted,
  },
  // Nothing moves when the first answer is chosen.
  hintRoom: { minHeight: 48 },
  hint: {
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 20,
    backgroundColor: '#FFFFFF14',
  },
  hintText: { flexShrink: 1, fontSize: 13, lineHeight: 20, color: checkinMaterial.onGraphite },
});
