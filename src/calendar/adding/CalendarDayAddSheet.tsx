/*
 * Lets the user choose what to add to a calendar day and then opens the matching form with that
 * day filled in. The hook keeps whether the sheet is open and returns two things: the sheet
 * element, which the caller has to render, and a callback that opens it. A press on a row in the
 * sheet goes back to the hook, which closes the sheet and navigates. One rights predicate serves
 * both to filter the rows and to decide whether the callback exists, so a day on which nothing may
 * be added gets no way in.
 */
import { useContext, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { ModalBase } from '#/design/sheets/ModalBase';
import { SheetCross } from '#/design/sheets/SheetCross';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { formatJalaliDateKeyDisplay } from '#/locale/jalali';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { WhoseName } from '#/shell/chrome/WhoseName';
import { type Navigator, navigate } from '#/shell/navigation/navigate';
import { ForwardChevron } from '../agenda/ForwardChevron';
import { paddedDateKey } from '../days/dayKeys';
import { useMayAdd } from '../editRights';
import { useEntryAthlete } from '../entries/entryAthlete';

/**
 * Doubles as the name of the route that is navigated to, so a new member must be a route that
 * takes the date in its params.
 */
type AddRoute = 'add' | 'textForm' | 'metricForm';

/**
 * The order here is the order on screen. The texts are kept as keys and translated while drawing,
 * since a text translated here would stay in the language of the moment the module was loaded.
 */
const actions: [AddRoute, IconName, label: TextKey, detail: TextKey][] = [
  ['add', 'ion/barbell-outline', 'native.n811715533106', 'calendar.addSheet.workoutDetail'],
  ['textForm', 'ion/document-text-outline', 'native.n97d58681dead', 'calendar.addSheet.noteDetail'],
  ['metricForm', 'ion/pulse-outline', 'native.nbca73011e221', 'calendar.addSheet.metricDetail'],
];

interface CalendarDayAddSheetProps {
  /**
   * Goes into the heading as it is; the padding for the forms is done in the hook, when a row is
   * chosen.
   */
  dateKey: string;
  /**
   * A route it refuses is left out of the list, not shown as disabled.
   */
  mayAdd: (route: string) => boolean;
  themeMode: ThemeName;
  onClose: () => void;
  onSelect: (route: AddRoute) => void;
}

/** Asks what to add to a day. */
export function CalendarDayAddSheet({
  dateKey,
  mayAdd,
  themeMode,
  onClose,
  onSelect,
}: CalendarDayAddSheetProps) {
  const theme = useXeltoTheme(themeMode);
  // Its result is not needed, but the translated texts and the date below are produced without a
  // locale argument, so this hook is what ties the sheet to the language.
  useLocale();
  const { row } = useAppLayout();
  // Read from the context directly because useSafeAreaInsets throws where there is no provider.
  // Here a missing provider counts as 0: the sheet then has 20 below its content, and with an
  // inset of 34 it has 54.
  const bottomInset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  // Serves to name the athlete in the heading; the rights come in separately through mayAdd.
  const athleteId = useEntryAthlete();
  const bold = { fontFamily: theme.fontBold };
  return (
    <ModalBase visible presentation="bottom-sheet" closeLabel={null} onRequestClose={onClose}>
      <DSGlassSurface
        tone="frost"
        entrance
        theme={themeMode}
        style={[styles.sheet, { backgroundColor: theme.surface, paddingBottom: 20 + bottomInset }]}
      >
        <View style={[styles.handle, { backgroundColor: theme.textMuted }]} />
        <View style={[styles.header, row]}>
          <View style={styles.words}>
            <DataText
              accessibilityRole="header"
              style={[styles.title, bold, { color: theme.text }]}
            >
              {t('calendar.addSheet.title')}
            </DataText>
            <DataText calendar style={[styles.detail, { color: theme.textMuted }]}>
              {formatJalaliDateKeyDisplay(dateKey)}
            </DataText>
            <WhoseName id={athleteId} />
          </View>
          <SheetCross label={t('native.n313cbecb4dd3')} onClose={onClose} />
        </View>
        <FormScrollView bounces={false} contentContainerStyle={styles.list}>
          {actions
            .filter(([route]) => mayAdd(route))
            .map(([route, icon, label, detail]) => (
              <PressTarget
                key={route}
                accessibilityLabel={t(label)}
                value={t(detail)}
                onPress={() => onSelect(route)}
                style={({ pressed }) => [
                  styles.action,
                  row,
                  { backgroundColor: pressed ? theme.surface : theme.surfaceRaised },
                ]}
              >
                <View style={[styles.tile, { backgroundColor: theme.accent }]}>
                  <Icon name={icon} size={22} color={theme.onAccent} />
                </View>
                <View style={styles.words}>
                  <DataText style={[styles.label, bold, { color: theme.text }]}>
                    {t(label)}
                  </DataText>
                  <DataText style={[styles.detail, { color: theme.textMuted }]}>
                    {t(detail)}
                  </DataText>
                </View>
                <ForwardChevron color={theme.textMuted} />
              </PressTarget>
            ))}
        </FormScrollView>
      </DSGlassSurface>
    </ModalBase>
  );
}

/** Opens the sheet for a day, and then the form that was chosen in it; not where none is allowed. */
export function useDayAddAction(dateKey: string, themeMode: ThemeName, navigation: Navigator) {
  // The state belongs to the calling component, so two days that use this hook open their sheets
  // independently.
  const [open, setOpen] = useState(false);
  const mayAdd = useMayAdd(useEntryAthlete());
  // While closed this is false, which React draws as nothing. The sheet is therefore mounted anew
  // at each opening and keeps nothing from the last one.
  const sheet = open && (
    <CalendarDayAddSheet
      dateKey={dateKey}
      mayAdd={mayAdd}
      themeMode={themeMode}
      onClose={() => setOpen(false)}
      onSelect={(route) => {
        // Without this the caller, if it stays mounted beneath the form, would still show the
        // sheet on the way back.
        setOpen(false);
        // The day comes from the hook's argument and not from the remembered add date, so the form
        // opens on the day whose sheet was asked for.
        navigate(navigation, route, { data: { date: paddedDateKey(dateKey) } });
      }}
    />
  );
  // One permitted route is enough: with rights for metricForm alone the sheet opens with a single
  // row.
  const isOffered = actions.some(([route]) => mayAdd(route));
  // Calling ask just changes the state; nothing appears unless the caller also renders sheet. An
  // undefined ask is the signal to hide the add button.
  return { sheet, ask: isOffered ? () => setOpen(true) : undefined };
}

/**
 * The minWidth of 0 lets long words shrink within their row instead of pushing the cross or the
 * chevron out of it.
 */
const styles = StyleSheet.create({
  sheet: { padding: 20, borderTopLeftRadius: 28, borderTopRightRadius: 28 },
  handle: {
    alignSelf: 'center',
    width: 36,
    height: 4,
    marginBottom: 12,
    borderRadius: 2,
    opacity: 0.35,
  },
  header: { alignItems: 'center', gap: 12, marginBottom: 12 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 20 },
  list: { gap: 8 },
  action: { minHeight: 72, gap: 12, padding: 12, borderRadius: 18 },
  tile: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  label: { fontSize: 15 },
  detail: { fontSize: 12, lineHeight: 18 },
});
