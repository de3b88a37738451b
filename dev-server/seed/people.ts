/*
 * Creates the user accounts of the seed data: three customers and two interpreters. `seedPeople`
 * describes each person by what is special about them, `createCustomer` or `createInterpreter`
 * adds the defaults of the role, and `createPerson` adds those common to both. At each level the
 * more specific value wins. The exported id constants are user ids, which bookings and other seed
 * records use to refer to these people.
 */
import { daysFromToday, minutesFromNow, formatDateTime } from '../clock.ts';
import type { UntypedRecord } from '../data.ts';
import { CUSTOMER_ROLE_ID, TRANSLATOR_ROLE_ID } from '../settings.ts';
import { ARABIC, ENGLISH, SOMALI } from './languages.ts';

/**
 * A user with the related records nested inside. In the seed data, one of `customer_data` and
 * `translator_data` is filled, depending on the role, and the other is null.
 */
export interface Person {
  id: number;
  type: string;
  username: string;
  email: string;
  name: string;
  phone: string;
  mobile: string;
  gender: string;
  dob: string;
  city: string;
  password: string;
  tenants: number[];
  customer_data: Record<string, any> | null;
  translator_data: Record<string, any> | null;
  /**
   * `id` numbers the entry itself, while `language_id` refers to the language list. Samira's
   * entries have the ids 1 and 2 and Yusuf's has 3, so they are unique across people.
   */
  languages: { id: number; language_id: number; name: string; level: { code: string } }[];
  blacklisted_users: { id: number; translator: { id: number; name: string } }[];
  disallowed_customer_types: { customer_type_id: number; language_id: number | null }[];
  black_listed_municipalities: { municipality_id: number }[];
  user_notification_preference: Record<string, any>[];
  survey: UntypedRecord[];
  slider: UntypedRecord[];
  /**
   * Notification settings for brands without NEW_NOTIFICATION_PREFERENCE. Other brands use
   * `user_notification_preference`.
   */
  preferences: Record<string, any>;
  /**
   * Admits relations that aren't declared above, such as `countries` or `training_records`. The
   * price is that a misspelt property name also passes the type check.
   */
  [relation: string]: any;
}

/**
 * The default for every account, unless its start values contain another `password`.
 */
export const PASSWORD = 'interpret';

export const [KARIN, MIKKEL, ASTRID] = [101, 102, 103];
export const [SAMIRA, YUSUF] = [201, 202];

/**
 * Positions become template ids in `createPerson`, starting at 1, so a name inserted in the middle
 * renumbers those after it. The interpreters' list is numbered separately: id 1 is
 * `booking_created` here and `potential_booking` there.
 */
const customerTemplates = [
  'booking_created',
  'booking_accepted',
  'booking_ended',
  'positive_rating_to_customer',
  'booking_translator_first_accept',
  'customer_physical_video_booking_reminder',
];
const interpreterTemplates = [
  'potential_booking',
  'emergency_potential_booking',
  'specific_translator_potential_booking',
  'booking_accepted_by_translator',
  'booking_ended_to_translator',
  'booking_duration_exceed',
  'positive_rating',
  'birthday_card',
];

/**
 * A function, so that Karin and Samira each get their own object. The answer state in `pivot`
 * belongs to one person and must not be shared. The survey stays open for two weeks after seeding.
 */
const survey = () => ({
  id: 7,
  title: 'Hur fungerar videotolkning för dig?',
  end_date: formatDateTime(daysFromToday(14, '23:59')),
  pivot: { status: 'pending' },
  survey_question: [
    {
      id: 71,
      title: 'Hur ofta använder du video?',
      question_type: 'radio',
      option_name: ['Varje vecka', 'Ibland', 'Aldrig'],
    },
    {
      id: 72,
      title: 'Vad skulle göra det bättre?',
      question_type: 'checkbox',
      option_name: ['Ljudet', 'Bilden', 'Inbjudan'],
    },
    { id: 73, title: 'Något mer?', question_type: 'textarea' },
  ],
});

/**
 * `serverUrl` must end with a slash, because the path of the second slide is appended directly.
 */
const slider = (serverUrl: string) => ({
  id: 3,
  pivot: { status: 0 },
  slider_slide: [
    {
      title: 'Välkommen till Vantorel',
      content: '<p>Här bokar du tolk på några sekunder.</p>',
      url: null,
    },
    {
      title: 'Flera tider',
      content: '<p>Föreslå flera tider, så blir det lättare att hitta en tolk.</p>',
      url: `${serverUrl}several-times`,
    },
  ],
});

/**
 * The six fields without a sensible default are required; everything else may be given to override
 * one.
 */
type Start = Pick<Person, 'id' | 'username' | 'name' | 'mobile' | 'gender' | 'dob'> &
  Partial<Person>;

/**
 * `start` is spread last, so whatever the caller sets replaces the default as a whole, nested
 * objects included. The ids of the notification preferences combine user and position: Karin, user
 * 101, gets 10100 to 10105. They stay unique as long as a person has at most 100 templates.
 */
const createPerson = (start: Start, templates: string[]): Person => ({
  type: '',
  email: `${start.username}@example.com`,
  phone: '',
  city: 'Göteborg',
  password: PASSWORD,
  tenants: [1],
  customer_data: null,
  translator_data: null,
  languages: [],
  blacklisted_users: [],
  disallowed_customer_types: [],
  black_listed_municipalities: [],
  customer_notification_types: [],
  translator_notification_setting: null,
  translator_customer_types: [],
  countries: [],
  booking_types: [],
  training_records: [],
  survey: [],
  slider: [],
  preferences: { sendEmail: '1', sendPush: '1', specific_templates: {} },
  user_notification_preference: templates.map((template_name, index) => ({
    id: start.id * 100 + index,
    template: { id: index + 1, template_name },
    send_email: true,
    send_push: true,
    send_fax: false,
    send_sms: false,
    ios_sound_file: null,
    android_sound_file: null,
  })),
  ...start,
});

/**
 * There are two ways to change `customer_data`. Fields in `data` are merged into the defaults,
 * while a `customer_data` in `start` replaces them completely. Astrid uses the second way, so her
 * entry has to list every field, including the id 1103 that would otherwise be computed as 1000
 * plus 103.
 */
export const createCustomer = (start: Start, data: Record<string, unknown> = {}) =>
  createPerson(
    {
      type: CUSTOMER_ROLE_ID,
      customer_data: {
        id: 1000 + start.id,
        department_id: 11,
        customer_type_id: 1,
        address: 'Karl Johansgatan 27, 414 59 Göteborg',
        address_2: 'Ingång från gården',
        city: 'Göteborg',
        photo: null,
        allow_show_invoices: true,
        translator_levels_setting: [],
        ...data,
      },
      customer_notification_types: [{ notification_type: 'fax', enabled: false }],
      booking_types: ['phone', 'physical', 'video', 'video_skype', 'video_physical'].map(
        (booking_type, index) => ({ id: index + 1, booking_type }),
      ),
      ...start,
    },
    customerTemplates,
  );

/**
 * `data` is required here because the interpreter id and the address have no defaults. That id is
 * separate from `start.id`, which is the user id and also goes into `translator_availability`.
 * Interpreters start as not available; Samira's `data` overrides this and makes her available for
 * eight hours from seeding.
 */
export const createInterpreter = (start: Start, data: Record<string, unknown>) =>
  createPerson(
    {
      type: TRANSLATOR_ROLE_ID,
      translator_data: {
        address2: '',
        photo: null,
        schedule_enabled: true,
        is_employee: false,
        availability_switch: true,
        available: false,
        available_until: null,
        translator_availability: { translator_id: start.id },
        accept_single_booking_on_conflicted_times: false,
        accept_group_booking_on_conflicted_times: true,
        accept_longer_booking_on_conflicted_times: false,
        accept_physical_booking_on_conflicted_times: false,
        accept_remote_booking_on_conflicted_times: false,
        ...data,
      },
      translator_notification_setting: {
        notify: true,
        notify_emergency: true,
        notify_nighttime: false,
      },
      training_records: [{ id: start.id, training: { id: 1, name: 'Tolketik', badge_url: null } }],
      ...start,
    },
    interpreterTemplates,
  );

// Interpreters have two ids, as on the real server: Samira is user 201 and interpreter 31.
export const seedPeople = (serverUrl: string): Person[] => [
  createCustomer({
    id: KARIN,
    username: 'karin',
    name: 'Karin Ekström',
    phone: '031-390 06 21',
    mobile: '070-174 06 21',
    gender: 'female',
    dob: '1979-04-12',
    survey: [survey()],
  }),
  createCustomer({
    id: MIKKEL,
    username: 'mikkel',
    name: 'Mikkel Sørensen',
    phone: '031-390 06 22',
    mobile: '070-174 06 22',
    gender: 'male',
    dob: '1985-09-30',
    tenants: [1, 2],
    slider: [slider(serverUrl)],
  }),
  createCustomer({
    id: ASTRID,
    username: 'astrid',
    name: 'Astrid Lindqvist',
    phone: '08-465 004 23',
    mobile: '070-174 06 23',
    gender: 'female',
    dob: '1968-01-21',
    city: 'Stockholm',
    customer_data: {
      id: 1103,
      department_id: 12,
      customer_type_id: 3,
      address: 'Skånegatan 55, 116 37 Stockholm',
      address_2: '',
      city: 'Stockholm',
      photo: null,
      allow_show_invoices: false,
      allow_sms_confirmation: true,
      translator_levels_setting: [],
    },
  }),
  createInterpreter(
    {
      id: SAMIRA,
      username: 'samira',
      name: 'Samira Haddad',
      mobile: '070-174 06 11',
      gender: 'female',
      dob: '1988-02-03',
      languages: [
        { id: 1, language_id: ARABIC, name: 'Arabiska', level: { code: 'certified' } },
        { id: 2, language_id: ENGLISH, name: 'Engelska', level: { code: 'non-certified' } },
      ],
      survey: [survey()],
    },
    {
      id: 31,
      address: 'Linnégatan 42, 413 04 Göteborg',
      city: 'Göteborg',
      available: true,
      available_until: formatDateTime(minutesFromNow(8 * 60)),
    },
  ),
  createInterpreter(
    {
      id: YUSUF,
      username: 'yusuf',
      name: 'Yusuf Warsame',
      mobile: '070-174 06 12',
      gender: 'male',
      dob: '1974-11-21',
      city: 'Stockholm',
      languages: [
        { id: 3, language_id: SOMALI, name: 'Somaliska', level: { code: 'non-certified' } },
      ],
    },
    {
      id: 32,
      address: 'Drottninggatan 71, 111 36 Stockholm',
      city: 'Stockholm',
      is_employee: true,
    },
  ),
];
