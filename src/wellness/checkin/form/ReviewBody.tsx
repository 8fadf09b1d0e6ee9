/*
 * Lays out the last step of the check-in: a heading or an outcome on top, then one row per
 * question, the illness question and the measured readings. The draft belongs to the caller. Edits
 * travel up as whole new drafts through `onChange`, and a pressed row hands its index to
 * `onReopen`. Completed or pending answers count as locked, which swaps the heading for `Outcome`
 * and turns the illness choices into plain text. The only state kept here is whether the answers
 * were locked at first render.
 */
import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { selectionTabColors } from '#/design/controls/selectionColors';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText, type DataTextProps } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { XeltoThemeProvider } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import type { CheckinSport } from '#/workout-model/sports/checkinSport';
import { dailyCheckinArtwork } from '../artwork';
import { questionKeys } from '../checkinModel';
import { metricKeys } from '../readings';
import type { DailyCheckinDay, DailyCheckinDraft, RefusedReadings } from '../types';
import { ratingText, shortText } from './answerText';
import { checkinMaterial } from './checkinMaterial';
import { MetricCell } from './MetricCell';

/**
 * Worked out once as the module loads. The style sheet at the end reads it straight away, so it
 * has to stand above that.
 */
const selection = selectionTabColors(true);

interface ReviewBodyProps {
  /**
   * Never altered in place: the illness choice builds a copy and hands it to `onChange`.
   */
  draft: DailyCheckinDraft;
  /**
   * With null there are no readings to look up, and each `MetricCell` gets undefined as its
   * reading.
   */
  today: DailyCheckinDay | null;
  /** The name of that day, where it isn't today. */
  pastDay?: string;
  completed: boolean;
  pending: boolean;
  disabled: boolean;
  /** The server or the phone refused the answers. */
  refused: boolean;
  /**
   * Looked up by metric, so a refusal shows up at the cell it concerns.
   */
  refusedReadings?: RefusedReadings;
  /**
   * Chooses the set of pictures in the answer rows.
   */
  sport?: CheckinSport;
  /** Goes to what stands above the answers. */
  heading: DataTextProps;
  /**
   * Gets the complete draft with the change already in it, not just the part that changed.
   */
  onChange: (draft: DailyCheckinDraft) => void;
  /**
   * Offered only while the answers aren't locked.
   */
  onConnect: () => void;
  /** Reopens the question of that index. */
  onReopen: (step: number) => void;
}

/** All answers once more before they are saved, or what became of them. */
export function ReviewBody(props: ReviewBodyProps) {
  const { draft, today, completed, pending, disabled, sport, onChange, onConnect, onReopen } =
    props;
  // `PressTarget` isn't a `Row`, so the answer rows and the connect link are given the row style
  // directly.
  const { row } = useAppLayout();
  const locked = completed || pending;
  // The setter is left out on purpose of keeping the first value for as long as this stays
  // mounted. Answers that were already locked then give `live` the value 'changes'. Answers that
  // become locked while the form is open leave `known` false, and the outcome gets true.
  const [known] = useState(locked);
  // A completed check-in shows the readings that were saved with it, and anything else shows the
  // day's current ones. If the day or its check-in is missing, this is undefined and the cells go
  // without a reading.
  const readings = completed ? today?.checkin?.biometrics : today?.metrics;
  // The index in `questionKeys` is also the step given to `onReopen`, so reordering that list
  // changes where a row leads. The pictures are hidden from screen readers because the row's label
  // already names the question and its value gives the answer. The readings are wrapped in the
  // light theme, next to form colours that don't change with the theme.
  return (
    <View style={styles.body}>
      {locked ? (
        <Outcome {...props} live={known ? 'changes' : true} />
      ) : (
        <DataText {...props.heading} accessibilityRole="header" style={styles.heading}>
          {t('dailyCheckin.experience.finalQuestion')}
        </DataText>
      )}
      <View style={styles.answers}>
        {questionKeys.map((key, step) => (
          <PressTarget
            key={key}
            accessibilityLabel={`${t('dailyCheckin.experience.editAnswer')}: ${shortText(key)}`}
            value={ratingText(key, draft.answers[key])}
            disabled={disabled || completed}
            onPress={() => onReopen(step)}
            style={[row, styles.answer]}
          >
            <View aria-hidden style={styles.window}>
              <Image source={dailyCheckinArtwork(sport, key)} style={styles.picture} />
            </View>
            <DataText style={styles.short}>{shortText(key)}</DataText>
            <Row style={styles.pill}>
              <View style={styles.dot} />
              <DataText style={styles.pillText}>{ratingText(key, draft.answers[key])}</DataText>
            </Row>
            {!locked && <Icon name="ion/create-outline" size={16} color={checkinMaterial.muted} />}
          </PressTarget>
        ))}
      </View>
      <Illness draft={draft} locked={locked} disabled={disabled} onChange={onChange} />
      <XeltoThemeProvider theme="light">
        <View style={styles.metrics}>
          <Row style={styles.metricsHead}>
            <DataText accessibilityRole="header" style={styles.metricsTitle}>
              {t('dailyCheckin.metrics')}
            </DataText>
            {!locked && (
              <PressTarget
                accessibilityRole="link"
                accessibilityLabel={t('dailyCheckin.connect')}
                disabled={disabled}
                onPress={onConnect}
                style={[row, styles.connect]}
              >
                <Icon name="ion/watch-outline" size={16} color={checkinMaterial.ink} />
                <DataText style={styles.connectText}>{t('dailyCheckin.connect')}</DataText>
              </PressTarget>
            )}
          </Row>
          <Row style={styles.cells}>
            {metricKeys.map((metric) => (
              <MetricCell
                key={metric}
                metric={metric}
                draft={draft}
                today={today}
                locked={locked}
                disabled={disabled}
                onChange={onChange}
                reading={readings?.[metric]}
                refused={props.refusedReadings?.[metric]}
              />
            ))}
          </Row>
        </View>
      </XeltoThemeProvider>
    </View>
  );
}

type OutcomeProps = ReviewBodyProps & Pick<DataTextProps, 'live'>;

/**
 * Has three cases. A completed past day shows only its name, with no note, so `live` goes unused
 * there. A completed check-in without `pastDay` shows the saved text and a note. Anything else
 * shows the pending text and its note.
 */
function Outcome({ pastDay, completed, pending, refused, heading, live }: OutcomeProps) {
  // This is rendered only for locked answers, so here not pending means completed.
  const backgroundColor = pending ? checkinMaterial.amberSurface : brandAction.background;
  // Matters only until the check-in is completed, because the checkmark replaces it then.
  const waiting = refused ? 'ion/alert-circle-outline' : 'ion/cloud-upload-outline';
  return (
    <View style={styles.outcome}>
      <View style={[styles.circle, { backgroundColor }]}>
        <Icon
          name={completed ? 'ion/checkmark' : waiting}
          size={26}
          color={completed ? checkinMaterial.ink : checkinMaterial.amber}
        />
      </View>
      <DataText {...heading} accessibilityRole="header" style={[styles.heading, styles.centred]}>
        {completed && pastDay
          ? pastDay
          : t(completed ? 'dailyCheckin.experience.savedDetail' : 'dailyCheckin.pending')}
      </DataText>
      {!(completed && pastDay) && (
        <DataText live={live} style={styles.note}>
          {t(completed ? 'dailyCheckin.subjective' : 'dailyCheckin.experience.pendingSafe')}
        </DataText>
      )}
    </View>
  );
}

/**
 * `locked` is added separately because `ReviewBody` derives it and doesn't receive it as a prop.
 */
type IllnessProps = Pick<ReviewBodyProps, 'draft' | 'disabled' | 'onChange'> & { locked: boolean };

/**
 * Locked answers are shown as text, open ones as two radio choices. The warning beneath depends on
 * the answer alone, so it stays visible after saving.
 */
function Illness({ draft, locked, disabled, onChange }: IllnessProps) {
  // Has three states: true, false, and null or undefined for a question not answered yet.
  const ill = draft.answers.illness_or_unusual_pain;
  // The test for null comes first because false is a real answer. With `!ill` alone, an unanswered
  // question would read as "no".
  const answered = ill == null ? MISSING : t(ill ? 'dailyCheckin.yes' : 'dailyCheckin.no');
  return (
    <View style={styles.illness}>
      <DataText style={styles.illnessTitle}>{t('dailyCheckin.safety')}</DataText>
      {locked ? (
        <Row style={styles.illnessAnswer}>
          <View style={styles.dot} />
          <DataText style={styles.onGraphite}>{answered}</DataText>
        </Row>
      ) : (
        <Row
          accessibilityRole="radiogroup"
          accessibilityLabel={t('dailyCheckin.safety')}
          style={styles.choices}
        >
          {[false, true].map((value) => {
            // Compared strictly, so an unanswered question leaves both choices unmarked: null ===
            // false is false.
            const isChosen = ill === value;
            // Also serves as the React key, so the two texts have to differ in every language.
            const label = t(value ? 'dailyCheckin.yes' : 'dailyCheckin.no');
            // A press copies both the draft and its answers, which leaves the other answers as
            // they were and gives React new objects to compare. Pressing the chosen option again
            // sends the same value, so an answer can be switched but not cleared here.
            return (
              <PressTarget
                key={label}
                accessibilityRole="radio"
                accessibilityLabel={label}
                checked={isChosen}
                disabled={disabled}
                onPress={() =>
                  onChange({
                    ...draft,
                    answers: { ...draft.answers, illness_or_unusual_pain: value },
                  })
                }
                style={[styles.choice, isChosen && styles.chosen]}
              >
                {isChosen && <View style={styles.dot} />}
                <DataText
                  style={{
                    color: isChosen ? selection.selectedForeground : selection.foreground,
                  }}
                >
                  {label}
                </DataText>
              </PressTarget>
            );
          })}
        </Row>
      )}
      {ill === true && (
        <Row style={styles.warning}>
          <Icon name="ion/alert-circle-outline" size={18} color={WARNING} />
          <DataText style={styles.warningText}>{t('dailyCheckin.symptoms')}</DataText>
        </Row>
      )}
    </View>
  );
}

/**
 * `Illness` reads this only when it renders, but the style sheet below reads it while the module
 * loads, so it must come before that.
 */
const WARNING = '#FFE0A1';

/**
 * `window` clips `picture` to a detail. The picture measures 88 by 73 and is shifted by -16 and
 * -5, so the 52 by 43 opening shows it from 16 to 68 across and from 5 to 48 down. Changing one of
 * these sizes moves the detail.
 */
const styles = StyleSheet.create({
  body: { gap: 14 },
  heading: {
    fontSize: 17,
    lineHeight: 28,
    color: checkinMaterial.ink,
    fontFamily: 'IRANSansX-Bold',
  },
  centred: { textAlign: 'center' },
  outcome: { alignItems: 'center', gap: 4 },
  circle: {
    width: 48,
    height: 48,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
  },
  note: { fontSize: 13, lineHeight: 20, textAlign: 'center', color: checkinMaterial.muted },
  answers: { gap: 8 },
  answer: {
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 10,
    padding: 8,
    borderRadius: 16,
    backgroundColor: checkinMaterial.raised,
  },
  window: { width: 52, height: 43, borderRadius: 10, overflow: 'hidden' },
  // As near as whoever is in it can be made out.
  picture: { position: 'absolute', top: -5, left: -16, width: 88, height: 73 },
  short: { flex: 1, minWidth: 0, fontSize: 14, lineHeight: 22, color: checkinMaterial.ink },
  pill: {
    flexShrink: 1,
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 14,
    backgroundColor: checkinMaterial.paper,
  },
  pillText: { flexShrink: 1, fontSize: 13, lineHeight: 20, color: checkinMaterial.ink },
  dot: { width: 7, height: 7, borderRadius: 4, backgroundColor: brandAction.background },
  illness: { gap: 10, padding: 14, borderRadius: 18, backgroundColor: checkinMaterial.graphite },
  illnessTitle: {
    fontSize: 15,
    lineHeight: 24,
    color: checkinMaterial.onGraphite,
    fontFamily: 'IRANSansX-Bold',
  },
  onGraphite: { fontSize: 14, lineHeight: 22, color: checkinMaterial.onGraphite },
  illnessAnswer: { gap: 8 },
  choices: { gap: 10 },
  choice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 24,
    borderWidth: 1,
    borderColor: '#FFFFFF55',
  },
  chosen: {
    borderColor: selection.selectedBackground,
    backgroundColor: selection.selectedBackground,
  },
  warning: {
    gap: 8,
    paddingTop: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#FFFFFF55',
  },
  warningText: { flex: 1, fontSize: 13, lineHeight: 20, color: WARNING },
  metrics: { gap: 10, padding: 14, borderRadius: 18, backgroundColor: '#FFFFFF99' },
  metricsHead: { justifyContent: 'space-between', gap: 10 },
  metricsTitle: {
    flexShrink: 1,
    fontSize: 14,
    lineHeight: 22,
    color: checkinMaterial.ink,
    fontFamily: 'IRANSansX-Bold',
  },
  connect: { alignItems: 'center', gap: 6 },
  connectText: {
    fontSize: 12,
    lineHeight: 18,
    color: checkinMaterial.ink,
    textDecorationLine: 'underline',
  },
  cells: { alignItems: 'flex-start', gap: 12 },
});
