import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { MobileField } from '#/design/controls/MobileField';
import { isMobile } from '#/design/controls/mobileNumber';
import { Row } from '#/design/Row';
import { t } from '#/locale/translate';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';

interface MobileSearchProps<Person> {
  find: (mobile: string) => Promise<Person | null | undefined>;
  /** Told nothing as soon as another number is looked for. */
  onFound: (person: Person | undefined) => void;
  /** Who was found doesn't have the number that is being typed. */
  onType?: () => void;
  /** What to say when nobody has the number. */
  nobody: string;
  label?: string;
  disabled?: boolean;
}

/** Finds a person by the mobile number. */
export function MobileSearch<Person extends { id?: Id }>({
  find,
  onFound,
  onType = () => onFound(undefined),
  nobody,
  label,
  disabled = false,
}: MobileSearchProps<Person>) {
  const [mobile, setMobile] = useState('');
  const [problem, setProblem] = useState('');
  const { busy, write } = useRequestGuard();

  const show = (person: Person | undefined, words = '') => {
    onFound(person);
    setProblem(words);
  };
  const search = () => {
    if (!isMobile(mobile)) {
      setProblem(t('native.n0ebef66afc12'));
      return;
    }
    show(undefined);
    void write(async ({ isCurrent }) => {
      try {
        const person = await find(mobile);
        if (isCurrent()) show(person?.id ? person : undefined, person?.id ? '' : nobody);
      } catch (failure) {
        if (!isCurrent() || (await leaveEndedSession(failure, { overForms: true }))) return;
        if (isCurrent()) show(undefined, extractApiErrorMessage(failure, nobody));
      }
    });
  };
  return (
    <Row style={styles.row}>
      <MobileField
        losesNothing
        {...(label !== undefined && { label })}
        value={mobile}
        onChangeText={(number) => {
          setMobile(number);
          setProblem('');
          onType();
        }}
        onSubmitEditing={search}
        returnKeyType="search"
        editable={!disabled && !busy}
        state={problem ? 'error' : 'default'}
        help={problem || ' '}
        containerStyle={styles.field}
      />
      <DSButton
        label={t('native.n2a93eb7f06ce')}
        loading={busy}
        disabled={disabled}
        onPress={search}
      />
    </Row>
  );
}

const styles = StyleSheet.create({
  row: { gap: 8 },
  field: { flex: 1, minWidth: 0 },
});
