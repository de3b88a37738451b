import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { commonStyles, Icon, PressArea, Text, useFontSizes, useIsLargeText } from '@/components';
import { fontSizeForLabel } from '@/components/basics/Text';
import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { auth } from '@/store/auth';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';
import { inRowsOfThree, menuFor, type DrawerMenuItem } from './drawerMenu';
import { writeToSupport } from './writeToSupport';

/** The actions that reload the lists to which the booking filter applies, by route name. */
const filteredLists: Record<string, ActionType> = {
  historicbooking: 'BOOKING_GET_BOOKING_HISTORY',
  customerMyBooking: 'BOOKING_GET_MY_BOOKING',
  translatorMyBooking: 'BOOKING_GET_MY_BOOKING',
};

const GAP = 14;

export function CustomDrawer() {
  const user = useStore(({ user: state }) => ({
    isSignedIn: state.isSignedIn,
    isCustomer: state.isCustomer,
    isTranslator: state.isTranslator,
    userDetails: state.userDetails,
    tenants: state.tenants,
    bookingViewPreference: state.bookingViewPreference,
    // Only selected so that the menu re-renders when the user changes the language.
    language: state.language,
  }));
  const { setBookingUserViewPreference } = useActions(userModule);
  const { routeChange } = useActions(app);
  const { onLogout } = useActions(auth);
  const { top, bottom } = useSafeAreaInsets();
  const { h4 } = useFontSizes();
  const isLargeText = useIsLargeText();
  const [width, setWidth] = useState(Infinity);
  const items = menuFor(user).map((item) => ({ ...item, label: get(item.key).trim() }));
  const columnWidth = width / 3 - 8;
  // With large text, long labels would have to shrink to fit into the columns: show a list instead.
  const isList =
    Config.ENV === 'OLVENAPP' ||
    (isLargeText && items.some(({ label }) => fontSizeForLabel(label, h4, columnWidth) < h4));
  const iconSize = moderateScale(isList ? 20 : 37);
  const labelWidth = isList ? width - iconSize - GAP : columnWidth;

  const signOut = () => {
    CrashReporter.logScreenWithAction('Logout');
    onLogout();
    AppStore.dispatch({ type: 'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR' });
  };

  const clearFilter = (routeName: string) => {
    const reloadAction = filteredLists[routeName];
    if (!reloadAction || !user.bookingViewPreference) return;
    setBookingUserViewPreference(null);
    AppStore.dispatch({ type: reloadAction });
  };

  const select = ({ key, opens, params, routeName }: DrawerMenuItem) => {
    if (opens) {
      Router.closeDrawer();
      Router.open(opens, params);
    } else if (key === 'LOGOUT') signOut();
    else writeToSupport({ email: user.userDetails?.email, isCustomer: user.isCustomer });

    if (!routeName) return;
    routeChange(routeName);
    clearFilter(routeName);
  };

  const buttons = items.map(({ label, ...item }) => (
    <PressArea
      key={item.key}
      accessibilityLabel={label}
      style={isList ? styles.listItem : styles.tile}
      onPress={() => select(item)}
    >
      <View style={!isList && styles.circle}>
        <Icon name={item.iconName} size={iconSize} color={colors.white} />
      </View>
      <Text
        fontSize={fontSizeForLabel(label, h4, labelWidth)}
        style={[styles.label, !isList && styles.centred]}
      >
        {label}
      </Text>
    </PressArea>
  ));

  return (
    <LinearGradient colors={commonStyles.backgroundLinearColors} style={styles.page}>
      <ScrollView
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width * 0.9)}
        contentContainerStyle={[
          styles.content,
          { paddingTop: top + 24, paddingBottom: bottom + 24 },
        ]}
      >
        <Text tag="h1" role="heading" style={styles.name}>
          {get('APP_NAME')}
        </Text>
        <PressArea
          accessibilityLabel={get('MENU')}
          style={styles.back}
          onPress={Router.closeDrawer}
        >
          <Icon name="arrow-back" size={22} color={colors.white} />
          <Text tag="h3" style={styles.label}>
            {get('MENU')}
          </Text>
        </PressArea>
        {isList
          ? buttons
          : inRowsOfThree(buttons).map((row) => (
              <View key={row[0].key} style={styles.row}>
                {row}
              </View>
            ))}
      </ScrollView>
    </LinearGradient>
  );
}

const { colors, fonts } = commonStyles;

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { width: '90%', alignSelf: 'center' },
  name: { color: colors.white, fontFamily: fonts.bold, textAlign: 'center' },
  back: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 8,
    minHeight: 44,
    marginBottom: 12,
  },
  row: { flexDirection: 'row', marginBottom: 20 },
  tile: { flex: 1, alignItems: 'center', gap: 6, paddingHorizontal: 2 },
  circle: {
    width: moderateScale(70),
    height: moderateScale(70),
    borderRadius: moderateScale(35),
    borderWidth: 1,
    borderColor: colors.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  listItem: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: GAP,
    minHeight: 48,
    paddingVertical: 4,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.white,
  },
  label: { flexShrink: 1, color: colors.white, fontFamily: fonts.medium },
  centred: { textAlign: 'center' },
});
