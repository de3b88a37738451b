import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  BusySpinner,
  centeredContent,
  FormBody,
  LoadFailure,
  Row,
  SceneFrame,
  SectionHeader,
  Spinner,
  StrongButton,
  SwitchMark,
  SwitchRow,
  useLoadFailure,
  ResetOnLeave,
} from '@/components';
import { getInfo } from '@/core/appHelpers';
import { CrashReporter } from '@/core/crashReporter';
import { Config } from '@/core/config';
import { isFlagOn } from '@/core/isFlagOn';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';
import type { User } from '@/store/user/records';
import {
  customerSettings,
  preferenceList,
  preferenceRecord,
  translatorSettings,
  type Channel,
  type Changes,
  type NotificationTemplateSetting,
  type Preferences,
} from './channels';

/** Of what somebody wants to hear, and how. Nothing is sent before they say so. */
export const ProfileSettings = () => (
  <ResetOnLeave scene="profileSettings">
    <Settings />
  </ResetOnLeave>
);

function Settings() {
  const { userDetails, isTranslator, isSending } = useStore(({ user }) => ({
    userDetails: user.userDetails,
    isTranslator: user.isTranslator,
    isSending: user.loading,
  }));
  const { setSettings } = useActions(userModule);
  // Only what was changed here: the rest is as the back-end has it, though another phone changed it.
  const [flipped, setFlipped] = useState<Partial<Switches>>({});
  const [changes, setChanges] = useState<Changes>({});
  const { preferences, record, isProfileKnown, error, load, loadRecord } = usePreferences(changes);
  const hasSwitches = isTranslator && isProfileKnown;
  const switches = { ...switchesOf(userDetails), ...flipped };

  const submit = () => {
    CrashReporter.logScreenWithAction('Submit Notification Settings');
    setSettings({
      shown: { ...userDetails!, preferences: record },
      ...(hasSwitches && { settings: settingsOf(switches) }),
      notification_preferences: preferences?.toSend(userDetails!.id),
      onFinish() {
        setFlipped({});
        setChanges({});
        loadRecord();
      },
    });
  };

  return (
    <SceneFrame isSending={isSending}>
      <FormBody
        style={styles.page}
        buttons={
          <StrongButton
            noMargin
            title={get('SUBMIT')}
            disabled={!preferences && !hasSwitches}
            onPress={submit}
          />
        }
      >
        {hasSwitches &&
          switchNames
            .filter((name) => isShown(name, switches))
            .map((name) => (
              <SwitchRow
                key={name}
                title={get(switchTable[name].title)}
                isOn={switches[name]}
                onPress={() => setFlipped({ ...flipped, [name]: !switches[name] })}
              />
            ))}
        <LoadFailure reason={error} onRetry={load} />
        {preferences && (
          <Channels
            preferences={preferences}
            templates={
              Config.ENV === 'ZEBAPP'
                ? undefined
                : isTranslator
                  ? translatorSettings
                  : customerSettings
            }
            onSwitch={(place, isOn) => setChanges({ ...changes, [place]: isOn })}
          />
        )}
      </FormBody>
      <Spinner visible={!preferences && error === undefined} />
      <BusySpinner when={({ user }) => user.loading || user.isFetching} />
    </SceneFrame>
  );
}

/** The channels as they are stored, with the changes made here; nothing before they have come. */
function usePreferences(changes: Changes) {
  const isList = getInfo('NEW_NOTIFICATION_PREFERENCE');
  const { userDetails, record } = useStore(({ user }) => ({
    userDetails: user.userDetails,
    record: user.notificationPreferences,
  }));
  const { getUserDetails, getNotificationPreferences } = useActions(userModule);
  const [hasProfileEnded, endProfile] = useState(false);
  const [isRecordLoaded, setRecordLoaded] = useState(false);
  const profileError = useLoadFailure('USER_GET_USER_DETAILS');
  const recordError = useLoadFailure('USER_GET_NOTIFICATION_PREFERENCES');

  const loadRecord = () => {
    const onFinish = () => setRecordLoaded(true);
    if (!isList && userDetails) getNotificationPreferences({ id: userDetails.id, onFinish });
  };
  const load = () => {
    // Also where it has no channels: the switches above them stand in it.
    getUserDetails({ onLoadFinished: () => endProfile(true) });
    loadRecord();
  };
  const start = useEffectEvent(load);
  useEffect(() => start(), []);

  // The profile of a sign-in lacks much. What hasn't come is not empty: sent so, it would silence the phone.
  const isProfileLoaded = hasProfileEnded && profileError === undefined;
  const isKnown = (field: keyof User) => isProfileLoaded || userDetails?.[field] !== undefined;
  const isProfileKnown = isKnown('translator_notification_setting');
  let preferences: Preferences | undefined;
  if (!isList) preferences = isRecordLoaded ? preferenceRecord(record, changes) : undefined;
  else if (isKnown('user_notification_preference'))
    preferences = preferenceList(userDetails?.user_notification_preference ?? [], changes);
  const isWhole = preferences && isProfileKnown;
  const error = isWhole ? undefined : (recordError ?? profileError);
  return { preferences, record, isProfileKnown, error, load, loadRecord };
}

type ChannelsProps = {
  preferences: Preferences;
  /** Without them, two switches say it for all. */
  templates?: NotificationTemplateSetting[];
  onSwitch: (place: string, isOn: boolean) => void;
};

const Channels = ({ preferences, templates, onSwitch }: ChannelsProps) => {
  const [open, setOpen] = useState(0);
  const draw = (channel: Channel, title: TextKey, template?: string) => {
    const isOn = preferences.isOn(channel, template);
    return preferences.canSwitch(template) ? (
      <SwitchRow
        key={channel}
        title={get(title)}
        isOn={isOn}
        onPress={() => onSwitch(`${template ?? ''}/${channel}`, !isOn)}
      />
    ) : (
      <Row
        key={channel}
        title={get(title)}
        end={
          <View style={styles.fixed}>
            <SwitchMark isOn={isOn} />
          </View>
        }
      />
    );
  };
  if (!templates) return [draw('email', 'E_MAIL'), draw('push', 'PUSH')];
  return templates.map(({ title, key, channels }, index) => (
    <View key={key}>
      <SectionHeader title={get(title)} isOpen={index === open} onPress={() => setOpen(index)} />
      {index === open && (
        <View style={styles.channels}>
          {channels.map((channel) =>
            draw(channel, `SEND_${channel.toUpperCase() as Uppercase<Channel>}`, key),
          )}
        </View>
      )}
    </View>
  ));
};

/** What an interpreter wants to be told of, and where the back-end keeps each of it. */
const switchTable = {
  notification: { title: 'RECEIVE_NOTIFICATIONS', field: 'notify' },
  emergency: { title: 'RECEIVE_EMERGENCY_BOOKING', field: 'notify_emergency' },
  nightTime: { title: 'RECEIVE_NOTIFICATIONS_NIGHT', field: 'notify_nighttime' },
  receivedGroupConflicted: {
    title: 'RECEIVE_GROUP_CONFLICTED_BOOKING',
    field: 'accept_group_booking_on_conflicted_times',
  },
  receivedSingleConflicted: {
    title: 'RECEIVE_SINGLE_CONFLICTED_BOOKING',
    field: 'accept_single_booking_on_conflicted_times',
  },
  receivedPhysicalConflicted: {
    title: 'RECEIVE_PHYSICAL_CONFLICTED_BOOKING',
    field: 'accept_physical_booking_on_conflicted_times',
  },
  receivedRemoteConflicted: {
    title: 'RECEIVE_REMOTE_CONFLICTED_BOOKING',
    field: 'accept_remote_booking_on_conflicted_times',
  },
  receivedLongerConflicted: {
    title: 'RECEIVE_LONGER_CONFLICTED_BOOKING',
    field: 'accept_longer_booking_on_conflicted_times',
  },
};
type SwitchName = keyof typeof switchTable;
type Switches = Record<SwitchName, boolean>;

const switchNames = Object.keys(switchTable) as SwitchName[];
const isOfBookings = (name: SwitchName) => name.endsWith('Conflicted');

/** A hidden one keeps its value: it counts again as soon as the one above is on. */
const isShown = (name: SwitchName, on: Switches) => {
  if (name === 'receivedPhysicalConflicted' || name === 'receivedRemoteConflicted')
    return on.receivedSingleConflicted;
  if (name === 'receivedLongerConflicted')
    return on.receivedPhysicalConflicted || on.receivedRemoteConflicted;
  return true;
};

const switchesOf = (details: User | null) =>
  Object.fromEntries(
    switchNames.map((name) => {
      const held: Record<string, unknown> | null | undefined = isOfBookings(name)
        ? details?.translator_data
        : details?.translator_notification_setting;
      const flag = held?.[switchTable[name].field] ?? name === 'receivedGroupConflicted';
      return [name, isFlagOn(flag)];
    }),
  ) as Switches;

const settingsOf = (switches: Switches) => {
  const fields = (isPart: (name: SwitchName) => boolean) =>
    Object.fromEntries(
      switchNames.filter(isPart).map((name) => [switchTable[name].field, switches[name]]),
    );
  return {
    translator_data: fields(isOfBookings),
    translator_notification_setting: fields((name) => !isOfBookings(name)),
  };
};

const { colors } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 32 },
  channels: { backgroundColor: colors.lightGray },
  fixed: { opacity: 0.4 },
});
