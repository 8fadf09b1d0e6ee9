/*
 * Draws a row of buttons, each with an emoji or an icon above its label, and nothing at all for an
 * empty list. Reactions lays the items out and Reaction draws one of them. Neither holds state:
 * whether a button is selected comes in with its item, and a press goes out through the item's
 * callback, so the caller has to pass changed items for a choice to show.
 */
import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';

export interface ReactionItem {
  /**
   * Identifies the button between renders, so it must differ from the other items' keys.
   */
  key: string;
  label: string;
  /** Goes before the icon. */
  emoji?: string;
  /**
   * Drawn only when there is no emoji; with neither, the label stands alone.
   */
  iconName?: IconName;
  /**
   * Tints the icon and the label and marks the button as selected. An emoji is not tinted.
   */
  active?: boolean;
  /**
   * Without a callback the button is still drawn, but disabled.
   */
  onPress?: () => void;
}

interface ReactionsProps {
  items?: readonly ReactionItem[];
  style?: StyleProp<ViewStyle>;
}

/** Short answers, side by side. */
export function Reactions({ items = [], style }: ReactionsProps) {
  if (items.length === 0) return null;
  return (
    <Row style={[styles.row, style]}>
      {items.map((item) => (
        <Reaction key={item.key} item={item} />
      ))}
    </Row>
  );
}

function Reaction({
  item: { label, emoji, iconName, active = false, onPress },
}: {
  item: ReactionItem;
}) {
  const theme = useWorkoutSummaryTheme();
  const color = active ? theme.pink : theme.textMuted;
  return (
    <PressTarget
      accessibilityLabel={label}
      selected={active}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <NeumorphicSurface
        variant="raisedSm"
        radius={16}
        style={styles.face}
        innerStyle={styles.content}
      >
        {emoji ? (
          <Text allowFontScaling={false} style={styles.emoji}>
            {emoji}
          </Text>
        ) : (
          iconName && <Icon name={iconName} size={20} color={color} />
        )}
        <DataText numberOfLines={1} style={[styles.label, { color }]}>
          {label}
        </DataText>
      </NeumorphicSurface>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  row: { gap: 10 },
  button: { flex: 1, minWidth: 0, alignItems: 'stretch', borderRadius: 16 },
  pressed: { opacity: 0.85 },
  face: { minHeight: 52 },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 2 },
  emoji: { fontSize: 20, lineHeight: 25 },
  label: { fontFamily: xeltoFonts.bold, fontSize: 10, lineHeight: 15 },
});
