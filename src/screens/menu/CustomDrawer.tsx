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
import { appVersion, buildNumber, model, platform, systemVersion } from '@/platform/device';
import { composeMail } from '@/platform/mail';
import { app } from '@/store/app';
import { auth } from '@/store/auth';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';
import { inRowsOfThree, menuFor, type DrawerMenuItem } from './drawerMenu';

/**
 * Lists that the booking filter applies to, with the action that reloads each of them. Opening one
 * from the menu clears the filter.
 */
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
    // Only selected to re-render the menu when the user changes the language.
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
  // With large text, long labels would have to shrink to fit into three columns: show a list.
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

  const writeToSupport = () => {
    CrashReporter.logScreenWithAction('Reporting issue');
    const { userDetails, isCustomer } = user;
    // Without a mail account on this device, show the address: the user can write from elsewhere.
    reportIssue({ email: userDetails?.email, isCustomer }).catch(() =>
      Router.open('notificationModal', {
        notificationType: 'warning',
        title: get('EMAIL_SUBJECT'),
        label: Config.SUPPORT_EMAIL,
        renderButtons: null,
      }),
    );
  };

  const openEntry = ({ key, opens, params, routeName }: DrawerMenuItem) => {
    if (opens) {
      Router.closeDrawer();
      Router.open(opens, params);
    } else if (key === 'LOGOUT') signOut();
    else writeToSupport();

    if (!routeName) return;
    routeChange(routeName);
    const reloadAction = filteredLists[routeName];
    if (!reloadAction || !user.bookingViewPreference) return;
    setBookingUserViewPreference(null);
    AppStore.dispatch({ type: reloadAction });
  };

  const rows = items.map(({ label, ...item }) => (
    <PressArea
      key={item.key}
      accessibilityLabel={label}
      style={isList ? styles.line : styles.tile}
      onPress={() => openEntry(item)}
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
          ? rows
          : inRowsOfThree(rows).map((group) => (
              <View key={group[0].key} style={styles.group}>
                {group}
              </View>
            ))}
      </ScrollView>
    </LinearGradient>
  );
}

type Sender = { email?: string; isCustomer: boolean };

const issueMail = ({ email = '', isCustomer }: Sender) =>
  [
    `<b>${get('DESCRIBE_ISSUE')}:</b>`,
    `${'<br/>'.repeat(4)}${'-'.repeat(30)}<br/>`,
    `${get('EMAIL')}:<b>${email}</b><br/>`,
    `${get('USER_TYPE')}:<b>${get(isCustomer ? 'CUSTOMER' : 'INTERPRETER')}</b><br/><br/>`,
    `${get('PLATFORM')}:<b>${platform === 'ios' ? 'iOS' : 'Android'}</b><br/>`,
    `Version:<b>${appVersion()}(${buildNumber()})</b><br/>`,
    `OS Version:<b>${systemVersion()}</b><br/>`,
    `${get('DEVICE')}:<b>${model()}</b><br/><br/>`,
    `${get('INCLUDE_ATTACHMENT_MESSAGE')}!`,
  ].join('');

/** Starts an e-mail to support that already names the user, the app version and the device. */
const reportIssue = (sender: Sender) =>
  composeMail({
    recipients: [Config.SUPPORT_EMAIL ?? ''],
    subject: get('EMAIL_SUBJECT'),
    html: issueMail(sender),
  });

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
  group: { flexDirection: 'row', marginBottom: 20 },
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
  line: {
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
