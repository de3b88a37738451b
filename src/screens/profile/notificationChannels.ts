import type { TextKey } from '@/i18n';
import type { Id, PreferenceEntry } from '@/store/user/records';

export type Channel = 'email' | 'push' | 'fax' | 'sms';

/** A type of notification with the channels that it offers. `key` is its template name. */
export type NotificationTemplateSetting = { title: TextKey; key: string; channels: Channel[] };

const defineSetting = (title: TextKey, key: string, ...channels: Channel[]) => ({
  title,
  key,
  channels,
});

export const customerSettings: NotificationTemplateSetting[] = [
  defineSetting('BOOKING_MADE', 'booking_created', 'email', 'fax', 'sms'),
  defineSetting('BOOKING_ACCEPTED2', 'booking_accepted', 'email', 'push', 'fax', 'sms'),
  defineSetting('BOOKING_ENDED', 'booking_ended', 'email', 'fax', 'sms'),
  defineSetting('POSITIVE_FEEDBACK_CUSTOMER', 'positive_rating_to_customer', 'email', 'push'),
  defineSetting('NEW_INTERPRETER_JOINED', 'booking_translator_first_accept', 'email'),
  defineSetting(
    'CUSTOMER_VIDEO_PHYSICAL_BOOKING_REMINDER',
    'customer_physical_video_booking_reminder',
    'email',
  ),
];

export const translatorSettings: NotificationTemplateSetting[] = [
  defineSetting('NOTIFICATION_POTENTIAL_BOOKING', 'potential_booking', 'email', 'push'),
  defineSetting(
    'RECEIVE_SPECIFIC_BOOKING_NOTIFICATION',
    'specific_translator_potential_booking',
    'email',
    'push',
  ),
  defineSetting('BOOKING_ACCEPTED_BY_INTERPRETER', 'booking_accepted_by_translator', 'email'),
  defineSetting('END_SESSION_REMINDER', 'booking_ended_to_translator', 'email'),
  defineSetting('BOOKING_DURATION_EXCEED', 'booking_duration_exceed', 'push'),
  defineSetting('POSITIVE_FEEDBACK', 'positive_rating', 'email', 'push'),
  defineSetting('BIRTHDAY', 'birthday_card', 'email', 'push'),
];

/**
 * The two switches for all emails and all push notifications use this text instead of a template
 * name.
 */
export const ALL_NOTIFICATIONS = '';

/** The channels that the user has switched on or off, by the template name of the notification. */
export type ChannelChanges = Record<string, Partial<Record<Channel, boolean>>>;

/** The user's notification channels, with their unsaved changes. */
export type NotificationChannels = {
  isOn: (templateName: string, channel: Channel) => boolean;
  canChange: (templateName: string) => boolean;
  toRequest: (userId: Id) => Record<string, unknown>;
};

const isChannelOn = (flag: unknown) => flag === undefined || flag === true || flag === '1';

const channelNames: Channel[] = ['email', 'fax', 'push', 'sms'];

/** The preference for one type of notification, with flags such as `send_email`. */
type Preference = PreferenceEntry & { template: NonNullable<PreferenceEntry['template']> };

/**
 * The notification channels for brands that store them in the user's profile, with one preference
 * for each notification template.
 */
export const channelsInProfile = (
  entries: PreferenceEntry[],
  changes: ChannelChanges,
): NotificationChannels => {
  const preferences = entries.filter((entry): entry is Preference => !!entry?.template);
  const findPreference = (templateName: string) =>
    preferences.find(({ template }) => template.template_name === templateName);
  const flagOf = (preference: Preference, channel: Channel) =>
    changes[preference.template.template_name]?.[channel] ??
    changes[ALL_NOTIFICATIONS]?.[channel] ??
    preference[`send_${channel}`];
  const toPreferenceRequest = (preference: Preference, user_id: Id) => ({
    template_id: preference.template.id,
    user_id,
    ...Object.fromEntries(
      channelNames.map((channel) => [`send_${channel}`, flagOf(preference, channel)]),
    ),
  });
  return {
    isOn(templateName, channel) {
      const isOn = (preference: Preference) => isChannelOn(flagOf(preference, channel));
      if (templateName === ALL_NOTIFICATIONS) return !preferences.length || preferences.some(isOn);
      const preference = findPreference(templateName);
      return !preference || isOn(preference);
    },
    canChange: (templateName) =>
      templateName === ALL_NOTIFICATIONS ? preferences.length > 0 : !!findPreference(templateName),
    toRequest: (userId) => ({
      templates: Object.fromEntries(
        preferences.map((preference) => [
          preference.template.template_name,
          toPreferenceRequest(preference, userId),
        ]),
      ),
    }),
  };
};

/** Whether each channel is on, such as `{ sendEmail: '1', sendPush: '0' }`. */
type ChannelFlags = Record<string, unknown>;

/** The flags for all notifications, and those for single types by their template name. */
type PreferenceRecord = ChannelFlags & { specific_templates?: Record<string, ChannelFlags> };

const flagNames = { email: 'sendEmail', push: 'sendPush', fax: 'sendFax', sms: 'sendSms' };

const toFlags = (changes: ChannelChanges[string] = {}): ChannelFlags =>
  Object.fromEntries(
    Object.entries(changes).map(([channel, isOn]) => [
      flagNames[channel as Channel],
      isOn ? '1' : '0',
    ]),
  );

/**
 * The notification channels for brands that store them in a separate record instead of the profile.
 */
export const channelsInRecord = (
  saved: PreferenceRecord,
  { [ALL_NOTIFICATIONS]: generalChanges, ...templateChanges }: ChannelChanges,
): NotificationChannels => {
  const changed: PreferenceRecord = { ...saved, ...toFlags(generalChanges) };
  for (const [templateName, changes] of Object.entries(templateChanges))
    changed.specific_templates = {
      ...changed.specific_templates,
      [templateName]: { ...changed.specific_templates?.[templateName], ...toFlags(changes) },
    };
  return {
    isOn(templateName, channel) {
      const flags =
        templateName === ALL_NOTIFICATIONS ? changed : changed.specific_templates?.[templateName];
      return isChannelOn(flags?.[flagNames[channel]]);
    },
    canChange: () => true,
    toRequest: (user_id) => ({ user_id, preferences: changed }),
  };
};
