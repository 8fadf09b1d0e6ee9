import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSSlider } from '#/design/controls/DSSlider';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

interface SmoothingSliderProps {
  /** Percent. */
  value: number;
  /** Called once the slider is let go. */
  onCommit: (value: number) => void;
}

export function SmoothingSlider({ value, onCommit }: SmoothingSliderProps) {
  const theme = useXeltoTheme();
  const [shown, setShown] = useState({ value, moved: value });
  if (shown.value !== value) setShown({ value, moved: value });
  const percent = `${shown.moved}%`;
  const label = `${t('native.n62bc28e7bf05')} ${percent}`;
  return (
    <View>
      <DataText style={[styles.label, { color: theme.text }]}>{label}</DataText>
      <DSSlider
        compact
        surface="flat"
        minimumValue={0}
        maximumValue={80}
        step={5}
        value={shown.moved}
        valueText={percent}
        accessibilityLabel={t('native.n62bc28e7bf05')}
        onValueChange={(moved) => setShown({ value, moved })}
        onSlidingComplete={onCommit}
      />
    </View>
  );
}

const styles = StyleSheet.create({ label: { fontSize: 13, lineHeight: 21 } });
