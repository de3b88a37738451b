import type { Form, Option } from '@/components';
import { getInfo, Config } from '@/core/config';
import { AppStore } from '@/core/appStore';
import type { BookingTypeCode } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/fileStorage';
import type { NotificationType, StoredFile, TimeSlot } from '@/store/bookings/records';
import type { Language } from '@/store/languages/service';
import type { Person } from '@/store/translators';
import { noEntries, type Entry } from './entries';
import type { InterpreterPreferences } from './levels';

/**
 * The fields of a booking. Every form that orders, confirms or changes a booking shows some of them
 * and can add its own.
 */
export type OrderFields = {
  /** The source language. */
  languageId: Id | null;
  type: BookingTypeCode;
  /** "YYYY-MM-DD", or "" until the customer has chosen a date. */
  dueDate: string;
  /** "HH:mm" or "HH:mm:ss", or "" until the customer has chosen a time. */
  startTime: string;
  /** The length of the booking in minutes. The end time is calculated from it. */
  duration: number;
  /** Alternatives to `dueDate` and `startTime`, from which the interpreter can choose. */
  time_slots: TimeSlot[];
  /** Null as long as the gender and levels from the customer's profile apply. */
  preferences: InterpreterPreferences | null;
  specificTranslators: Person[];
  specificCourse: Option[];
  selectedCountries: Option<string>[];
  /** If 0, interpreters from the selected countries are only preferred. */
  countries_required: 0 | 1;

  address: string;
  city: string;
  instructions: Entry<'instructions'>[];
  /** One of `VideoProvider`, or "". */
  skypeBookingVideoApp: string;
  videoUrl: string;

  bookerName: Entry<'booker_name'>[];
  reference: Entry<'reference'>[];
  staffName: Entry<'staff_name'>[];
  additionalField: string;
  lma: string;
  client_phone: string;

  message: string;
  /** Files that are already on the server. They belong to this booking, or to the copied one. */
  messageAttachments: StoredFile[];
  /** Files picked on this device. They are uploaded when the form is sent. */
  newFiles: LocalFile[];

  /** How recipients are notified about the booking. Null if there are no recipients. */
  selectedNotificationType: NotificationType['type'] | null;
  emails: Entry<'email'>[];
  fax: string;
  sms: string;

  /** Whether the customer accepts alternatives if no interpreter matches, by `Question` key. */
  answers: Record<string, Answer>;
  selectedRelatedLanguages: Language[];

  /**
   * The values that the confirmation screen has prefilled. The screen may update them until the
   * customer edits them.
   */
  proposed: Partial<OrderFields>;
};

export type Answer = boolean | 'accept_phone_but_prefer_physical';

export type OrderForm<Fields extends OrderFields = OrderFields> = Form<Fields>;

/** Initial values of the fields that saved bookings don't have. */
export const newOrderOnlyFields = {
  specificTranslators: [],
  specificCourse: [],
  lma: '',
  client_phone: '',
  newFiles: [],
  answers: {},
  selectedRelatedLanguages: [],
  proposed: {},
} satisfies Partial<OrderFields>;

export const emptyOrder: OrderFields = {
  ...newOrderOnlyFields,
  languageId: null,
  type: 'phone',
  dueDate: '',
  startTime: '',
  duration: 0,
  time_slots: [],
  preferences: null,
  selectedCountries: [],
  countries_required: 0,
  address: '',
  city: '',
  instructions: noEntries,
  skypeBookingVideoApp: '',
  videoUrl: '',
  bookerName: noEntries,
  reference: noEntries,
  staffName: noEntries,
  additionalField: '',
  message: '',
  messageAttachments: [],
  selectedNotificationType: null,
  emails: noEntries,
  fax: '',
  sms: '',
};

export const targetLanguageId = () =>
  getInfo('MULTI_TENANCY')
    ? AppStore.getState().user.tenant.default_to_language_id
    : Config.TO_LANGUAGE_ID;

export const trueKeys = (flags: Record<string, boolean>) =>
  Object.keys(flags).filter((field) => flags[field]);
