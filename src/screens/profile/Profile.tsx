import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { commonStyles, DashboardContainer, Icon, PressArea, Spinner, Text } from '@/components';
import { Config } from '@/core/config';
import { get } from '@/i18n';
import { useModule } from '@/store/kit';
import { module as user } from '@/store/user';
import { roleKey } from '../session/signInRules';
import { AccountsPanel } from './AccountsPanel';

type Props = { title?: string; mainScene?: boolean };

/** Who is signed in, and the way to the other accounts on this device. */
export function Profile({ title, mainScene }: Props) {
  const { userDetails, users, loading, getUsers } = useModule(user);
  const [isPanelOpen, setPanelOpen] = useState(false);
  const start = useEffectEvent(() => getUsers());
  useEffect(() => void start(), [userDetails?.id]);

  const others = users.filter(({ id }) => id !== userDetails?.id);
  const canSwitch = others.length > 0 && Config.MULTI_USER === 'true';

  return (
    <DashboardContainer title={title} mainScene={mainScene} showHeaderBar onMenu>
      {userDetails && (
        <View style={styles.header}>
          <Icon name="person-circle" size={56} color={colors.primary} />
          <View style={styles.texts}>
            <Text tag="h2" role="heading" style={styles.name}>
              {userDetails.name}
            </Text>
            <Text style={styles.role}>{get(roleKey(userDetails))}</Text>
          </View>
        </View>
      )}
      {canSwitch && (
        <>
          <PressArea
            accessibilityLabel={get('CHANGE_USER')}
            style={styles.row}
            onPress={() => setPanelOpen(true)}
          >
            <Icon name="create" size={22} color={colors.primary} />
            <Text tag="h3" style={styles.title}>
              {get('CHANGE_USER')}
            </Text>
            <Icon name="chevron-forward" size={20} color={colors.iron} />
          </PressArea>
          <AccountsPanel
            accounts={others}
            visible={isPanelOpen}
            onClose={() => setPanelOpen(false)}
          />
        </>
      )}
      <Spinner visible={loading} />
    </DashboardContainer>
  );
}

const { colors, fonts, textColor } = commonStyles;

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 20,
    backgroundColor: colors.lightPrimary,
  },
  texts: { flex: 1 },
  name: { color: colors.dusky, fontFamily: fonts.bold },
  role: { color: textColor.dark, fontFamily: fonts.regular },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 56,
    paddingHorizontal: 20,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.grey,
  },
  title: { flex: 1, color: colors.dusky, fontFamily: fonts.regular },
});
