import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { SheetAction } from '#/design/sheets/SheetAction';
import type { IconName } from '#/design/text/Icon';
import { formatJalaliDateKeyDisplay, jalaliDateKey } from '#/locale/jalali';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { IconComp } from '#/workout-model/sports/IconComp';
import type { CalendarSheetData } from '../agenda/agendaHost';

export type ItemAction = 'comment' | 'edit' | 'delete';

interface ItemActionsSheetProps {
  visible: boolean;
  /** Stays while the sheet leaves the screen. */
  item: CalendarSheetData | undefined;
  /** Whether the user may change the athlete's items. */
  editable: boolean;
  onClose: () => void;
  onAction: (action: ItemAction, item: CalendarSheetData) => void;
}

const offered: Record<CalendarSheetData['type'], ItemAction[]> = {
  2: ['edit', 'delete'],
  3: ['comment', 'edit', 'delete'],
  4: ['edit', 'delete'],
  5: ['delete'],
};

const looks: Record<ItemAction, [label: TextKey, icon: IconName]> = {
  comment: ['native.n1373b3a6b1c7', 'ion/chatbubble-outline'],
  edit: ['native.nd6aa12d559e9', 'ion/pencil-outline'],
  delete: ['native.n59ca629220a6', 'ion/trash-outline'],
};

/** What can be done with an item of the calendar. */
export function ItemActionsSheet({
  visible,
  item,
  editable,
  onClose,
  onAction,
}: ItemActionsSheetProps) {
  if (!item) return null;
  const actions = offered[item.type].filter((action) => editable || action === 'comment');
  return (
    <DSBottomSheet visible={visible} onClose={onClose} {...headingOf(item)}>
      <View style={styles.actions}>
        {actions.map((action) => {
          const [label, icon] = looks[action];
          return (
            <SheetAction
              key={action}
              label={t(label)}
              icon={icon}
              danger={action === 'delete'}
              onPress={() => onAction(action, item)}
            />
          );
        })}
      </View>
    </DSBottomSheet>
  );
}

const dateOf = ({ year, month, day }: { year: number; month: number; day: number | string }) =>
  formatJalaliDateKeyDisplay(jalaliDateKey(year, month, Number(day)));

type Heading = Pick<ComponentProps<typeof DSBottomSheet>, 'title' | 'subtitle' | 'icon'>;

function headingOf(item: CalendarSheetData): Heading {
  switch (item.type) {
    case 2:
      return { title: t('native.nbca73011e221'), subtitle: dateOf(item.data) };
    case 3:
      return {
        title: item.data.title,
        subtitle: dateOf(item.data),
        icon: <IconComp name={item.data.icon} color={item.data.colorSelect} size={26} />,
      };
    case 4:
      return { title: t('fab.event'), subtitle: dateOf(item.data) };
    case 5:
      return {
        title: t('native.n39402c4d8636'),
        subtitle: item.data.original_filename ?? undefined,
      };
  }
}

const styles = StyleSheet.create({ actions: { gap: 8, paddingBottom: 12 } });
