/*
 * Draws four optional number fields in two rows and chains them, so that the keyboard's next key
 * walks through them. The values live in `state` as text, and each change goes to `signUp.answer`
 * under the field's own name. A field has to appear in `Field`, `inputs`, `rows` and, unless it is
 * the last, in `next`.
 */
import { type RefObject, useRef } from 'react';
import { StyleSheet, type TextInputInstance, View } from 'react-native';
import { NumberField } from '#/design/controls/NumberField';
import { Row } from '#/design/Row';
import { t } from '#/locale/translate';
import { isAgeTooHigh } from '../signUpAnswers';
import { useSignUpStyles } from '../signUpStyles';
import type { StepProps } from './parts';

type Field = 'age' | 'weight' | 'lthr' | 'ftp';

interface Measure {
  field: Field;
  label: string;
  placeholder: string;
  chip: string;
}

/** What may stay empty; each field leads to the next one. */
export function MeasureFields({ state, signUp }: StepProps) {
  const { grow } = useSignUpStyles();
  // The refs are written out rather than made in a loop over `rows`, because hooks must run in the
  // same number and order at each render. The `Record` type makes the compiler ask for a ref for
  // every `Field`.
  const inputs: Record<Field, RefObject<TextInputInstance | null>> = {
    age: useRef(null),
    weight: useRef(null),
    lthr: useRef(null),
    ftp: useRef(null),
  };
  const rows: Measure[][] = [
    [
      {
        field: 'age',
        label: t('native.n61505508aa65'),
        placeholder: '31',
        chip: t('native.n0d20732d1cce'),
      },
      { field: 'weight', label: t('native.n98dffb43340a'), placeholder: '74', chip: 'KG' },
    ],
    [
      { field: 'lthr', label: 'LTHR', placeholder: '168', chip: 'BPM' },
      { field: 'ftp', label: 'FTP', placeholder: '265', chip: 'W' },
    ],
  ];
  // `ftp` has no entry, which makes it the end of the chain. This order must match the order in
  // `rows`, or the focus would jump about.
  const next: Partial<Record<Field, Field>> = { age: 'weight', weight: 'lthr', lthr: 'ftp' };

  const draw = ({ field, ...looks }: Measure) => {
    // For `age` this is `weight`: the key reads "next" and `submit` keeps the keyboard up while
    // the focus moves. For `ftp` it is undefined: the key reads "done" and the field blurs.
    const following = next[field];
    const wrong = field === 'age' && isAgeTooHigh(state.age);
    return (
      <NumberField
        key={field}
        {...looks}
        ref={inputs[field]}
        size="sm"
        value={state[field]}
        editable={!state.busy}
        onChangeText={(text) => signUp.answer({ [field]: text })}
        onSubmitEditing={() => following && inputs[following].current?.focus()}
        returnKeyType={following ? 'next' : 'done'}
        submitBehavior={following ? 'submit' : 'blurAndSubmit'}
        containerStyle={grow}
        {...(wrong && { state: 'error', help: t('authWizard.ageTooHigh') })}
      />
    );
  };
  return (
    <View style={styles.fields}>
      {rows.map((row) => (
        <Row key={row[0]?.field} style={styles.row}>
          {row.map(draw)}
        </Row>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  fields: { gap: 12 },
  row: { alignItems: 'flex-start', gap: 10 },
});
