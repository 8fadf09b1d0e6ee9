import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { hasId } from '#/backend/store/ids';
import type { Id } from '#/backend/types';
import { beginChoice, DateChoice } from '#/design/calendar/DateChoice';
import { dateSheetAnswer, sheetCalendar } from '#/design/calendar/dateSheet';
import { ChoiceRow } from '#/design/controls/ChoiceRow';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { type Assignable, assignableName } from './assignableAthletes';
import { dateLabel, quickDays } from './quickDays';

/** No earlier day can be chosen. */
const FIRST_DAY = '1399/1/1';

interface DayProps {
  /** Such as 1403/01/05, in every language. */
  date: string;
  onDateChange: (date: string) => void;
}

interface AthletesProps {
  athletes: readonly Assignable[];
  selectedAthleteIds: readonly Id[];
  onToggleAthlete: (id: Id) => void;
  onToggleAll: () => void;
}

interface LibraryCalendarAssignSheetProps extends DayProps, AthletesProps {
  visible: boolean;
  workoutTitle: string;
  /** An assignment is being sent. */
  loading: boolean;
  onClose: () => void;
  onConfirm: () => void;
}

/** Asks on which day and for whom a saved workout is planned. */
export function LibraryCalendarAssignSheet({
  visible,
  workoutTitle,
  loading,
  onClose,
  onConfirm,
  date,
  onDateChange,
  ...people
}: LibraryCalendarAssignSheetProps) {
  const theme = useXeltoTheme();
  const count = people.selectedAthleteIds.length;
  return (
    <DSBottomSheet
      visible={visible}
      onClose={onClose}
      icon={<Icon name="ion/calendar-outline" size={22} color={theme.accentText} />}
      title={t('native.n4cd38c6951b0')}
      subtitle={workoutTitle || t('native.na041e3a60046')}
      footer={
        <>
          <DSButton variant="ghost" label={t('native.n8d4525dba8b6')} onPress={onClose} />
          <DSButton
            label={count > 1 ? t('native.nc0c12f86542c', { p0: count }) : t('native.n03f08ba63bab')}
            disabled={count === 0}
            loading={loading}
            onPress={onConfirm}
            style={styles.confirm}
          />
        </>
      }
    >
      <View style={styles.content}>
        {/* Each opening begins with the calendar closed. */}
        <Day key={String(visible)} date={date} onDateChange={onDateChange} />
        {people.athletes.length > 0 && <Athletes {...people} />}
      </View>
    </DSBottomSheet>
  );
}

function Day({ date, onDateChange }: DayProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const today = useToday();
  const [open, setOpen] = useState(false);
  const label = dateLabel(date);
  const choose = (chosen: string) => {
    onDateChange(chosen);
    setOpen(false);
  };
  return (
    <View style={styles.section}>
      <Title title={t('native.na103b1605b67')} hint={t('native.n53f0e6dd5d64')} />
      <PressTarget
        accessibilityLabel={label}
        expanded={open}
        onPress={() => setOpen(!open)}
        style={[styles.field, row, { backgroundColor: theme.control }]}
      >
        <DataText calendar kind="title" style={styles.date}>
          {label}
        </DataText>
        <Icon
          name={open ? 'ion/chevron-up' : 'ion/chevron-down'}
          size={18}
          color={theme.textMuted}
        />
      </PressTarget>
      <Row style={styles.quick}>
        {quickDays(today).map((quick) => {
          const selected = quick.date === date;
          return (
            <PressTarget
              key={quick.key}
              selected={selected}
              onPress={() => choose(quick.date)}
              style={[
                styles.quickDay,
                { borderColor: selected ? theme.accentBorder : theme.hairline },
                selected && { backgroundColor: theme.accentSoft },
              ]}
            >
              <DataText
                calendar
                style={[styles.quickText, { color: selected ? theme.accentText : theme.text }]}
              >
                {quick.label}
              </DataText>
            </PressTarget>
          );
        })}
      </Row>
      {open && <Month date={date} onDateChange={choose} />}
    </View>
  );
}

function Month({ date, onDateChange }: DayProps) {
  const { locale } = useLocale();
  const calendar = sheetCalendar(locale, FIRST_DAY);
  const [choice, setChoice] = useState(() => beginChoice(calendar, date));
  return (
    <DateChoice
      calendar={calendar}
      choice={choice}
      onChange={(next) => {
        // In the lists a date comes together from its parts.
        const done = next.picked !== choice.picked && !next.lists;
        if (done) onDateChange(dateSheetAnswer(calendar, next.picked));
        else setChoice(next);
      }}
    />
  );
}

function Athletes({ athletes, selectedAthleteIds, onToggleAthlete, onToggleAll }: AthletesProps) {
  const theme = useXeltoTheme();
  const count = selectedAthleteIds.length;
  const all = count === athletes.length;
  return (
    <View style={styles.section}>
      <Row style={styles.heading}>
        <Title
          title={t('native.n08b23b6b8df3')}
          hint={t(count > 0 ? 'native.n67f11a3ee766' : 'native.n2f150d3a4d9d', { p0: count })}
        />
        <Tick label={t('native.n71ca4f747718')} checked={all} onPress={onToggleAll} />
      </Row>
      <View style={styles.rows}>
        {athletes.map((athlete) => {
          const checked = hasId(selectedAthleteIds, athlete.id);
          return (
            <Tick
              key={athlete.id}
              person
              label={assignableName(athlete)}
              checked={checked}
              onPress={() => onToggleAthlete(athlete.id)}
              color={checked ? theme.accentSoft : theme.control}
            />
          );
        })}
      </View>
    </View>
  );
}

function Title({ title, hint }: { title: string; hint: string }) {
  return (
    <View style={styles.title}>
      <Heading style={styles.name}>{title}</Heading>
      <DataText kind="smallLoose" tone="muted">
        {hint}
      </DataText>
    </View>
  );
}

interface TickProps {
  label: string;
  checked: boolean;
  onPress: () => void;
  /** Has a place for a picture. */
  person?: boolean;
  color?: string;
}

function Tick({ label, checked, onPress, person = false, color }: TickProps) {
  const theme = useXeltoTheme();
  return (
    <ChoiceRow
      accessibilityLabel={label}
      checked={checked}
      onPress={onPress}
      style={[styles.tick, person && styles.athlete, { backgroundColor: color }]}
    >
      {person && <Icon name="ion/person-circle-outline" size={28} color={theme.textSubtle} />}
      <DataText
        numberOfLines={1}
        style={[styles.label, person && styles.wide, { color: theme.text }]}
      >
        {label}
      </DataText>
    </ChoiceRow>
  );
}

const styles = StyleSheet.create({
  content: { gap: 20, paddingVertical: 8 },
  section: { gap: 10 },
  title: { flexShrink: 1 },
  name: { fontSize: 14, lineHeight: 24 },
  field: {
    alignSelf: 'stretch',
    minHeight: 58,
    gap: 10,
    paddingHorizontal: 16,
    borderRadius: 16,
  },
  date: { flex: 1 },
  quick: { alignItems: 'stretch', gap: 6 },
  quickDay: { flex: 1, minWidth: 0, padding: 4, borderWidth: 1, borderRadius: 14 },
  quickText: { fontSize: 12, lineHeight: 18, textAlign: 'center' },
  heading: { justifyContent: 'space-between', gap: 12 },
  rows: { gap: 6 },
  tick: { gap: 8, borderRadius: 16 },
  athlete: { minHeight: 54, paddingHorizontal: 14 },
  label: { fontSize: 13, lineHeight: 22 },
  wide: { flex: 1 },
  confirm: { flex: 1 },
});
