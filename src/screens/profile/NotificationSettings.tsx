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
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { Config, getInfo } from '@/core/config';
import { isFlagOn } from '@/core/serverValues';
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

/** The notifications that the user wants, and by which channels. Changes are sent with "Submit". */
export function ProfileSettings() {
  const { userDetails, isTranslator, isSending } = useStore(({ user }) => ({
    userDetails: user.userDetails,
    isTranslator: user.isTranslator,
    isSending: user.loading,
  }));
  const { setSettings } = useActions(userModule);
  // Only store the switches that the user has changed in this form. The other settings follow
  // changes from other devices.
  const [changedSwitches, setChangedSwitches] = useState<Partial<Switches>>({});
  const [changedChannels, setChangedChannels] = useState<Changes>({});
  const { preferences, record, hasSwitchSettings, error, load, loadRecord } =
    usePreferences(changedChannels);
  const hasSwitches = isTranslator && hasSwitchSettings;
  const switches = { ...toSwitches(userDetails), ...changedSwitches };

  const submit = () => {
    CrashReporter.logScreenWithAction('Submit Notification Settings');
    setSettings({
      shown: { ...userDetails!, preferences: record },
      ...(hasSwitches && { settings: toRequest(switches) }),
      notification_preferences: preferences?.toRequest(userDetails!.id),
      onFinish() {
        setChangedSwitches({});
        setChangedChannels({});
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
                onPress={() => setChangedSwitches({ ...changedSwitches, [name]: !switches[name] })}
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
            onSwitch={(channelKey, isOn) =>
              setChangedChannels({ ...changedChannels, [channelKey]: isOn })
            }
          />
        )}
      </FormBody>
      <Spinner visible={!preferences && error === undefined} />
      <BusySpinner when={({ user }) => user.loading || user.isFetching} />
    </SceneFrame>
  );
}

/** The stored channels, with the user's changes applied. Undefined until they are loaded. */
function usePreferences(changedChannels: Changes) {
  const isList = getInfo('NEW_NOTIFICATION_PREFERENCE');
  const { userDetails, record } = useStore(({ user }) => ({
    userDetails: user.userDetails,
    record: user.notificationPreferences,
  }));
  const { getUserDetails, getNotificationPreferences } = useActions(userModule);
  const [isProfileDone, setProfileDone] = useState(false);
  const [isRecordLoaded, setRecordLoaded] = useState(false);
  const profileError = useLoadFailure('USER_GET_USER_DETAILS');
  const recordError = useLoadFailure('USER_GET_NOTIFICATION_PREFERENCES');

  const loadRecord = () => {
    const onFinish = () => setRecordLoaded(true);
    if (!isList && userDetails) getNotificationPreferences({ id: userDetails.id, onFinish });
  };
  const load = () => {
    // Always load the profile, which contains the interpreter's switches.
    getUserDetails({ onLoadFinished: () => setProfileDone(true) });
    loadRecord();
  };
  const start = useEffectEvent(load);
  useEffect(() => start(), []);

  // The profile that the sign-in returns lacks many fields. A missing field doesn't mean "off":
  // submitting would turn off all notifications.
  const isProfileLoaded = isProfileDone && profileError === undefined;
  const isLoaded = (field: keyof User) => isProfileLoaded || userDetails?.[field] !== undefined;
  const hasSwitchSettings = isLoaded('translator_notification_setting');
  let preferences: Preferences | undefined;
  if (!isList) preferences = isRecordLoaded ? preferenceRecord(record, changedChannels) : undefined;
  else if (isLoaded('user_notification_preference'))
    preferences = preferenceList(userDetails?.user_notification_preference ?? [], changedChannels);
  const isComplete = preferences && hasSwitchSettings;
  const error = isComplete ? undefined : (recordError ?? profileError);
  return { preferences, record, hasSwitchSettings, error, load, loadRecord };
}

type ChannelsProps = {
  preferences: Preferences;
  /**
   * The types of notifications, each with its own switches. By default, there are only two switches
   * for all notifications.
   */
  templates?: NotificationTemplateSetting[];
  onSwitch: (channelKey: string, isOn: boolean) => void;
};

const Channels = ({ preferences, templates, onSwitch }: ChannelsProps) => {
  const [open, setOpen] = useState(0);
  const renderSwitch = (channel: Channel, title: TextKey, template?: string) => {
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
  if (!templates) return [renderSwitch('email', 'E_MAIL'), renderSwitch('push', 'PUSH')];
  return templates.map(({ title, key, channels }, index) => (
    <View key={key}>
      <SectionHeader title={get(title)} isOpen={index === open} onPress={() => setOpen(index)} />
      {index === open && (
        <View style={styles.channels}>
          {channels.map((channel) =>
            renderSwitch(channel, `SEND_${channel.toUpperCase() as Uppercase<Channel>}`, key),
          )}
        </View>
      )}
    </View>
  ));
};

/** The interpreter's switches, with their fields on the server. */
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
const isBookingSetting = (name: SwitchName) => name.endsWith('Conflicted');

/**
 * Whether a switch is shown. A hidden switch keeps its value, which applies again when the switch
 * is shown again.
 */
const isShown = (name: SwitchName, on: Switches) => {
  if (name === 'receivedPhysicalConflicted' || name === 'receivedRemoteConflicted')
    return on.receivedSingleConflicted;
  if (name === 'receivedLongerConflicted')
    return on.receivedPhysicalConflicted || on.receivedRemoteConflicted;
  return true;
};

const toSwitches = (details: User | null) =>
  Object.fromEntries(
    switchNames.map((name) => {
      const stored: Record<string, unknown> | null | undefined = isBookingSetting(name)
        ? details?.translator_data
        : details?.translator_notification_setting;
      const flag = stored?.[switchTable[name].field] ?? name === 'receivedGroupConflicted';
      return [name, isFlagOn(flag)];
    }),
  ) as Switches;

const toRequest = (switches: Switches) => {
  const fields = (isPart: (name: SwitchName) => boolean) =>
    Object.fromEntries(
      switchNames.filter(isPart).map((name) => [switchTable[name].field, switches[name]]),
    );
  return {
    translator_data: fields(isBookingSetting),
    translator_notification_setting: fields((name) => !isBookingSetting(name)),
  };
};

const { colors } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 32 },
  channels: { backgroundColor: colors.lightGray },
  fixed: { opacity: 0.4 },
});
