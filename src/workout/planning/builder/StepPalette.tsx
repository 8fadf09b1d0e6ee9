import { useContext, useRef, useState } from 'react';
import { type HostInstance, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { StructureBlock } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { FormScrollContext, revealField } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { buildPillBars, PALETTE_BLOCKS } from './palette';
import { useStudioColors } from './useStudioColors';

interface StepPaletteProps {
  onAdd: (blocks: readonly StructureBlock[]) => void;
}

/** Adds a step or a ready-made repetition at the end. */
export function StepPalette({ onAdd }: StepPaletteProps) {
  const theme = useXeltoTheme();
  const colors = useStudioColors();
  const { row } = useAppLayout();
  const [open, setOpen] = useState(false);
  const scroll = useContext(FormScrollContext);
  const pills = useRef<HostInstance>(null);
  return (
    <>
      <PressTarget
        expanded={open}
        accessibilityLabel={t('builder.addStep')}
        onPress={() => setOpen(!open)}
        style={[row, styles.add, { backgroundColor: colors.accent }]}
      >
        <Icon name={open ? 'ion/close' : 'ion/add'} size={20} color={colors.accentInk} />
        <DataText style={{ color: colors.accentInk, fontFamily: theme.fontBold }}>
          {t('builder.addStep')}
        </DataText>
      </PressTarget>
      {open && (
        // The button stands at the end of the page: what it opens would lie below the edge.
        <View ref={pills} onLayout={() => revealField(scroll?.view.current ?? null, pills.current)}>
          <Row style={styles.pills}>
            {PALETTE_BLOCKS.map(({ id, title, blocks }) => (
              <PalettePill
                key={id}
                title={title}
                blocks={blocks}
                onPress={() => {
                  setOpen(false);
                  onAdd(blocks);
                }}
              />
            ))}
          </Row>
        </View>
      )}
    </>
  );
}

interface PalettePillProps {
  title: string;
  blocks: readonly StructureBlock[];
  onPress: () => void;
}

/** The lowest bar can still be seen. */
const LOWEST = 3;

function PalettePill({ title, blocks, onPress }: PalettePillProps) {
  const theme = useXeltoTheme();
  const colors = useStudioColors();
  const height = useWindowDimensions().height * 0.04;
  const { bars, count } = buildPillBars(blocks);
  const badge = `${count}×`;
  return (
    <PressTarget
      accessibilityLabel={title}
      value={count !== undefined && badge}
      onPress={onPress}
      style={[styles.pill, { backgroundColor: colors.card, borderColor: theme.hairline }]}
    >
      <DataText style={[styles.title, { color: colors.ink, fontFamily: theme.fontBold }]}>
        {title}
      </DataText>
      <View style={[styles.strip, { height }]}>
        {bars.map(({ value, color }, at) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: bars have no names
            key={at}
            style={[
              styles.bar,
              { height: Math.max(LOWEST, (value / 100) * height), backgroundColor: color },
            ]}
          />
        ))}
        {count !== undefined && (
          <DataText
            style={[styles.count, { color: colors.accentInk, backgroundColor: colors.accent }]}
          >
            {badge}
          </DataText>
        )}
      </View>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  add: { gap: 8, borderRadius: 16 },
  pills: { flexWrap: 'wrap', gap: 8 },
  pill: {
    flexGrow: 1,
    flexBasis: '46%',
    maxWidth: '49%',
    alignItems: 'stretch',
    gap: 6,
    padding: 10,
    borderWidth: 1,
    borderRadius: 16,
  },
  title: { fontSize: 12, lineHeight: 18 },
  strip: { flexDirection: 'row', alignItems: 'flex-end', gap: 2 },
  bar: { flex: 1, borderTopLeftRadius: 3, borderTopRightRadius: 3 },
  count: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    paddingHorizontal: 5,
    borderRadius: 8,
    fontSize: 10,
    lineHeight: 16,
    overflow: 'hidden',
  },
});
