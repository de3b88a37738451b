import { hasFields } from '@/core/hasFields';
import type { TextKey } from '@/i18n';
import type { Id, PreferenceEntry } from '@/store/user/records';

export type Channel = 'email' | 'push' | 'fax' | 'sms';

export type NotificationTemplateSetting = { title: TextKey; key: string; channels: Channel[] };

const template = (title: TextKey, key: string, ...channels: Channel[]) => ({
  title,
  key,
  channels,
});

export const customerSettings: NotificationTemplateSetting[] = [
  template('BOOKING_MADE', 'booking_created', 'email', 'fax', 'sms'),
  template('BOOKING_ACCEPTED2', 'booking_accepted', 'email', 'push', 'fax', 'sms'),
  template('BOOKING_ENDED', 'booking_ended', 'email', 'fax', 'sms'),
  template('POSITIVE_FEEDBACK_CUSTOMER', 'positive_rating_to_customer', 'email', 'push'),
  template('NEW_INTERPRETER_JOINED', 'booking_translator_first_accept', 'email'),
  template(
    'CUSTOMER_VIDEO_PHYSICAL_BOOKING_REMINDER',
    'customer_physical_video_booking_reminder',
    'email',
  ),
];

export const translatorSettings: NotificationTemplateSetting[] = [
  template('NOTIFICATION_POTENTIAL_BOOKING', 'potential_booking', 'email', 'push'),
  template(
    'RECEIVE_SPECIFIC_BOOKING_NOTIFICATION',
    'specific_translator_potential_booking',
    'email',
    'push',
  ),
  template('BOOKING_ACCEPTED_BY_INTERPRETER', 'booking_accepted_by_translator', 'email'),
  template('END_SESSION_REMINDER', 'booking_ended_to_translator', 'email'),
  template('BOOKING_DURATION_EXCEED', 'booking_duration_exceed', 'push'),
  template('POSITIVE_FEEDBACK', 'positive_rating', 'email', 'push'),
  template('BIRTHDAY', 'birthday_card', 'email', 'push'),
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

/**
 * The notification channels for brands that store them in the user's profile, with one entry for
 * each notification template.
 */
export const channelsInProfile = (
  preferences: PreferenceEntry[],
  changes: ChannelChanges,
): NotificationChannels => {
  const entries = preferences
    .filter(hasFields)
    .flatMap(({ template, ...flags }) => (template ? [{ template, flags }] : []));
  type Entry = (typeof entries)[number];
  const findEntry = (name: string) =>
    entries.find((entry) => entry.template.template_name === name);
  const flagOf = ({ template, flags }: Entry, channel: Channel) =>
    changes[template.template_name]?.[channel] ??
    changes[ALL_NOTIFICATIONS]?.[channel] ??
    flags[`send_${channel}`];
  const toEntryRequest = (entry: Entry, user_id: Id) => ({
    template_id: entry.template.id,
    user_id,
    ...Object.fromEntries(
      channelNames.map((channel) => [`send_${channel}`, flagOf(entry, channel)]),
    ),
  });
  return {
    isOn(name, channel) {
      if (name === ALL_NOTIFICATIONS)
        return !entries.length || entries.some((entry) => isChannelOn(flagOf(entry, channel)));
      const entry = findEntry(name);
      return !entry || isChannelOn(flagOf(entry, channel));
    },
    canChange: (name) => (name === ALL_NOTIFICATIONS ? entries.length > 0 : !!findEntry(name)),
    toRequest: (userId) => ({
      templates: Object.fromEntries(
        entries.map((entry) => [entry.template.template_name, toEntryRequest(entry, userId)]),
      ),
    }),
  };
};

type Flags = Record<string, unknown>;
type PreferenceRecord = Flags & { specific_templates?: Record<string, Flags> };

const recordFields = { email: 'sendEmail', push: 'sendPush', fax: 'sendFax', sms: 'sendSms' };

const toRecordFlags = (changes: ChannelChanges[string] = {}): Flags =>
  Object.fromEntries(
    Object.entries(changes).map(([channel, isOn]) => [
      recordFields[channel as Channel],
      isOn ? '1' : '0',
    ]),
  );

/**
 * The notification channels (email, push, fax, SMS) for brands that store them in a separate record
 * instead of the profile.
 */
export const channelsInRecord = (
  saved: PreferenceRecord,
  { [ALL_NOTIFICATIONS]: generalChanges, ...templateChanges }: ChannelChanges,
): NotificationChannels => {
  const record: PreferenceRecord = { ...saved, ...toRecordFlags(generalChanges) };
  for (const [name, changes] of Object.entries(templateChanges))
    record.specific_templates = {
      ...record.specific_templates,
      [name]: { ...record.specific_templates?.[name], ...toRecordFlags(changes) },
    };
  return {
    isOn(name, channel) {
      const flags = name === ALL_NOTIFICATIONS ? record : record.specific_templates?.[name];
      return isChannelOn(flags?.[recordFields[channel]]);
    },
    canChange: () => true,
    toRequest: (user_id) => ({ user_id, preferences: record }),
  };
};
