import { NavigationContext } from '@react-navigation/native';
import { type ComponentProps, type ComponentType, useContext, useEffect, useState } from 'react';
import { AccessibilityInfo, Platform, type Text } from 'react-native';
import { after } from '#/platform/after';

/**
 * When screen readers say a text by themselves: as soon as it stands there and whenever it changes, also in
 * the middle of other words if it is urgent, or only when it changes.
 */
export type Liveness = boolean | 'urgent' | 'changes';

interface LiveTextProps extends ComponentProps<typeof Text> {
  live: Liveness;
  /** All that is read in it. */
  words: string;
  as: ComponentType<ComponentProps<typeof Text>>;
}

/** Whatever changes quickly is said once it rests. */
const REST_MS = 250;

/** What `DataText` draws where it is live. */
export function LiveText({ live, words, as: Drawn, ...text }: LiveTextProps) {
  const spoken = text.accessibilityLabel ?? words;
  const urgent = live === 'urgent';
  const [first] = useState(spoken);
  const [isNews, setNews] = useState(live !== 'changes');
  if (!isNews && spoken !== first) setNews(true);

  // iPhones know no live regions.
  const navigation = useContext(NavigationContext);
  useEffect(() => {
    if (Platform.OS !== 'ios' || !isNews || !spoken.trim()) return;
    return after(urgent ? 0 : REST_MS, () => {
      // A screen that others cover stays as it is, and keeps silent.
      if (navigation?.isFocused() === false) return;
      AccessibilityInfo.announceForAccessibilityWithOptions(spoken, { queue: !urgent });
    });
  }, [spoken, isNews, urgent, navigation]);

  const region = urgent ? 'assertive' : 'polite';
  if (Platform.OS === 'web') {
    // An alert is live by itself, and some readers would say it twice.
    const alert = text.accessibilityRole === 'alert' || text.role === 'alert';
    return <Drawn {...text} accessibilityLiveRegion={alert ? undefined : region} />;
  }
  // Android says a live text when it is put on the screen, and says the old one when it is made live there:
  // the first change takes a new one.
  return (
    <Drawn
      key={isNews ? 'news' : 'known'}
      {...text}
      accessibilityLiveRegion={isNews ? region : 'none'}
    />
  );
}
