import { DSInput } from '#/design/controls/DSInput';
import { NumberField } from '#/design/controls/NumberField';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { normalizeZoneInput } from '#/workout-model/digits';
import {
  isNumberInput,
  isTimeInput,
  type ThresholdField,
  type ThresholdForm,
} from '#/workout-model/zones/thresholdForm';

interface ThresholdFieldsProps {
  fields: readonly ThresholdField[];
  form: ThresholdForm;
  onChange: (form: ThresholdForm) => void;
  /** Shown behind each number. */
  unit?: string;
  /** Tells these fields from others with the same labels. */
  group?: string;
  /** What is typed would go with the answer that comes. */
  locked: boolean;
}

export function ThresholdFields({
  fields,
  form,
  onChange,
  unit,
  group,
  locked,
}: ThresholdFieldsProps) {
  const theme = useXeltoTheme();
  return fields.map(({ name, label, example }) => {
    const accept = example ? isTimeInput : isNumberInput;
    const Field = example ? DSInput : NumberField;
    return (
      <Field
        key={name}
        label={t(label)}
        accessibilityLabel={group ? `${group} · ${t(label)}` : t(label)}
        value={form[name]}
        editable={!locked}
        placeholder={example}
        trailing={
          unit && (
            <DataText style={{ color: theme.textSubtle, fontFamily: theme.fontRegular }}>
              {unit}
            </DataText>
          )
        }
        onChangeText={(typed) => {
          const text = normalizeZoneInput(typed);
          if (accept(text)) onChange({ ...form, [name]: text });
        }}
      />
    );
  });
}
