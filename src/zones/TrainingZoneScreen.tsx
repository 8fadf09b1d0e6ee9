import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Page } from '#/shell/page/Page';
import { isAthleteUser } from '#/workout-model/role';
import { type ZoneKind, zoneKinds } from '#/workout-model/zones/zoneKinds';
import { ZoneEditor } from './ZoneEditor';
import { ZoneHelp } from './ZoneHelp';

/** Athletes edit their own zones; anyone else those of the athlete selected in the header. */
export function TrainingZoneScreen({ kind }: { kind: ZoneKind }) {
  useLocale();
  const user = useAppSelector((state) => state.Me?.user);
  const selected = useAppSelector((state) => state.athlete?.id);
  const [helping, setHelping] = useState(false);
  const own = isAthleteUser(user);
  const id = own ? user?.id : selected;
  const { title, icon } = zoneKinds[kind];
  return (
    <Page title={t(title)} icon={icon} whose={id} onHelp={() => setHelping(true)} scroll={false}>
      {user && !own && id === undefined ? (
        <DataText kind="title" tone="muted" bold style={styles.nobody}>
          {t('native.nc675e35ad1e7')}
        </DataText>
      ) : (
        // Another athlete or kind gets an editor of its own: nothing typed for one may reach another.
        <ZoneEditor key={`${kind} ${id}`} kind={kind} target={{ id, own }} />
      )}
      <ZoneHelp kind={kind} visible={helping} onClose={() => setHelping(false)} />
    </Page>
  );
}

const styles = StyleSheet.create({
  nobody: { padding: 32, textAlign: 'center' },
});
