import { StyleSheet, View } from 'react-native';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DSSelect } from '#/design/controls/DSSelect';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';
import { ALL_SPORTS } from './filterLibraryExercises';
import { librarySportLabel } from './libraryFormats';

export interface LibraryFilter {
  name: string;
  /** A workout type's id as text, or all. */
  sport: string;
}

interface LibraryFiltersProps {
  filter: LibraryFilter;
  onChange: (filter: LibraryFilter) => void;
}

const sportOptions = () => [
  { value: ALL_SPORTS, label: t('library.filter.any') },
  ...getLocalWorkoutTypes().map((type) => ({
    value: String(type.id),
    label: librarySportLabel(type),
  })),
];

/** Narrows the library down by name and sport. */
export function LibraryFilters({ filter, onChange }: LibraryFiltersProps) {
  const active = filter.name.trim() !== '' || filter.sport !== ALL_SPORTS;
  return (
    <View style={styles.filters}>
      <DataText kind="mediumLoose" tone="muted">
        {t('library.subtitle')}
      </DataText>
      <Row style={styles.fields}>
        <DSInput
          losesNothing
          size="sm"
          label={t('library.filter.name')}
          placeholder={t('library.filter.namePlaceholder')}
          value={filter.name}
          onChangeText={(name) => onChange({ ...filter, name })}
          containerStyle={styles.field}
        />
        <DSSelect
          size="sm"
          label={t('library.filter.sport')}
          options={sportOptions()}
          value={filter.sport}
          onChange={(sport) => onChange({ ...filter, sport })}
          containerStyle={styles.field}
        />
      </Row>
      {active && (
        <DSButton
          variant="ghost"
          size="sm"
          label={t('library.filter.clear')}
          onPress={() => onChange({ name: '', sport: ALL_SPORTS })}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  filters: { gap: 12 },
  fields: { alignItems: 'flex-start', gap: 12 },
  field: { flex: 1, minWidth: 0 },
});
