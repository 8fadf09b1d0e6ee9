/*
 * Holds the two sheets of the program page, one to choose the target race and one to choose the
 * week. The program's sheet value decides which is visible, so at most one is open at a time. A
 * choice goes back to the program, which keeps the race and the selected week.
 */
import { useContext } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { Action } from '#/design/feature/Action';
import { Sheet } from '#/design/feature/Sheet';
import { FormScrollContext } from '#/design/surfaces/FormScrollView';
import type { SeasonEvent } from '../model/events';
import { ATP_PRIORITY_A } from '../model/phases';
import { planText } from './loadTexts';
import { raceLabel, weekLabel } from './RaceCard';
import type { Program } from './useProgram';

interface ProgramSheetsProps {
  program: Program;
  events: readonly SeasonEvent[] | null;
}

/** Where the plan's race and the week to look at are chosen. */
export function ProgramSheets({ program, events }: ProgramSheetsProps) {
  const { sheet, setSheet, race } = program;
  // Undefined stands for no sheet at all.
  const close = () => setSheet(undefined);
  // Events may still be null; the sheet then offers just the entry for no target race. Races of
  // other priorities can't be chosen here.
  const races = (events ?? []).filter((each) => each.atp_priority === ATP_PRIORITY_A);
  // Choosing no race sends null, and that entry is marked as selected while the program has no
  // race. The race entries call chooseRace alone, whereas the week entries close their sheet here
  // first.
  return (
    <>
      <Sheet visible={sheet === 'race'} title={planText('race')} onClose={close}>
        <Action
          label={planText('noTargetRace')}
          selected={!race}
          onPress={() => program.chooseRace(null)}
        />
        {races.map((each) => (
          <Action
            key={each.id}
            label={raceLabel(each)}
            selected={each.id === race?.id}
            onPress={() => program.chooseRace(each.id)}
          />
        ))}
      </Sheet>
      <Sheet visible={sheet === 'week'} title={planText('selectedWeek')} onClose={close}>
        <Weeks
          program={program}
          onSelect={(start) => {
            close();
            program.selectWeek(start);
          }}
        />
      </Sheet>
    </>
  );
}

interface WeeksProps {
  program: Program;
  onSelect: (start: string) => void;
}

/** The list begins at the selected week, with the two before it. */
function Weeks({ program: { weeks, selected }, onSelect }: WeeksProps) {
  // The sheet's scroll view is reached through context, which is why this is a component of its
  // own, rendered inside the sheet.
  const scroll = useContext(FormScrollContext)?.view;
  // Scrolls once the row's place is known. With rows 40 high and the selected one at 400, it goes
  // to 300, which shows two full rows and half of a third before it. For the first rows the result
  // would be negative, so it stops at 0.
  const show = ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
    scroll?.current?.scrollTo({ y: Math.max(0, layout.y - 2.5 * layout.height), animated: false });
  // Compares objects, not start days, so the selected week must be the very object that stands in
  // the list. Just that row reports its layout.
  return weeks.map((week) => (
    <View key={week.start} onLayout={week === selected ? show : undefined}>
      <Action
        label={weekLabel(week)}
        selected={week === selected}
        onPress={() => onSelect(week.start)}
      />
    </View>
  ));
}
