import { useState } from 'react';
import { View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { ApiService } from '#/backend/api/apiService';
import { persistAuthToken } from '#/backend/session/authSession';
import { getAthletes, getMe } from '#/backend/store/loaders';
import { dispatch, getState } from '#/backend/store/store';
import { XeltoThemeProvider } from '#/design/theme/provider';
import { LocaleProvider } from '#/locale/LocaleProvider';
import { loadAllTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { registerRoot } from '#/platform/root';
import { HeartRateZones } from './screens/HeartRateZones';
import { PowerZones } from './screens/PowerZones';
import { SettingZones } from './screens/SettingZones';
import { SpeedZones } from './screens/SpeedZones';

const query = new URLSearchParams(location.search);
const screens: any = { settingZones: SettingZones, PowerZone: PowerZones, HeartZone: HeartRateZones, SpeedZone: SpeedZones };
let ready: () => void = () => {};
const started = (async () => {
  await loadAllTexts();
  const answer: any = await ApiService.LoginWithPassword({ mobile: query.get('mobile'), password: query.get('password') } as any);
  const token = answer?.data?.token ?? answer?.token;
  await persistAuthToken(token);
  await getMe(dispatch as never);
  await getAthletes(dispatch as never).catch(() => null);
  (globalThis as any).store = { dispatch, getState };
  setRuntimeLocale((query.get('locale') ?? 'fa') as never);
})();
function Harness() {
  const [on, setOn] = useState(false);
  const [route, setRoute] = useState(query.get('route') ?? 'settingZones');
  if (!on) started.then(() => setOn(true), (e) => { document.title = String(e); console.error(e); });
  const Screen = screens[route];
  const navigation = { navigate: (r: string) => setRoute(r), dispatch() {}, goBack: () => setRoute('settingZones'), canGoBack: () => true };
  return <LocaleProvider><SafeAreaProvider><XeltoThemeProvider theme={(query.get('theme') ?? 'dark') as never}><View style={{ flex: 1 }}>{on && <Screen navigation={navigation} />}</View></XeltoThemeProvider></SafeAreaProvider></LocaleProvider>;
}
registerRoot('main', Harness);
