import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { commonStyles, SceneFrame, Icon, PressArea, Spinner, Text } from '@/components';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';
import { roleKey } from '../session/signInRules';
import { AccountsPanel } from './AccountsPanel';
import { profileMenuFor, type ProfileMenuItem } from './profileMenu';

/** Who is signed in, with the way to what they say of themselves and to the other accounts on this device. */
export function Profile() {
  const user = useStore(({ user: state }) => ({
    userDetails: state.userDetails,
    userEmploymentStatus: state.userEmploymentStatus,
    isTranslator: state.isTranslator,
    users: state.users,
    loading: state.loading,
  }));
  const { userDetails, users, loading } = user;
  const { getUsers } = useActions(userModule);
  const { routeChange } = useActions(app);
  const [isPanelOpen, setPanelOpen] = useState(false);
  const start = useEffectEvent(() => getUsers());
  useEffect(() => void start(), [userDetails?.id]);

  const others = users.filter(({ id }) => id !== userDetails?.id);
  const canSwitch = others.length > 0 && Config.MULTI_USER === 'true';

  const open = ({ opens, routeName, log }: ProfileMenuItem) => {
    CrashReporter.logScreenWithAction(log);
    Router.open(opens);
    if (routeName) routeChange(routeName);
  };

  return (
    <SceneFrame>
      <ScrollView>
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
          <MenuRow title="CHANGE_USER" iconName="create" onPress={() => setPanelOpen(true)} />
        )}
        {profileMenuFor(user).map((item) => (
          <MenuRow
            key={item.key}
            title={item.key}
            iconName={item.iconName}
            onPress={() => open(item)}
          />
        ))}
      </ScrollView>
      {canSwitch && (
        <AccountsPanel
          accounts={others}
          visible={isPanelOpen}
          onClose={() => setPanelOpen(false)}
        />
      )}
      <Spinner visible={loading} />
    </SceneFrame>
  );
}

type RowProps = { title: string; iconName: string; onPress: () => void };

const MenuRow = ({ title, iconName, onPress }: RowProps) => (
  <PressArea accessibilityLabel={get(title)} style={styles.row} onPress={onPress}>
    <Icon name={iconName} size={22} color={colors.primary} />
    <Text tag="h3" style={styles.title}>
      {get(title)}
    </Text>
    <Icon name="chevron-forward" size={20} color={colors.iron} />
  </PressArea>
);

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
    paddingVertical: 10,
    paddingHorizontal: 20,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.grey,
  },
  title: { flex: 1, color: colors.dusky, fontFamily: fonts.regular },
});
