import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatDateForApi, isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
import { XeltoNeumorphicDatePicker } from '#/design/calendar/XeltoNeumorphicDatePicker';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataTextInput } from '#/design/text/DataTextInput';
import { xeltoFonts } from '#/design/theme/tokens';
import { dayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { ProfilePhoto } from '#/shell/chrome/ProfilePhoto';
import { Toaster } from '#/shell/chrome/Toaster';
import { setChoices, setDates } from '../changes';
import { AssumedCtl, CtlStat, FieldRow, GlassCard } from '../controls/cards';
import { Label, PageText, Subtitle } from '../controls/PageText';
import { usePageTheme } from '../controls/pageTheme';
import { seasonEndISO } from '../wizard';
import type { StepProps } from './stepProps';

/** Whom the season is for. */
export interface SeasonOwner {
  name: string;
  photo: string | null;
}

export function InitialInfoStep({
  wizard,
  figures,
  change,
  owner,
}: StepProps & { owner: SeasonOwner }) {
  const page = usePageTheme();
  const [explained, setExplained] = useState(false);
  const guide = [t('annualPlan.guide.button'), explained ? '−' : '+'].join(' ');
  return (
    <>
      <Subtitle>{t('annualPlan.wizard.subtitles.initialInfo')}</Subtitle>
      <GlassCard>
        <Row style={styles.person}>
          <OwnerPhoto {...owner} />
          <PageText bold size={15} numberOfLines={1} style={styles.fill}>
            {owner.name}
          </PageText>
          <View style={styles.ctl}>
            <CtlStat value={figures.ctlBase} label="CTL" color={page.blue} />
          </View>
        </Row>
      </GlassCard>
      <AssumedCtl {...figures} />
      <GlassCard>
        <View style={styles.field}>
          <Label>{t('native.n9c83861067b8')}</Label>
          <DataTextInput
            accessibilityLabel={t('native.n9c83861067b8')}
            placeholder={t('native.n9c83861067b8')}
            placeholderTextColor={page.t3}
            value={wizard.name}
            onChangeText={(name) => change((w) => setChoices(w, { name }))}
            style={[styles.input, { backgroundColor: page.bg3, color: page.t1 }]}
          />
        </View>
        <SeasonDate
          label={t('native.n6e83154da426')}
          day={wizard.startISO}
          choose={(startISO) => setDates(wizard, { startISO })}
          change={change}
        />
        <SeasonDate
          label={t('native.n27d73585cfbc')}
          day={seasonEndISO(wizard)}
          choose={(endISO) => setDates(wizard, { endISO })}
          change={change}
        />
        <PageText size={11} color={page.t3}>
          {t('annualPlan.wizard.autoSeasonEnd', { count: figures.totalWeeks })}
        </PageText>
      </GlassCard>
      <PressTarget expanded={explained} onPress={() => setExplained(!explained)}>
        <PageText>{guide}</PageText>
      </PressTarget>
      {explained && (
        <GlassCard>
          <PageText>{t('annualPlan.wizard.buildInfo', { ctl: figures.ctlBase })}</PageText>
        </GlassCard>
      )}
    </>
  );
}

function OwnerPhoto({ name, photo }: SeasonOwner) {
  const page = usePageTheme();
  // Without an id the picture is one to look at, and not the user's own to change.
  if (photo) return <ProfilePhoto user={{ profile_image: photo }} size={40} />;
  return (
    <View aria-hidden style={[styles.photo, { backgroundColor: page.pink }]}>
      <PageText bold size={16} color={page.onPink}>
        {name.charAt(0).toUpperCase()}
      </PageText>
    </View>
  );
}

interface SeasonDateProps extends Pick<StepProps, 'change'> {
  label: string;
  day: string;
  /** The season with that date; nothing where it would end before it begins. */
  choose: (day: string) => ReturnType<typeof setDates>;
}

function SeasonDate({ label, day, choose, change }: SeasonDateProps) {
  const [open, setOpen] = useState(false);
  const confirm = (picked: string) => {
    setOpen(false);
    const next = choose(formatDateForApi(picked));
    if (next) change(() => next);
    else {
      const [text1, text2] = [t('native.ne4927b65d3f9'), t('annualPlan.wizard.endBeforeStart')];
      Toaster({ type: 'error', text1, text2 });
    }
  };
  return (
    <>
      <FieldRow label={label} value={dayText(day)} onPress={() => setOpen(true)} />
      <XeltoNeumorphicDatePicker
        visible={open}
        value={isoToJalaliPicker(day)}
        minYear={1400}
        maxYear={1415}
        onConfirm={confirm}
        onRequestClose={() => setOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  person: { gap: 12 },
  fill: { flex: 1 },
  ctl: { width: 72, flexDirection: 'row' },
  photo: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
  field: { gap: 4 },
  input: {
    minHeight: 48,
    paddingHorizontal: 14,
    borderRadius: 12,
    fontFamily: xeltoFonts.regular,
    fontSize: 13,
  },
});
