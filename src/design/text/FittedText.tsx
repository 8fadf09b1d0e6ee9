import { type ComponentProps, useLayoutEffect, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';

/** Browsers cut a text that is too long for its room: this one shrinks, as all do on phones. */
export function FittedText({ minimumFontScale = 0.5, ...text }: ComponentProps<typeof Text>) {
  const drawn = useRef<HTMLElement>(null);
  const shrunk = useRef(false);
  const fontSize = StyleSheet.flatten(text.style)?.fontSize ?? 14;
  const fit = () => {
    const element = drawn.current;
    if (!element) return;
    // Texts that fit stay untouched: a page of them is then measured in one go.
    if (shrunk.current) element.style.fontSize = `${fontSize}px`;
    shrunk.current = false;
    const text = document.createRange();
    text.selectNodeContents(element);
    const [room, wanted] = [element, text].map((part) => part.getBoundingClientRect().width);
    if (!room || !wanted || wanted <= room + 0.1) return;
    // A little less than would do: the space between letters doesn't shrink with them.
    const scale = Math.max(minimumFontScale, (0.98 * room) / wanted);
    element.style.fontSize = `${fontSize * scale}px`;
    shrunk.current = true;
  };
  useLayoutEffect(fit);
  return <Text {...text} ref={drawn as never} onLayout={fit} />;
}
