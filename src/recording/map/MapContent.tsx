import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { XeltoSurface } from '#/design/controls/XeltoSurface';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoColors } from '#/design/theme/tokens';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { after } from '#/platform/after';
import { MapLine, MapMarker, MapView } from '#/platform/map';
import { GroundMap } from '#/workout/analysis/map/GroundMap';
import { MapCredit } from '#/workout/analysis/map/MapCredit';
import { WORKOUT_RASTER_FALLBACK } from '#/workout/analysis/map/mapStyles';
import { routePreview } from './routePreview';
import { FARTHEST, NEAREST, type RecorderMapState } from './useRecorderMap';

const REDRAW_MS = 2000;

/** The way so far; a new copy comes every two seconds at most. */
function useRoute() {
  const [route, setRoute] = useState(() => routePreview.route());
  useEffect(() => {
    let stopWaiting: (() => void) | undefined;
    const stop = routePreview.subscribe(() => {
      if (stopWaiting) return;
      stopWaiting = after(REDRAW_MS, () => {
        stopWaiting = undefined;
        setRoute(routePreview.route());
      });
    });
    return () => {
      stop();
      stopWaiting?.();
    };
  }, []);
  return route;
}

/** Where the athlete is and has been. Shown only while it can be seen. */
export function MapContent({ map }: { map: RecorderMapState }) {
  const { camera, zoom, following, otherStyle } = map;
  const theme = useXeltoTheme();
  const route = useRoute();
  const [fromAbove, setFromAbove] = useState(false);
  const [failed, setFailed] = useState(false);
  const newest = route.at(-1);
  const style = fromAbove ? otherStyle : WORKOUT_RASTER_FALLBACK;

  const follow = useEffectEvent(() => {
    if (following && newest) camera.current?.show({ centre: newest, zoom });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new place moves the map
  useEffect(() => follow(), [newest, following]);

  const view = {
    ref: camera,
    start: newest ? { centre: newest, zoom } : { zoom: 1 },
    ground: theme.surfaceSunken,
    label: t('workoutMap.label'),
    onMoved: map.noteMove,
    children: (
      <>
        {route.length > 1 && <MapLine id="route" places={route} colour={theme.accent} width={4} />}
        {newest && (
          <MapMarker id="recorderLocation" at={newest}>
            <View
              style={[styles.dot, { backgroundColor: theme.accent, borderColor: theme.surface }]}
            />
          </MapMarker>
        )}
      </>
    ),
  };
  const fail = () => {
    setFailed(true);
    map.noteFailure();
  };
  const turn = () => {
    setFromAbove(!fromAbove);
    setFailed(false);
  };
  return (
    <XeltoSurface radius={20} entrance={false} style={styles.card}>
      <View style={StyleSheet.absoluteFill}>
        {failed ? (
          <GroundMap route={route} {...view} />
        ) : (
          <MapView key={String(fromAbove)} mapStyle={style} onFailed={fail} {...view} />
        )}
      </View>
      {!failed && <MapCredit mapStyle={style} />}
      <PressTarget
        accessibilityLabel={t(fromAbove ? 'recorderMap.streetMap' : 'recorderMap.satelliteMap')}
        onPress={turn}
        style={[styles.button, styles.toggle, { backgroundColor: theme.surfaceRaised }]}
      >
        <DataText style={{ color: theme.text }}>
          {t(fromAbove ? 'recorderMap.street' : 'recorderMap.satellite')}
        </DataText>
      </PressTarget>
      <View style={styles.zoom}>
        <MapButton
          icon="ion/add"
          label="recorderMap.zoomIn"
          disabled={zoom >= NEAREST}
          onPress={() => map.zoomBy(1)}
        />
        <MapButton
          icon="ion/remove"
          label="recorderMap.zoomOut"
          disabled={zoom <= FARTHEST}
          onPress={() => map.zoomBy(-1)}
        />
      </View>
      <View style={styles.recentre}>
        <MapButton
          icon="ion/locate"
          label="recorderMap.recentre"
          color={xeltoColors.blue[400]}
          onPress={map.recentre}
        />
      </View>
    </XeltoSurface>
  );
}

interface MapButtonProps {
  icon: IconName;
  label: TextKey;
  color?: string;
  disabled?: boolean;
  onPress: () => void;
}

function MapButton({ icon, label, color, disabled = false, onPress }: MapButtonProps) {
  const theme = useXeltoTheme();
  return (
    <PressTarget
      accessibilityLabel={t(label)}
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, { backgroundColor: theme.surfaceRaised }]}
    >
      <Icon name={icon} size={22} color={disabled ? theme.textDisabled : (color ?? theme.text)} />
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, overflow: 'hidden' },
  dot: { width: 16, height: 16, borderRadius: 8, borderWidth: 2 },
  button: {
    minWidth: 44,
    minHeight: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
  toggle: { position: 'absolute', top: 10, left: 10, paddingHorizontal: 14 },
  zoom: { position: 'absolute', top: 10, right: 10, gap: 8 },
  recentre: { position: 'absolute', bottom: 26, right: 10 },
});
