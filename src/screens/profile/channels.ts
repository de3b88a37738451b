import { hasFields } from '@/core/hasFields';
import type { TextKey } from '@/i18n';
import type { Id, PreferenceEntry } from '@/store/user/records';

export type Channel = 'email' | 'push' | 'fax' | 'sms';

/** A kind of notification, and by which channels the agency sends it. */
export type NotificationTemplateSetting = { title: TextKey; key: string; channels: Channel[] };

const setting = (title: TextKey, key: string, ...channels: Channel[]) => ({ title, key, channels });

export const customerSettings: NotificationTemplateSetting[] = [
  setting('BOOKING_MADE', 'booking_created', 'email', 'fax', 'sms'),
  setting('BOOKING_ACCEPTED2', 'booking_accepted', 'email', 'push', 'fax', 'sms'),
  setting('BOOKING_ENDED', 'booking_ended', 'email', 'fax', 'sms'),
  setting('POSITIVE_FEEDBACK_CUSTOMER', 'positive_rating_to_customer', 'email', 'push'),
  setting('NEW_INTERPRETER_JOINED', 'booking_translator_first_accept', 'email'),
  setting(
    'CUSTOMER_VIDEO_PHYSICAL_BOOKING_REMINDER',
    'customer_physical_video_booking_reminder',
    'email',
  ),
];

export const translatorSettings: NotificationTemplateSetting[] = [
  setting('NOTIFICATION_POTENTIAL_BOOKING', 'potential_booking', 'email', 'push'),
  setting(
    'RECEIVE_SPECIFIC_BOOKING_NOTIFICATION',
    'specific_translator_potential_booking',
    'email',
    'push',
  ),
  setting('BOOKING_ACCEPTED_BY_INTERPRETER', 'booking_accepted_by_translator', 'email'),
  setting('END_SESSION_REMINDER', 'booking_ended_to_translator', 'email'),
  setting('BOOKING_DURATION_EXCEED', 'booking_duration_exceed', 'push'),
  setting('POSITIVE_FEEDBACK', 'positive_rating', 'email', 'push'),
  setting('BIRTHDAY', 'birthday_card', 'email', 'push'),
];

/** What was switched, by "template/channel"; for all kinds at once, without a template. */
export type Changes = Record<string, boolean>;

/** By which channels somebody is told of what, however the back-end keeps it. */
export type Preferences = {
  isOn: (channel: Channel, template?: string) => boolean;
  canSwitch: (template?: string) => boolean;
  /** The body of the request that saves them. */
  toSend: (userId: Id) => Record<string, unknown>;
};

/** On, unless something else is said. */
const isFlagOn = (flag: unknown) => flag === undefined || flag === true || flag === '1';

const fields: Channel[] = ['email', 'fax', 'push', 'sms'];

/** For editions that keep them in the profile, one entry for each kind. */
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
    toSend: (user_id) => ({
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

/** For editions that keep one record for each person. */
export const preferenceRecord = (held: PreferenceRecord, changes: Changes): Preferences => {
  const record = { ...held };
  for (const [place, isOn] of Object.entries(changes)) {
    const [template, channel] = place.split('/') as [string, Channel];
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
    toSend: (user_id) => ({ user_id, preferences: record }),
  };
};
