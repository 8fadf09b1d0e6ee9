import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { t } from '#/locale/translate';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { NotesCard } from '../kit/NotesCard';

interface CommentFormProps {
  label: string;
  /** Fails when the comment wasn't stored; it then stays in its field. */
  onSubmit: (text: string) => Promise<unknown>;
}

export function CommentForm({ label, onSubmit }: CommentFormProps) {
  const [comment, setComment] = useState('');
  const { write, busy } = useRequestGuard();
  const text = comment.trim();

  const submit = () =>
    write(async () => {
      await onSubmit(text);
      // What was written meanwhile is the next one.
      setComment((now) => (now === comment ? '' : now));
    }).catch(() => undefined);

  return (
    <View style={styles.form}>
      <NotesCard
        label={label}
        placeholder={t('native.n1a03369a3545')}
        value={comment}
        onChange={setComment}
      />
      <DSButton
        size="sm"
        label={t('native.n0af8ea5bd05f')}
        loading={busy}
        disabled={text === ''}
        onPress={submit}
      />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: 10 } });
