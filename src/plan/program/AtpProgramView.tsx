/*
 * Lays out the season's page: a head with the plan's name and actions, a tab bar, the chosen tab
 * and the sheets. One call of useProgram makes the state that these parts share, and they act on
 * the plan through it. The race card and the week chooser are built once as a block and placed at
 * the top of whichever tab is open.
 */
import { useRef } from 'react';
import { type ScrollViewInstance, StyleSheet, useWindowDimensions, View } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { Action } from '#/design/feature/Action';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { contentColumn } from '#/design/layout';
import { Row } from '#/design/Row';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { WhoseName } from '#/shell/chrome/WhoseName';
import { pageContent } from '#/shell/page/pageContent';
import { ObjectivesTab } from '../objectives/ObjectivesTab';
import { planText } from './loadTexts';
import { MonitorTab } from './MonitorTab';
import { ProgramSheets } from './ProgramSheets';
import { RaceCard, SelectedWeek } from './RaceCard';
import { type AtpProgramViewProps, type Program, type ProgramTab, useProgram } from './useProgram';
import { WeeksTab } from './WeeksTab';

/**
 * The order here is the order on screen, and each value is also the key of its label.
 */
const TABS: readonly ProgramTab[] = ['monitor', 'weeks', 'objectives'];

/** Below this height the plan needs the room of the picture. */
const LOW = 720;

/** Follows a plan week by week beside the athlete's calendar. */
export function AtpProgramView(props: AtpProgramViewProps) {
  // Held above the tabs, so the selected week and other shared state don't depend on which tab is
  // mounted.
  const program = useProgram(props);
  // Follows the window as it turns or is resized: at a height of 700 the hero gets no section, at
  // 720 it does.
  const low = useWindowDimensions().height < LOW;
  // Empty while the weeks tab is open, since the scroll view isn't mounted then; hence the
  // optional call when the objective editor opens and the page scrolls down to it.
  const scroll = useRef<ScrollViewInstance>(null);
  const { tab } = program;
  const top = (
    <>
      <RaceCard program={program} />
      <SelectedWeek program={program} onCalendar={props.onCalendar} />
    </>
  );
  // The weeks tab stands outside the scroll view because it is a FlatList: inside a scroll view of
  // the same direction it would lose its windowing and render all its rows. It takes the top block
  // as a prop instead. The sheets come after the tabs, so they can open over any of them.
  return (
    <View style={styles.view}>
      <SectionHero section={low ? undefined : 'annual-plan'}>
        <Head {...props} program={program} />
      </SectionHero>
      <View style={styles.tabs}>
        <DSSegmented
          size="sm"
          options={TABS.map((value) => ({ value, label: planText(value) }))}
          value={tab}
          onChange={program.openTab}
        />
      </View>
      {tab === 'weeks' ? (
        <WeeksTab program={program} top={top} />
      ) : (
        <FormScrollView
          ref={scroll}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={pageContent}
        >
          {top}
          {tab === 'monitor' ? (
            <MonitorTab program={program} ctlTarget={props.atp.ctl_constant} />
          ) : (
            <ObjectivesTab
              program={program}
              objectives={props.atp.monitoring.objectives}
              onEditorOpen={() => scroll.current?.scrollToEnd({ animated: true })}
            />
          )}
        </FormScrollView>
      )}
      <ProgramSheets program={program} events={props.events} />
    </View>
  );
}

/**
 * Both end days belong to the plan: on planStart and on planEnd themselves the status is active.
 */
function statusOf({ today, planStart, planEnd }: Program): string {
  if (today < planStart) return planText('notStarted');
  return planText(today > planEnd ? 'ended' : 'active');
}

interface HeadProps extends Pick<AtpProgramViewProps, 'atp' | 'onEdit' | 'onDelete'> {
  program: Program;
}

function Head({ atp, onEdit, onDelete, program }: HeadProps) {
  const { muted } = useFeatureColors();
  // Deleting waits for the answer: onDelete hangs on the destructive button alone, and the cancel
  // button has no handler.
  const remove = () => {
    const question = t('annualPlan.program.deleteMessage', { name: atp.name });
    systemAlert(t('annualPlan.program.deleteTitle'), question, [
      { text: t('common.cancel'), cancel: true },
      { text: t('annualPlan.program.delete'), destructive: true, onPress: onDelete },
    ]);
  };
  // Editing is handed to program.leave rather than called directly, so that the program has a say
  // before the page is left. Both actions are disabled while the program is busy. A null user_id
  // is turned into undefined for WhoseName.
  return (
    <Row style={styles.head}>
      <View style={styles.names}>
        <Heading numberOfLines={2} style={styles.name}>
          {atp.name}
        </Heading>
        <WhoseName id={atp.user_id ?? undefined} />
        <DataText style={[styles.status, { color: muted }]}>{statusOf(program)}</DataText>
      </View>
      {/* What is being saved would be missing in the wizard. */}
      <Action
        label={t('annualPlan.program.edit')}
        disabled={program.busy}
        onPress={() => program.leave(onEdit)}
      />
      <Action label={t('annualPlan.program.delete')} disabled={program.busy} onPress={remove} />
    </Row>
  );
}

const styles = StyleSheet.create({
  view: { flex: 1 },
  head: { ...contentColumn, gap: 8, minHeight: 56, paddingHorizontal: 16, paddingBottom: 4 },
  names: { flex: 1 },
  name: { fontSize: 18, lineHeight: 28 },
  status: { fontSize: 12, lineHeight: 18 },
  tabs: { ...contentColumn, paddingHorizontal: 12 },
});
