/*
 * Gives notice cards their common surface and texts. NoticeCard sets its children on a raised or
 * sunken surface, lays the unread edge over it and adds a press target around both if it gets an
 * onPress. Badge, Words and Aside are the texts for the inside, from the small heading to the
 * muted remark. UnreadEdge is exported as well, for cards that bring a surface of their own.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { NmView } from '#/design/surfaces/NmView';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';

const RADIUS = 20;
const UNREAD = 'rgba(223, 32, 99, 0.33)';

/** Lies over the edge of a card that hasn't been read. */
export const UnreadEdge = ({ unread, style }: Pick<NoticeCardProps, 'unread' | 'style'>) =>
  unread && <View testID="unread-notice" style={[styles.edge, style]} />;

interface NoticeCardProps {
  unread: boolean;
  sunken?: boolean;
  /** Without it only what is inside can be pressed. */
  onPress?: () => void;
  /**
   * Goes to the inner surface after the card's own gap and padding, so it can override them. It
   * doesn't reach the press target.
   */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export function NoticeCard({ unread, sunken = false, onPress, style, children }: NoticeCardProps) {
  // The edge comes after the surface and so is painted over it. Being absolute, it takes no room,
  // and the card keeps its size when the notice is read.
  const card = (
    <View>
      <NmView variant={sunken ? 'inset' : 'raised'} innerStyle={[styles.card, style]}>
        {children}
      </NmView>
      <UnreadEdge unread={unread} />
    </View>
  );
  // A card with buttons of its own can leave out onPress, and then no outer press target competes
  // with them.
  if (!onPress) return card;
  return (
    <PressTarget
      onPress={onPress}
      style={({ pressed }) => [styles.target, pressed && styles.pressed]}
    >
      {card}
    </PressTarget>
  );
}

interface LineProps {
  text: string;
}

/** Says above the text what a notice is about. */
export function Badge({ text, accent = false }: LineProps & { accent?: boolean }) {
  const theme = useXeltoTheme();
  const color = accent ? theme.accentText : theme.textMuted;
  return <DataText style={[styles.badge, { color, fontFamily: theme.fontBold }]}>{text}</DataText>;
}

export function Words({ text }: LineProps) {
  const theme = useXeltoTheme();
  return (
    <DataText prose style={[styles.words, { color: theme.text, fontFamily: theme.fontBold }]}>
      {text}
    </DataText>
  );
}

export function Aside({ text }: LineProps) {
  return (
    <DataText prose kind="smallLoose" tone="muted">
      {text}
    </DataText>
  );
}

/**
 * The edge covers the whole card, so it must let touches through with pointerEvents, or it would
 * catch those meant for the content.
 */
const styles = StyleSheet.create({
  target: { alignItems: 'stretch', borderRadius: RADIUS },
  pressed: { opacity: 0.92 },
  card: { gap: 4, padding: 14 },
  edge: {
    ...StyleSheet.absoluteFill,
    borderWidth: 1.5,
    borderRadius: RADIUS,
    borderColor: UNREAD,
    pointerEvents: 'none',
  },
  badge: { fontSize: 11, lineHeight: 18 },
  words: { fontSize: 14, lineHeight: 23 },
});
