import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { registerRootComponent } from 'expo';
import { Text } from 'react-native';

const { Navigator, Screen } = createNativeStackNavigator();
const Blank = () => <Text>Blank</Text>;

/** The framework with nothing on it: what the app's start is measured against. */
registerRootComponent(() => (
  <NavigationContainer>
    <Navigator screenOptions={{ headerShown: false }}>
      <Screen name="blank" component={Blank} />
    </Navigator>
  </NavigationContainer>
));
