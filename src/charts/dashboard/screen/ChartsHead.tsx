import { StyleSheet, useWindowDimensions } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

interface ChartsHeadProps {
  /** The colour that the picture fades into. */
  background?: string;
  onLibrary?: () => void;
}

/** Below this height the cards need the room of the picture. */
const LOW = 720;

/** The dashboard's name over its picture, with the way to the library. */
export function ChartsHead({ background, onLibrary }: ChartsHeadProps) {
  const theme = useXeltoTheme();
  const low = useWindowDimensions().height < LOW;
  return (
    <SectionHero section={low ? undefined : 'charts'} size="compact" backgroundColor={background}>
      <Row style={styles.head}>
        <Heading ofScreen style={styles.title}>
          {t('charts.title')}
        </Heading>
        {onLibrary && (
          <DSButton
            variant="glass"
            size="sm"
            label={t('charts.library.open')}
            icon={<Icon name="ion/settings-outline" size={16} color={theme.text} />}
            onPress={onLibrary}
          />
        )}
      </Row>
    </SectionHero>
  );
}

const styles = StyleSheet.create({
  head: { justifyContent: 'space-between', gap: 12, minHeight: 44, paddingHorizontal: 16 },
  title: { fontSize: 20, lineHeight: 32 },
});
