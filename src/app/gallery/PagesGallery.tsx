/*
 * Runs real pages inside small windows, each with its own navigation. Screens builds a stack with
 * the two routes that useScreen is typed for here, setting and account. In the first window Menu
 * opens Form, and Form holds an edited text that useUnsavedChanges guards on the way back. The
 * second window holds Loader, which moves from an error to loading.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { useXeltoTheme } from '#/design/theme/provider';
import { sleep } from '#/platform/sleep';
import { useScreen } from '#/shell/navigation/useScreen';
import { useUnsavedChanges } from '#/shell/navigation/useUnsavedChanges';
import { Page } from '#/shell/page/Page';
import { Sample } from './Sample';

const Stack = createNativeStackNavigator();

/**
 * Shown by Menu, and in Form both the starting text and the value that edits are compared with.
 */
const plan = 'هر هفته ۳ تمرین 45 دقیقه‌ای';

function Menu() {
  const theme = useXeltoTheme();
  const { open } = useScreen<'setting'>();
  // onRefresh returns the promise of sleep, so a refresh takes a second.
  return (
    <Page header={{ themeMode: theme.name }} onRefresh={() => sleep(1000)}>
      <Card>
        <Copy title>{plan}</Copy>
      </Card>
      <DSButton label="Edit" variant="neutral" onPress={() => open('account')} />
    </Page>
  );
}

function Form() {
  const { back, navigation } = useScreen<'account'>();
  const [text, setText] = useState(plan);
  // Typing the original text again makes the comparison false, so the form then counts as
  // unchanged. Save hands back to leaveSaved instead of calling it directly.
  const { leaveSaved } = useUnsavedChanges(navigation, text !== plan);
  return (
    <Page
      header={false}
      title="Profile"
      icon="ion/person"
      save={{ label: 'Save', onPress: () => leaveSaved(back) }}
    >
      <DSInput label="Plan" value={text} onChangeText={setText} />
    </Page>
  );
}

function Loader() {
  // Nothing sets this back to false: after the first press the page stays loading until it is
  // mounted again, with the error still passed beside it.
  const [loading, setLoading] = useState(false);
  return (
    <Page
      header={false}
      title="Zones"
      loading={loading}
      error={new Error('offline')}
      tryAgain={() => setLoading(true)}
    />
  );
}

interface ScreensProps {
  setting: ComponentType;
  /**
   * Falls back to setting, so a window with one component has it under both route names.
   */
  account?: ComponentType;
}

/** A window of its own to move in. */
function Screens({ setting, account = setting }: ScreensProps) {
  // The first screen listed is where the stack starts. Document titles are off, since the
  // containers would otherwise set the browser's title.
  return (
    <View style={styles.window}>
      <NavigationContainer documentTitle={{ enabled: false }}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="setting" component={setting} />
          <Stack.Screen name="account" component={account} />
        </Stack.Navigator>
      </NavigationContainer>
    </View>
  );
}

export function PagesGallery() {
  return (
    <>
      <Sample title="Page, useScreen; useUnsavedChanges asks on the way back">
        <Screens setting={Menu} account={Form} />
      </Sample>
      <Sample title="Page with an error, and loading after a press">
        <Screens setting={Loader} />
      </Sample>
    </>
  );
}

const styles = StyleSheet.create({
  // Moved by nothing, it still holds the background, which would fill the browser's window.
  window: { height: 480, overflow: 'hidden', transform: [{ translateX: 0 }] },
});
