/*
 * Shows the profile of one person as a form and saves it. The route parameter decides whose
 * profile it is, and the id found from it keys the form. useProfileForm holds the values and does
 * the saving, while the inputs only report the field that changed. The birthday takes a detour
 * through a dialog, which hands back a day once it is confirmed. Apart from two refs for moving
 * the focus, the form itself only remembers whether that dialog is open.
 */
import { useRef, useState } from 'react';
import { StyleSheet, type TextInputInstance, View } from 'react-native';
import type { Id } from '#/backend/types';
import { DSInput } from '#/design/controls/DSInput';
import { NumberField } from '#/design/controls/NumberField';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { useUnsavedChanges } from '#/shell/navigation/useUnsavedChanges';
import { Page } from '#/shell/page/Page';
import { AccountFieldRow } from './AccountFieldRow';
import { BirthdayDialog } from './BirthdayDialog';
import { birthdayText, otherCalendarText } from './birthdayText';
import { ProfileCard } from './ProfileCard';
import { useProfileForm, useProfileId } from './useProfileForm';

/** The user's own profile, or that of the athlete in view. */
export function Account() {
  // Both 1 and "1" mean the user's own profile. A missing type becomes NaN, which equals nothing,
  // so the page then falls to the athlete in view.
  const { params } = useScreen<'account'>();
  // Links write it as a text.
  const own = Number(params?.data?.type) === 1;
  const id = useProfileId(own);
  // What was typed for one person never reaches another.
  return <Profile key={id} id={id} own={own} />;
}

/**
 * Each pair is the number kept as the gender and the key of its label; their order is the order of
 * the buttons. "as const" keeps the exact types of both when the pair is taken apart.
 */
const genders = [
  [2, 'native.n3eb69996615f'],
  [1, 'native.n449062b12a01'],
] as const;

function Profile({ id, own }: { id: Id | undefined; own: boolean }) {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  const { chevronForwardIcon } = useAppLayout();
  const { navigation } = useScreen<'account'>();
  // person is the record behind the form, fields what the inputs show. busy feeds both the page's
  // loading state and that of the save button.
  const { person, fields, dirty, edit, weightError, busy, save } = useProfileForm(id);
  // Only the form of the athlete in view is lost when another athlete is chosen. The user's own
  // profile does not depend on that selection, so it is not marked as the athlete's.
  useUnsavedChanges(navigation, dirty, { ofAthlete: !own });
  const [choosing, setChoosing] = useState(false);
  // The keyboard's next key goes from the first name to the last name and on to the email through
  // these refs. The submitBehavior "submit" keeps a field from losing focus by itself, so the
  // keyboard need not close between two fields.
  const lastName = useRef<TextInputInstance>(null);
  const email = useRef<TextInputInstance>(null);
  const { first_name, last_name, birthday } = fields;
  // The name on the card follows the typing, but an emptied field falls back to the saved part:
  // with Reza Kazemi saved and the first name cleared, it still reads Reza Kazemi. This needs ||
  // because an empty text is not nullish. The filter drops a part that is missing in both places,
  // so no stray space is left.
  const name = [first_name || person?.first_name, last_name || person?.last_name]
    .filter(Boolean)
    .join(' ');
  // The birthday row gets a second line only when this gives a text.
  const otherDate = otherCalendarText(birthday, locale);

  // The mobile number is the one entry without an input: it is shown as text, or as a dash when
  // there is none, and cannot be edited here. A weight error adds the error state and its help
  // text in one spread, so the field is not marked without an explanation. The pressable birthday
  // row puts the date into its accessibility label, so that a screen reader hears the value and
  // not just the name of the field.
  return (
    <Page
      title={t('athleteSettings.menu.account')}
      icon="ion/person-outline"
      loading={busy}
      save={{ label: t('native.n8cfe257aece4'), loading: busy, onPress: () => void save() }}
    >
      <ProfileCard id={id} person={person} name={name} withLogo={own} />
      <Heading style={styles.heading}>{t('native.n2e3158d5c16a')}</Heading>
      <DSGlassSurface style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
        <AccountFieldRow first icon="ion/phone-portrait-outline" label={t('native.n173fec6019a6')}>
          <DataText kind="title">{String(person?.mobile ?? '—')}</DataText>
        </AccountFieldRow>
        <AccountFieldRow icon="ion/person-outline" label={t('auditFixes.firstName')}>
          <DSInput
            accessibilityLabel={t('auditFixes.firstName')}
            placeholder={t('auditFixes.firstName')}
            value={first_name}
            onChangeText={(text) => edit({ first_name: text })}
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => lastName.current?.focus()}
          />
        </AccountFieldRow>
        <AccountFieldRow icon="ion/person-outline" label={t('auditFixes.lastName')}>
          <DSInput
            ref={lastName}
            accessibilityLabel={t('auditFixes.lastName')}
            placeholder={t('auditFixes.lastName')}
            value={last_name}
            onChangeText={(text) => edit({ last_name: text })}
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => email.current?.focus()}
          />
        </AccountFieldRow>
        <AccountFieldRow
          icon="ion/mail-outline"
          label={t('native.n41182935a39c')}
          note={t('native.n03a2bca188f4')}
        >
          <DSInput
            ref={email}
            accessibilityLabel={t('native.n41182935a39c')}
            placeholder="name@example.com"
            value={fields.email}
            onChangeText={(text) => edit({ email: text })}
            keyboardType="email-address"
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="email"
            returnKeyType="done"
          />
        </AccountFieldRow>
        <AccountFieldRow icon="ion/barbell-outline" label={t('native.nfb25a97f4db9')}>
          <NumberField
            accessibilityLabel={t('auditFixes.weight')}
            placeholder={t('native.nf9457b2e1f89')}
            value={fields.weight}
            onChangeText={(text) => edit({ weight: text })}
            returnKeyType="done"
            {...(weightError && { state: 'error', help: t('auditFixes.invalidWeight') })}
          />
        </AccountFieldRow>
        <AccountFieldRow icon="ion/people-outline" label={t('native.n6df873fc6529')}>
          <Row accessibilityRole="radiogroup" style={styles.genders}>
            {genders.map(([value, label]) => {
              // The comparison is strict, so a gender that is neither 1 nor 2 leaves both buttons
              // unchosen. Pressing the chosen one sets the same value again: a choice can be
              // changed, but not cleared.
              const chosen = fields.gender === value;
              return (
                <PressTarget
                  key={value}
                  accessibilityRole="radio"
                  accessibilityLabel={t(label)}
                  checked={chosen}
                  onPress={() => edit({ gender: value })}
                  style={({ motion }) => [
                    styles.gender,
                    {
                      backgroundColor: chosen ? theme.accentSoft : theme.control,
                      borderColor: chosen ? theme.accentText : theme.hairline,
                    },
                    motion,
                  ]}
                >
                  <DataText
                    style={[
                      styles.genderLabel,
                      { color: chosen ? theme.accentText : theme.textMuted },
                      chosen && { fontFamily: theme.fontBold },
                    ]}
                  >
                    {t(label)}
                  </DataText>
                </PressTarget>
              );
            })}
          </Row>
        </AccountFieldRow>
        <PressTarget
          accessibilityLabel={`${t('native.nec1ab14da9e6')}: ${birthdayText(birthday, locale)}`}
          onPress={() => setChoosing(true)}
          style={({ pressed }) => [styles.birthday, { opacity: pressed ? 0.76 : 1 }]}
        >
          <AccountFieldRow
            icon="ion/calendar-outline"
            label={t('native.nec1ab14da9e6')}
            trailing={
              <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textSubtle} />
            }
          >
            <View>
              <DataText calendar kind="title">
                {birthdayText(birthday, locale)}
              </DataText>
              {otherDate && (
                <DataText calendar kind="mediumTight" tone="subtle">
                  {otherDate}
                </DataText>
              )}
            </View>
          </AccountFieldRow>
        </PressTarget>
      </DSGlassSurface>
      <BirthdayDialog
        visible={choosing}
        birthday={birthday}
        onClose={() => setChoosing(false)}
        onConfirm={(day) => {
          // Confirming changes the form just as typing does; the day is sent only with the next
          // save. Closing the dialog in another way leaves the birthday as it was.
          edit({ birthday: day });
          setChoosing(false);
        }}
      />
    </Page>
  );
}

const styles = StyleSheet.create({
  heading: { fontSize: 16, lineHeight: 26 },
  card: { borderRadius: 20, overflow: 'hidden' },
  genders: { gap: 10 },
  gender: { flex: 1, borderWidth: 1, borderRadius: 22 },
  genderLabel: { fontSize: 14, lineHeight: 22, textAlign: 'center' },
  birthday: { alignSelf: 'stretch', alignItems: 'stretch' },
});
