import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  BusySpinner,
  centeredContent,
  FormBody,
  ignoreDoubleTap,
  LoadFailure,
  Row,
  SceneFrame,
  SectionHeader,
  Spinner,
  StrongButton,
  SwitchMark,
  SwitchRow,
  useLoadFailure,
  useOnReturn,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { Config, getInfo } from '@/core/config';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';
import { hasPreferences } from '@/store/user/notificationSettings';
import type { User } from '@/store/user/records';
import {
  ALL_NOTIFICATIONS,
  channelsInProfile,
  channelsInRecord,
  customerSettings,
  translatorSettings,
  type Channel,
  type ChannelChanges,
  type NotificationChannels,
} from './notificationChannels';
import {
  savedSwitches,
  switchTable,
  toProfileChanges,
  visibleSwitches,
  type Switches,
} from './notificationSwitches';

/** The notification settings: which notifications the user wants, and by which channels. */
export function ProfileSettings() {
  const { userDetails, isTranslator, isSending } = useStore(({ user }) => ({
    userDetails: user.userDetails,
    isTranslator: user.isTranslator,
    isSending: user.loading,
  }));
  const { setSettings } = useActions(userModule);
  // Keep only the user's changes here: the other settings follow changes from other devices.
  const [changedSwitches, setChangedSwitches] = useState<Partial<Switches>>({});
  const [changedChannels, setChangedChannels] = useState<ChannelChanges>({});
  const { channels, channelRecord, areSwitchesLoaded, error, load, loadChannelRecord } =
    useSavedSettings(changedChannels);
  const hasSwitches = isTranslator && areSwitchesLoaded;
  const switches = { ...savedSwitches(userDetails), ...changedSwitches };
  const preferences = userDetails ? channels?.toRequest(userDetails.id) : undefined;

  const submit = () => {
    CrashReporter.logScreenWithAction('Submit Notification Settings');
    setSettings({
      shown: { ...userDetails!, preferences: channelRecord },
      ...(hasSwitches && { settings: toProfileChanges(switches) }),
      notification_preferences: preferences,
      onFinish() {
        setChangedSwitches({});
        setChangedChannels({});
        loadChannelRecord();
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
            disabled={!hasSwitches && !hasPreferences(preferences)}
            onPress={submit}
          />
        }
      >
        {hasSwitches &&
          visibleSwitches(switches).map((name) => (
            <SwitchRow
              key={name}
              title={get(switchTable[name].title)}
              isOn={switches[name]}
              onPress={() => setChangedSwitches({ ...changedSwitches, [name]: !switches[name] })}
            />
          ))}
        <LoadFailure reason={error} onRetry={load} />
        {channels && (
          <ChannelSwitches
            channels={channels}
            onChange={(template, channel, isOn) =>
              setChangedChannels({
                ...changedChannels,
                [template]: { ...changedChannels[template], [channel]: isOn },
              })
            }
          />
        )}
      </FormBody>
      <Spinner visible={!channels && error === undefined} />
      <BusySpinner when={({ user }) => user.loading || user.isFetching} />
    </SceneFrame>
  );
}

/** `channels` is undefined until the settings are loaded. */
function useSavedSettings(changedChannels: ChannelChanges) {
  const areChannelsInProfile = getInfo('NEW_NOTIFICATION_PREFERENCE');
  const { userDetails, channelRecord } = useStore(({ user }) => ({
    userDetails: user.userDetails,
    channelRecord: user.notificationPreferences,
  }));
  const { getUserDetails, getNotificationPreferences } = useActions(userModule);
  const [hasTriedProfile, setTriedProfile] = useState(false);
  const [isRecordLoaded, setRecordLoaded] = useState(false);
  const profileError = useLoadFailure('USER_GET_USER_DETAILS');
  const recordError = useLoadFailure('USER_GET_NOTIFICATION_PREFERENCES');

  const loadChannelRecord = () => {
    if (areChannelsInProfile || !userDetails) return;
    getNotificationPreferences({ id: userDetails.id, onFinish: () => setRecordLoaded(true) });
  };
  const load = () => {
    getUserDetails({ onLoadFinished: () => setTriedProfile(true) });
    loadChannelRecord();
  };
  const start = useEffectEvent(load);
  useEffect(() => start(), []);
  // Load only the channels: the profile is reloaded together with the lists of the store.
  useOnReturn(loadChannelRecord);

  // The profile from the sign-in lacks many fields. Wait for the complete one: missing settings
  // would be shown, and saved, as "off".
  const isProfileLoaded = hasTriedProfile && profileError === undefined;
  const isLoaded = (field: keyof User) => isProfileLoaded || userDetails?.[field] !== undefined;
  const areSwitchesLoaded = isLoaded('translator_notification_setting');

  let channels: NotificationChannels | undefined;
  if (!areChannelsInProfile) {
    if (isRecordLoaded) channels = channelsInRecord(channelRecord, changedChannels);
  } else if (isLoaded('user_notification_preference')) {
    const entries = userDetails?.user_notification_preference ?? [];
    channels = channelsInProfile(entries, changedChannels);
  }
  const error = channels && areSwitchesLoaded ? undefined : (recordError ?? profileError);
  return { channels, channelRecord, areSwitchesLoaded, error, load, loadChannelRecord };
}

type ChannelsProps = {
  channels: NotificationChannels;
  onChange: (templateName: string, channel: Channel, isOn: boolean) => void;
};

/**
 * The switches of each type of notification. The brand ZEBAPP has only two, for all types together.
 */
const ChannelSwitches = ({ channels, onChange }: ChannelsProps) => {
  const isTranslator = useStore((state) => state.user.isTranslator);
  const [openIndex, setOpenIndex] = useState(0);
  useEffect(ignoreDoubleTap, [openIndex]);
  const renderSwitch = (templateName: string, channel: Channel, title: TextKey) => {
    const isOn = channels.isOn(templateName, channel);
    return channels.canChange(templateName) ? (
      <SwitchRow
        key={channel}
        title={get(title)}
        isOn={isOn}
        onPress={() => onChange(templateName, channel, !isOn)}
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

  if (Config.ENV === 'ZEBAPP')
    return [
      renderSwitch(ALL_NOTIFICATIONS, 'email', 'E_MAIL'),
      renderSwitch(ALL_NOTIFICATIONS, 'push', 'PUSH'),
    ];
  const templates = isTranslator ? translatorSettings : customerSettings;
  return templates.map((template, index) => (
    <View key={template.key}>
      <SectionHeader
        title={get(template.title)}
        isOpen={index === openIndex}
        onPress={() => setOpenIndex(index)}
      />
      {index === openIndex && (
        <View style={styles.channels}>
          {template.channels.map((channel) =>
            renderSwitch(
              template.key,
              channel,
              `SEND_${channel.toUpperCase() as Uppercase<Channel>}`,
            ),
          )}
        </View>
      )}
    </View>
  ));
};

const { colors } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 32 },
  channels: { backgroundColor: colors.lightGray },
  fixed: { opacity: 0.4 },
});
