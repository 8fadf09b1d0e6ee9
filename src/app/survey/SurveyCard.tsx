/*
 * Shows one survey campaign as a modal card, with the texts and looks the campaign brings and the
 * theme's colours where it names none. The card doesn't hide itself: the backdrop, the dismiss
 * button, the system's request to close and a link that opened all call `onClose`, and the owner
 * takes it away. A link that fails keeps the card open and shows the address as text that can be
 * selected and copied.
 */
import { useRef, useState } from 'react';
import { Image, type ImageProps, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import packagedPoster from '#/assets/Images/survey-pebpq8.webp';
import { PressTarget } from '#/design/motion/PressTarget';
import { AppModal } from '#/design/sheets/AppModal';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { openAddress } from '#/platform/links';
import type { SurveyCampaign } from './surveyCampaign';

/** Campaigns are written in Persian, and so is what the card says itself. */

interface SurveyCardProps {
  campaign: SurveyCampaign;
  /**
   * Called when the modal has appeared, not when the card is first rendered.
   */
  onShow: () => void;
  onClose: () => void;
}

export function SurveyCard({ campaign: { content, design }, onShow, onClose }: SurveyCardProps) {
  const theme = useXeltoTheme();
  const insets = useSafeAreaInsets();
  const [linkFailed, setLinkFailed] = useState(false);
  const color = design.text_color ?? theme.text;
  // Comes first in the style lists below, so that what follows it, such as the title's size or the
  // muted hint colour, wins.
  const text = [styles.text, { color }];

  // A ref changes at once, while a state would still be `false` for a second tap that comes before
  // the next render.
  const opening = useRef(false);
  const open = () => {
    if (opening.current) return;
    opening.current = true;
    setLinkFailed(false);
    // After a success `opening` stays `true`, so no further tap opens the survey while the card is
    // going away. After a failure it is released for another try.
    openAddress(content.cta_url).then(onClose, () => {
      opening.current = false;
      setLinkFailed(true);
    });
  };

  // The backdrop is drawn first and so lies behind the card, where it takes the taps beside it. It
  // stays out of the tab order because the button at the end of the card does the same. The safe
  // area is added to the 16 points of padding: an inset of 47 gives 63.
  return (
    <AppModal transparent statusBarTranslucent visible onRequestClose={onClose} onShow={onShow}>
      <View
        style={[styles.frame, { paddingTop: insets.top + 16, paddingBottom: insets.bottom + 16 }]}
      >
        <PressTarget
          accessibilityLabel={content.dismiss_label}
          tabIndex={-1}
          onPress={onClose}
          style={[StyleSheet.absoluteFill, styles.backdrop]}
        />
        <View
          aria-modal
          style={[
            styles.card,
            {
              borderRadius: design.radius,
              backgroundColor: design.surface_color ?? theme.surfaceRaised,
            },
          ]}
        >
          <FormScrollView bounces={false} contentContainerStyle={styles.column}>
            {design.layout === 'poster' && (
              <Poster
                address={content.poster_url}
                resizeMode={design.image_fit}
                style={[styles.poster, { height: design.image_height }]}
              />
            )}
            <DataText accessibilityRole="header" style={[text, styles.title]}>
              {content.title}
            </DataText>
            <DataText style={text}>{content.body}</DataText>
            {content.privacy ? (
              <DataText style={[text, styles.bold]}>{content.privacy}</DataText>
            ) : null}
            {content.hint ? (
              <DataText style={[text, { color: design.text_color ?? theme.textMuted }]}>
                {content.hint}
              </DataText>
            ) : null}
            {linkFailed && (
              <View>
                <DataText live style={text}>
                  {t('uiStates.linkFailed')}
                </DataText>
                <DataText selectable style={text}>
                  {content.cta_url}
                </DataText>
              </View>
            )}
            <PressTarget
              accessibilityRole="link"
              accessibilityLabel={content.cta_label}
              onPress={open}
              style={[styles.open, { backgroundColor: design.button_color }]}
            >
              <DataText style={[styles.openLabel, { color: design.button_text_color }]}>
                {content.cta_label}
              </DataText>
            </PressTarget>
            <PressTarget accessibilityLabel={content.dismiss_label} onPress={onClose}>
              <DataText style={text}>{content.dismiss_label}</DataText>
            </PressTarget>
          </FormScrollView>
        </View>
      </View>
    </AppModal>
  );
}

interface PosterProps extends ImageProps {
  address: string | null | undefined;
}

/** The campaign's picture, or the app's own where there is none or it doesn't load. */
function Poster({ address, ...image }: PosterProps) {
  // Counts the pictures that failed and serves as the index of the next one to try. It isn't reset
  // when `address` changes; `SurveyInvite` gives each display its own key, so a new one starts at
  // 0.
  const [failed, setFailed] = useState(0);
  // With an address the list is the campaign's picture, then the packaged one: 0 picks the first,
  // 1 the second and 2 nothing. A missing or empty address is filtered out, so 0 is the packaged
  // one already.
  const source = [address && { uri: address }, packagedPoster].filter(Boolean)[failed];
  if (!source) return null;
  // The key changes with each failure, so the next source gets a newly mounted image instead of
  // one that has already failed. The caller's props come last and would replace those set here.
  return (
    <Image
      key={failed}
      aria-hidden
      source={source}
      onError={() => setFailed(failed + 1)}
      {...image}
    />
  );
}

/**
 * The card grows with its text up to the height of the frame, and from there its content scrolls.
 * Its hidden overflow cuts the content to the rounded corners. Right-to-left text is set here and
 * doesn't depend on the device's language.
 */
const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 20 },
  backdrop: { backgroundColor: '#00000088' },
  card: { width: '100%', maxWidth: 440, maxHeight: '100%', overflow: 'hidden' },
  column: { padding: 22, gap: 14 },
  poster: { width: '100%', borderRadius: 16 },
  text: {
    fontFamily: 'IRANSansX-Medium',
    fontSize: 14,
    lineHeight: 25,
    textAlign: 'right',
    writingDirection: 'rtl',
  },
  title: { fontFamily: 'IRANSansX-Bold', fontSize: 23, lineHeight: 36 },
  bold: { fontFamily: 'IRANSansX-Bold' },
  open: { minHeight: 50, borderRadius: 16, paddingHorizontal: 16 },
  openLabel: { fontFamily: 'IRANSansX-Bold', fontSize: 14, textAlign: 'center' },
});
