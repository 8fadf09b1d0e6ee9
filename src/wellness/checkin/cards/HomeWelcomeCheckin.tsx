/*
 * Draws a picture card with a head, a headline, a line of text and a wide start button.
 * welcomeTexts takes the words from entryTexts and swaps two of them for a welcome when there is
 * no other state to report. The backdrop, head and button come from entryParts.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import welcome from '#/assets/Images/home/welcome-checkin.jpg';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { useLocale } from '#/locale/useLocale';
import { clamp } from '#/platform/clamp';
import { Backdrop, type CheckinEntryProps, EntryHead, LIGHT, StartButton } from './entryParts';
import { entryTexts } from './entryTexts';
import { homeWelcomeCopy } from './homeWelcomeCopy';

/** The check-in on the home of somebody who has just begun. */
export function HomeWelcomeCheckin(props: CheckinEntryProps) {
  // The result is not used: the words below come through plain functions, so this hook is the
  // component's own tie to the language.
  useLocale();
  const theme = useXeltoTheme();
  // The card's least height follows the window, kept within 300 to 440: a width of 390 gives 358 ×
  // 0.98, about 351, while 320 gives about 282 and is raised to 300.
  const { width } = useWindowDimensions();
  const { record, pending, loading = false, busy = false, onStart } = props;
  const { headline, line, action } = welcomeTexts(props);
  // A pending check-in has an icon of its own, which goes before this one even when record is set.
  const state = record ? 'ion/checkmark-circle-outline' : 'ion/pulse-outline';
  return (
    <View
      testID="home-welcome-checkin"
      style={[
        styles.card,
        { minHeight: clamp((width - 32) * 0.98, 300, 440), borderColor: theme.glassBorder },
      ]}
    >
      <Backdrop
        source={welcome}
        otaAssetPath="drawable-mdpi/src_assets_images_home_welcomecheckin.jpg"
        colors={['#101B1522', '#14201900', '#162019E8']}
        stops={[0, 0.4, 1]}
      />
      <EntryHead
        icon={
          <Icon name={pending ? 'ion/cloud-upload-outline' : state} size={24} color="#FFFFFF" />
        }
        {...props}
      />
      <View style={styles.space} />
      <DataText accessibilityRole="header" style={styles.headline}>
        {headline}
      </DataText>
      <DataText live="changes" style={styles.text}>
        {line}
      </DataText>
      <StartButton wide label={action} disabled={loading || busy} onPress={() => onStart()} />
    </View>
  );
}

/** Whoever has yet to begin is invited in words of its own. */
function welcomeTexts(props: CheckinEntryProps) {
  const texts = entryTexts(props);
  // loading is not among these states: while the day loads, the invitation already shows and the
  // button is disabled.
  if (props.pending || props.refusal || props.record || props.unavailable) return texts;
  const { invitation, checkin } = homeWelcomeCopy();
  return { ...texts, line: invitation, action: checkin };
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 16, borderRadius: 24, borderWidth: 1, overflow: 'hidden' },
  space: { flexGrow: 1, minHeight: 116 },
  headline: { fontSize: 24, lineHeight: 38, color: LIGHT, fontFamily: 'IRANSansX-Bold' },
  text: { fontSize: 14, lineHeight: 22, color: LIGHT },
});
