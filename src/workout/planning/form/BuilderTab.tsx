import { StyleSheet, View } from 'react-native';
import { DSIconButton } from '#/design/controls/DSIconButton';
import { DSInput } from '#/design/controls/DSInput';
import { Row } from '#/design/Row';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { WorkoutBuilder } from '../builder/WorkoutBuilder';
import type { FormPageProps } from './FormPage';

/** The workout in steps. */
export function BuilderTab({ form, ask }: Pick<FormPageProps, 'form' | 'ask'>) {
  const theme = useXeltoTheme();
  const { state, change, athleteId, zones, loadingZones } = form;
  const { title, dragData, workoutSettings, settingsConfirmed, thresholds } = state;
  const icon = (name: 'ion/mic-outline' | 'ion/trash-outline') => (
    <Icon name={name} size={20} color={theme.text} />
  );
  return (
    <WorkoutBuilder
      workoutType={state.workoutType}
      data={dragData}
      onChange={(blocks) => change({ dragData: blocks })}
      settings={workoutSettings}
      onSettingsChange={(settings) =>
        change({ workoutSettings: settings, settingsConfirmed: true })
      }
      settingsConfirmed={settingsConfirmed}
      onSetupCancel={() => change({ tab: 1 })}
      inlineEditing={state.inlineEditing}
      targetEntry={state.targetEntry}
      onTargetEntry={(targetEntry) => change({ targetEntry })}
      thresholds={thresholds}
      zoneSettings={zones}
      loadingZones={loadingZones}
      summaryHeader={(clear) => (
        <Row style={styles.header}>
          {settingsConfirmed && (
            <DSIconButton
              icon={icon('ion/mic-outline')}
              accessibilityLabel={t('workoutFormUi.voice')}
              disabled={athleteId === undefined}
              onPress={ask}
            />
          )}
          <View style={styles.title}>
            <DSInput
              accessibilityLabel={t('native.n650d47559dca')}
              placeholder={t('native.n650d47559dca')}
              value={title}
              onChangeText={(text) => change({ title: text })}
            />
          </View>
          {clear && (
            <DSIconButton
              icon={icon('ion/trash-outline')}
              accessibilityLabel={t('workoutFormUi.clearSteps')}
              onPress={clear}
            />
          )}
        </Row>
      )}
    />
  );
}

const styles = StyleSheet.create({ header: { gap: 8 }, title: { flex: 1 } });
