import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { DashboardContainer } from '@/components/frame/SceneFrame';
import { PressArea } from '@/components/basics/PressArea';
import { Text } from '@/components/basics/Text';
import { theme } from '@/core/theme';
import { Router } from '@/core/router';
import { useActions, useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';
import type { Tenant } from '@/store/user/records';

type Props = { isOpenedFromMenu?: boolean };

/**
 * Lets users who work for several tenants choose one. After the first sign-in, there is no menu
 * button: they have to choose.
 */
export function Tenants({ isOpenedFromMenu = false }: Props) {
  const { tenants, tenant } = useStore(({ user: state }) => ({
    tenants: state.tenants,
    tenant: state.tenant,
  }));
  const { selectTenant } = useActions(user);
  const [listHeight, setListHeight] = useState(0);
  const tenantList = Array.isArray(tenants) ? tenants : [];
  // Show half of a third tenant, so that users see that they can scroll.
  const rowHeight = listHeight / (tenantList.length > 2 ? 2.5 : 2);

  const chooseTenant = (chosen: Tenant) => {
    selectTenant({ ...chosen, userSelected: true });
    // After a change of tenant, close all scenes: they show data of the previous one.
    if (chosen.id === tenant.id) Router.open('todaysDashboard');
    else Router.reset('todaysDashboard');
  };

  return (
    <DashboardContainer
      title="SELECT"
      showHeaderBar={tenant.userSelected || isOpenedFromMenu}
      onMenu
      mainScene
    >
      <View style={styles.page}>
        <Text tag="h1" role="heading" style={styles.heading}>
          Select Tenant
        </Text>
        <ScrollView
          // Hide the list until its height is known, so that the rows don't jump.
          style={[styles.list, !listHeight && { opacity: 0 }]}
          onLayout={({ nativeEvent }) => setListHeight(nativeEvent.layout.height)}
        >
          {tenantList.map((each) => (
            // Don't use a height in percent: native ScrollViews can't scroll to rows beyond 100 %.
            <View key={each.id} style={[styles.row, { minHeight: Math.max(72, rowHeight) }]}>
              <PressArea style={styles.tenant} onPress={() => chooseTenant(each)}>
                <Text tag="h3" style={styles.name}>
                  {each.name}
                </Text>
              </PressArea>
            </View>
          ))}
        </ScrollView>
      </View>
    </DashboardContainer>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 24 },
  heading: { color: colors.dusky, fontFamily: fonts.bold, textAlign: 'center' },
  list: { width: '80%', maxWidth: 480, flexGrow: 0, height: '50%' },
  row: { paddingVertical: 6 },
  tenant: {
    flexGrow: 1,
    padding: 12,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: colors.lightPrimary,
  },
  name: { color: colors.primary, fontFamily: fonts.bold, textAlign: 'center' },
});
