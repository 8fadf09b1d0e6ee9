import { Action } from '#/design/feature/Action';
import { Sheet } from '#/design/feature/Sheet';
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
  const { sheet, setSheet, race, weeks, selected } = program;
  const close = () => setSheet(undefined);
  const races = (events ?? []).filter((each) => each.atp_priority === ATP_PRIORITY_A);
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
        {weeks.map((week) => (
          <Action
            key={week.start}
            label={weekLabel(week)}
            selected={week === selected}
            onPress={() => {
              close();
              program.selectWeek(week.start);
            }}
          />
        ))}
      </Sheet>
    </>
  );
}
