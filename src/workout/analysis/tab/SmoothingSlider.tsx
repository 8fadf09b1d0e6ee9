import { useState } from 'react';
import { View } from 'react-native';
import { DSSlider } from '#/design/controls/DSSlider';
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';

interface SmoothingSliderProps {
  /** Percent. */
  value: number;
  /** Called once the slider is let go. */
  onCommit: (value: number) => void;
}

export function SmoothingSlider({ value, onCommit }: SmoothingSliderProps) {
  const [shown, setShown] = useState({ value, moved: value });
  if (shown.value !== value) setShown({ value, moved: value });
  const percent = `${shown.moved}%`;
  const label = `${t('native.n62bc28e7bf05')} ${percent}`;
  return (
    <View>
      <DataText kind="medium">{label}</DataText>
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
