import { hasFields } from '@/core/hasFields';
import type { TextKey } from '@/i18n';
import type { Id, PreferenceEntry } from '@/store/user/records';

export type Channel = 'email' | 'push' | 'fax' | 'sms';

/** A type of notification, and the channels by which it can be sent. */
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
 * The switches that the user has changed, by "template/channel". If the template is empty, the
 * change is for all notifications.
 */
export type Changes = Record<string, boolean>;

/** The channels of all notifications, independent of the format in which the server stores them. */
export type Preferences = {
  isOn: (channel: Channel, template?: string) => boolean;
  canSwitch: (template?: string) => boolean;
  /** Returns the body of the request that saves the channels. */
  toRequest: (userId: Id) => Record<string, unknown>;
};

/** Whether a channel's flag is on. A missing flag counts as "on". */
const isFlagOn = (flag: unknown) => flag === undefined || flag === true || flag === '1';

const fields: Channel[] = ['email', 'fax', 'push', 'sms'];

/**
 * Reads the channels from the profile, which has an entry for each type of notification. Some
 * brands store them there.
 */
export const preferenceList = (all: PreferenceEntry[], changes: Changes): Preferences => {
  const entries = all
    .filter(hasFields)
    .flatMap(({ template, ...flags }) => (template ? [{ template, flags }] : []));
  const entryOf = (name?: string) => entries.find((each) => each.template.template_name === name);
  const changeOf = (channel: Channel, name: string) =>
    changes[`${name}/${channel}`] ?? changes[`/${channel}`];
  const flagOf = ({ template, flags }: (typeof entries)[number], channel: Channel) =>
    changeOf(channel, template.template_name) ?? flags[`send_${channel}`];
  return {
    isOn(channel, name) {
      if (!name) return !entries.length || entries.some((each) => isFlagOn(flagOf(each, channel)));
      const entry = entryOf(name);
      return !entry || isFlagOn(flagOf(entry, channel));
    },
    canSwitch: (name) => (name ? !!entryOf(name) : entries.length > 0),
    toRequest: (user_id) => ({
      templates: Object.fromEntries(
        entries.map((entry) => [
          entry.template.template_name,
          {
            template_id: entry.template.id,
            user_id,
            ...Object.fromEntries(
              fields.map((channel) => [`send_${channel}`, flagOf(entry, channel)]),
            ),
          },
        ]),
      ),
    }),
  };
};

const flatKeys = { email: 'sendEmail', push: 'sendPush', fax: 'sendFax', sms: 'sendSms' };

type Flags = Record<string, unknown>;
type PreferenceRecord = Flags & { specific_templates?: Record<string, Flags> };

/** Reads the channels from a record of their own. The other brands store them there. */
export const preferenceRecord = (stored: PreferenceRecord, changes: Changes): Preferences => {
  const record = { ...stored };
  for (const [channelKey, isOn] of Object.entries(changes)) {
    const [template, channel] = channelKey.split('/') as [string, Channel];
    const flag = { [flatKeys[channel]]: isOn ? '1' : '0' };
    if (template)
      record.specific_templates = {
        ...record.specific_templates,
        [template]: { ...record.specific_templates?.[template], ...flag },
      };
    else Object.assign(record, flag);
  }
  return {
    isOn: (channel, template) =>
      isFlagOn((template ? record.specific_templates?.[template] : record)?.[flatKeys[channel]]),
    canSwitch: () => true,
    toRequest: (user_id) => ({ user_id, preferences: record }),
  };
};
