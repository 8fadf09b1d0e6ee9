/*
 * Shows a workout's track, its selected part and badges for start, finish and read-out on a map.
 * Places are turned to longitude first, then useMapLoadState counts the attempts, and the attempt
 * decides the style that AttemptMap loads. Once loading has failed, GroundMap takes over with the
 * same marks and a button to try again. useCamera keeps the last sight outside the maps, so that a
 * map mounted later begins where the former was aimed.
 */
import { memo, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { ResFont } from '#/design/text/digits';
import { Icon, type IconName } from '#/design/text/Icon';
import { colors, font } from '#/design/theme/legacy';
import { useXeltoTheme } from '#/design/theme/provider';
import { graphite } from '#/design/theme/tokens';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { MapLine, MapMarker } from '#/platform/map';
import type { MapHandle, MapSight } from '#/platform/mapParts';
import { subscribeNetwork } from '#/platform/network';
import { useAppActive } from '#/shell/requests/useAppActive';
import type { Place } from '#/workout-model/places';
import { AttemptMap } from './AttemptMap';
import { GroundMap } from './GroundMap';
import { MapCredit } from './MapCredit';
import { boundsFromCoords, type LatLng, toLngLat } from './mapPlaces';
import {
  type MapStyleName,
  mapStyleToType,
  mapTypeToRasterStyle,
  WORKOUT_RASTER_FALLBACK,
} from './mapStyles';
import { useMapLoadState } from './useMapLoadState';

interface WorkoutGpsMapProps {
  /** The track in the order of time. */
  gpsRoute: readonly LatLng[];
  /**
   * With fewer than two valid places no highlight is drawn, and a new focusToken shows the whole
   * track.
   */
  gpsSelection?: readonly LatLng[] | null;
  /** Where the sample under the chart's read-out lies. */
  hoverPosition?: LatLng | null;
  mapStyle?: MapStyleName;
  /** A new one shows the whole track. */
  fitKey?: string;
  /** A new one, other than 0, shows the selection. */
  focusToken?: number;
  /** Free room above and below the track. */
  topInset?: number;
  bottomInset?: number;
  /** False while the map stands on a tab that isn't shown, where it couldn't finish. */
  shown?: boolean;
}

/**
 * Drawn 8 wide, over the track's 3, so it stands out on both sides of it.
 */
const SELECTION = '#FF8A3D';

/** How much of it is seen between what lies over it. */
const LEAST_SIGHT = 100;

/** The route of a workout with what is selected of it, also where no tiles come. */
export const WorkoutGpsMap = memo(function WorkoutGpsMap(props: WorkoutGpsMapProps) {
  const { gpsRoute, gpsSelection, hoverPosition, mapStyle = 'street', shown = true } = props;
  const { bottomInset = 20, topInset = 20 } = props;
  useLocale();
  const theme = useXeltoTheme();
  const inFront = useAppActive();
  // Kept by memo so that the track stays the same array between renders; the effect in useCamera
  // runs again whenever it changes.
  const track = useMemo(() => toLngLat(gpsRoute), [gpsRoute]);
  const selection = useMemo(() => toLngLat(gpsSelection), [gpsSelection]);
  // A missing position, or one that is not on earth, leaves an empty list and so no badge.
  const [hover] = toLngLat(hoverPosition && [hoverPosition]);
  const type = mapStyleToType(mapStyle);
  // Without a place there is no tile to ask for, so loading is active just while there is a track
  // to show, the tab is shown and the app is in front.
  const load = useMapLoadState(type, shown && inFront && track.length > 0);
  const { attempt, generation, failed, loading } = load;
  // Attempt 0 takes the first host, 1 the alternate host with the same look, and 2 another service
  // altogether.
  const style = useMemo(
    () => (attempt === 2 ? WORKOUT_RASTER_FALLBACK : mapTypeToRasterStyle(type, attempt === 1)),
    [type, attempt],
  );
  const { camera, start } = useCamera({ ...props, topInset, bottomInset }, track, selection);
  // Half the window, unless the insets need more: with a window of 800 and insets of 300 and 150,
  // 550 wins over 400.
  const height = Math.max(useWindowDimensions().height / 2, topInset + LEAST_SIGHT + bottomInset);
  const panel = [styles.panel, { height, backgroundColor: theme.surfaceSunken }];

  // Checked after all hooks have run, since a track may be empty at first and filled later. A
  // single place is both first and last.
  const [first] = track;
  const last = track.at(-1);
  if (!first || !last) {
    return (
      <View
        style={[
          panel,
          styles.centred,
          { paddingTop: props.topInset, paddingBottom: props.bottomInset },
        ]}
      >
        <Notice icon="ion/location-outline" color={theme.textSubtle} title="native.n532383b272b5" />
      </View>
    );
  }
  // Shared by both kinds of map, so the camera's handle and the start carry over when one replaces
  // the other.
  const map = {
    ref: camera,
    start,
    ground: theme.surfaceSunken,
    label: t('workoutMap.label'),
    wheelZoom: false,
  };
  // A line needs two places, so a track of one shows its start badge alone.
  const marks = (
    <>
      {track.length > 1 && (
        <MapLine id="mainRoute" places={track} colour={graphite.accent} width={3} opacity={0.9} />
      )}
      {selection.length > 1 && (
        <MapLine id="highlightRoute" places={selection} colour={SELECTION} width={8} />
      )}
      <Badge id="startMarker" at={first} letter="S" color={colors.greenCheck} />
      {track.length > 1 && <Badge id="finishMarker" at={last} letter="F" color={colors.errorRed} />}
      {hover && <Badge id="hoverMarker" at={hover} letter="H" color={graphite.accent} />}
    </>
  );
  // The key holds style, generation and attempt: a change in one of them mounts a new AttemptMap,
  // which forgets what the former had seen. GroundMap needs the generation alone.
  return (
    <View style={panel}>
      {failed ? (
        <GroundMap key={generation} {...map} route={track}>
          {marks}
        </GroundMap>
      ) : (
        <>
          <AttemptMap
            key={`${mapStyle} ${generation} ${attempt}`}
            {...map}
            mapStyle={style}
            place={first}
            onReady={load.ready}
            onFailed={load.fail}
          >
            {marks}
          </AttemptMap>
          <MapCredit mapStyle={style} />
        </>
      )}
      {loading && (
        <View style={[StyleSheet.absoluteFill, styles.centred, styles.untouched]}>
          <NmActivityIndicator
            color={theme.name === 'dark' ? graphite.accent : colors.primaryBlue}
          />
        </View>
      )}
      {failed && <LoadFailure retry={load.retry} bottom={props.bottomInset} />}
    </View>
  );
});

type CameraOptions = Pick<WorkoutGpsMapProps, 'fitKey' | 'focusToken'> &
  Required<Pick<WorkoutGpsMapProps, 'topInset' | 'bottomInset'>>;

/** Every map begins with what was last to be seen, also after another style was chosen. */
function useCamera(
  { fitKey = '', focusToken = 0, topInset, bottomInset }: CameraOptions,
  track: Place[],
  selection: Place[],
) {
  const camera = useRef<MapHandle>(null);
  // What was last acted upon. No fitKey is noted at first, so even the default '' counts as new
  // once; token 0 means that none was given.
  const done = useRef<{ fitKey?: string; focusToken: number }>({ focusToken: 0 });
  const [aim, setAim] = useState<MapSight>();
  // Moves the present map, if there is one, and notes the sight for the next. Fewer than two
  // places have no bounds and change nothing.
  const turn = (places: Place[], duration: number) => {
    const sight = boundsFromCoords(places, bottomInset, topInset);
    if (!sight) return;
    setAim(sight);
    camera.current?.show(sight, duration);
  };
  const showTrack = useEffectEvent(() => {
    // A track that is too short leaves its key open, so the key still counts when the places
    // arrive. Once it is done, a changed track under the same key doesn't move the map.
    if (track.length < 2 || done.current.fitKey === fitKey) return;
    done.current.fitKey = fitKey;
    turn(track, 0);
  });
  // Its effect stands after that of the track, so when both are new the selection has the last
  // word.
  const showSelection = useEffectEvent(() => {
    if (!focusToken || done.current.focusToken === focusToken) return;
    done.current.focusToken = focusToken;
    turn(selection.length > 1 ? selection : track, 600);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a track may come later than its key
  useEffect(() => showTrack(), [fitKey, track]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new token moves the map
  useEffect(() => showSelection(), [focusToken]);
  // With one place there are no bounds, so the map is centred on it at zoom 10.
  const start = aim ??
    boundsFromCoords(track, bottomInset, topInset) ?? { centre: track[0], zoom: 10 };
  return { camera, start };
}

/**
 * The caller hands on the inset as it was given, so 12 holds here when there is none, not the 20
 * of the camera.
 */
function LoadFailure({ retry, bottom = 12 }: { retry: () => void; bottom?: number }) {
  const theme = useXeltoTheme();
  // Undefined until the network has been reported: the icon is red by then, but the title for
  // being offline needs a plain false.
  const [online, setOnline] = useState<boolean>();
  useEffect(() => subscribeNetwork(({ connected }) => setOnline(connected)), []);
  return (
    <Row style={[styles.failure, { bottom, backgroundColor: theme.surfaceRaised }]}>
      <Notice
        icon="ion/wifi-outline"
        color={online ? colors.successGreen : colors.errorRed}
        title={online === false ? 'native.nf0879416854d' : 'native.n6c5ce4d263d5'}
      />
      <View style={styles.rest} />
      <DSButton size="sm" variant="secondary" label={t('native.n8ea79cd585d1')} onPress={retry} />
    </Row>
  );
}

/**
 * Has no box of its own, so the parent lays out icon and text: side by side in the failure row,
 * centred in the empty panel.
 */
function Notice({ icon, color, title }: { icon: IconName; color: string; title: TextKey }) {
  return (
    <>
      <Icon name={icon} size={28} color={color} />
      <DataText accessibilityRole="alert" kind="large" style={styles.title}>
        {t(title)}
      </DataText>
    </>
  );
}

interface BadgeProps {
  id: string;
  at: Place;
  letter: string;
  color: string;
}

/**
 * The letter is hidden from screen readers. Half the size as radius makes the box a circle.
 */
function Badge({ id, at, letter, color }: BadgeProps) {
  const size = ResFont(4);
  const circle = { width: size, height: size, borderRadius: size / 2, backgroundColor: color };
  return (
    <MapMarker id={id} at={at}>
      <View aria-hidden style={[styles.centred, circle]}>
        <DataText style={[font.fontBoldNumber, styles.letter, { fontSize: ResFont(2.4) }]}>
          {letter}
        </DataText>
      </View>
    </MapMarker>
  );
}

/**
 * The layer of the spinner lets touches through to the map below.
 */
const styles = StyleSheet.create({
  panel: { width: '100%', overflow: 'hidden' },
  centred: { alignItems: 'center', justifyContent: 'center', gap: 8 },
  untouched: { pointerEvents: 'none' },
  failure: {
    position: 'absolute',
    left: 12,
    right: 12,
    gap: 10,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 18,
  },
  title: { flexShrink: 1 },
  rest: { flexGrow: 1 },
  letter: { color: '#FFFFFF' },
});
