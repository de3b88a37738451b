/*
 * Builds the records that surround the seed bookings, such as tickets, issues, feedback,
 * notifications and payrolls. `seedContent` is the entry point and takes the finished bookings,
 * because many records refer to a booking by id. `findCompleted` picks those bookings by user
 * instead of by a fixed id, so the references survive a change to the booking table. Tickets and
 * issues are created before the notifications, which are built from them. Dates are relative to
 * the moment of the call.
 */
import { type Booking, Status } from './booking.ts';
import { formatDate, daysFromToday, minutesFromNow, formatDateTime } from '../clock.ts';
import type { Data, UntypedRecord } from '../data.ts';
import { createNotificationData } from '../notificationTypes.ts';
import { letterFile, reportFile } from './files.ts';
import { KARIN, MIKKEL, SAMIRA, YUSUF } from './people.ts';

/**
 * Without a clock time, the result is ten o'clock on that day, for records whose exact time
 * doesn't matter.
 */
const on = (days: number, clock = '10:00') => formatDateTime(daysFromToday(days, clock));

/**
 * Matches the user as customer or as interpreter and returns the first hit in table order, which
 * need not be the latest booking. Callers read `id` from the result at once, so the table must
 * keep a completed booking for each user passed in here; otherwise seeding throws.
 */
const findCompleted = (bookings: Booking[], userId: number) =>
  bookings.find(
    (each) =>
      each.status_id === Status.completed &&
      [each.customer_id, each.translator_id].includes(userId),
  )!;

/**
 * The order matters: `seedNotifications` makes the first entry the newest and leaves the first
 * three unread. A type moved to the top therefore shows up as unread.
 */
const customerNotifications = [
  'booking.accepted',
  'booking.started.reminder',
  'booking-feedback.reminder',
  'blog.created',
  'booking.late_cancel',
  'translator.update.session',
  'text.translation.cost.notification',
  'booking.expired',
  'ticket.created',
  'booking-issue.customer.report',
  'survey.created',
  'text-translation.completed',
];
const interpreterNotifications = [
  'booking.accepted.by.admin',
  'booking.started.reminder',
  'booking-report-session.reminder',
  'blog.created',
  'feedback.created',
  'booking.cancelled',
  'booking-issue.events.reminder',
  'translator-match-after-customer-changes',
  'text-translation.can.resubmit',
  'booking.not-pickup-warning',
  'text-translation.deadline-reminder',
  'survey.created',
];

/**
 * Covers two states: Karin's ticket has an unread reply and a deadline but no comments, while
 * Samira's has a comment and nothing unread.
 */
const seedTickets = (): Data['tickets'] => [
  {
    id: 9001,
    vt_user_id: KARIN,
    title: 'Faktura för oktober',
    body: '<p>Hej Karin! Stämmer kostnadsstället på senaste fakturan?</p>',
    created_at: on(-1),
    updated_at: on(-1),
    requester: { name: 'Vantorel', email: 'support@example.com' },
    unread_reply: 1,
    deadline_date: on(5, '16:00'),
    booking_issue: null,
    comments: [],
  },
  {
    id: 9002,
    vt_user_id: SAMIRA,
    title: 'Parkering vid tingsrätten',
    body: '<p>Hej! Var kan jag parkera på onsdag?</p>',
    created_at: on(-2),
    updated_at: on(-2),
    requester: { name: 'Samira Haddad', email: 'samira@example.com' },
    unread_reply: 0,
    deadline_date: null,
    booking_issue: null,
    comments: [
      {
        id: 1,
        body: '<p>I garaget under huset. Spara kvittot.</p>',
        updated_at: on(-2, '11:15'),
        author: { name: 'Vantorel', email: 'support@example.com' },
        attachments: [],
      },
    ],
  },
];

/**
 * `booking_issue_id` and the nested `id` must be equal, so both are 800 plus the index. The
 * position in the user list also selects the type: index 2, Karin, gets `booking_problem`, and the
 * two interpreters get `low_feedback`. A change to the order of the users changes who gets which
 * type.
 */
const seedIssues = (bookings: Booking[]): Data['issues'] =>
  [SAMIRA, YUSUF, KARIN].map((user_id, index) => ({
    id: index + 1,
    user_id,
    booking_issue_id: 800 + index,
    comment: 'Kunden skriver att mötet började sent. Vad hände?',
    actions: null,
    booking_issue: {
      id: 800 + index,
      booking_id: findCompleted(bookings, user_id).id,
      solved_at: null,
      created_at: on(0, '08:00'),
      type:
        index === 2
          ? { id: 2, type: 'booking_problem', type_name: 'Booking Problem' }
          : { id: 1, type: 'low_feedback', type_name: 'Low Feedback' },
    },
    assigned_users: [
      { id: user_id, pivot: { actions: 'reply,upload', deadline_date: on(3, '16:00') } },
    ],
  }));

/**
 * Dates are compared as text, which works because both sides have the same format with the year
 * first. A booking from three days ago is not before that day's midnight and stays without
 * feedback; one from four days ago gets it.
 */
function seedFeedback(bookings: Booking[]): Data['feedback'] {
  // The bookings of the last three days have no feedback yet, so that users can give it.
  const reviewed = bookings.filter(
    (each) => each.status_id === Status.completed && each.due < on(-3, '00:00'),
  );
  // The rating varies by position: index 1 gets 4, and indexes 0, 2 and 3 get 5. The assertion on
  // `translator_id` holds as long as every completed row in the booking table names an
  // interpreter.
  return reviewed.map((booking, index) => ({
    id: index + 1,
    booking_id: booking.id,
    rating: index % 3 === 1 ? 4 : 5,
    comment: 'Lugn och tydlig. Tack!',
    review_from_id: booking.customer_id,
    review_to_id: booking.translator_id!,
    is_rejected: 0,
    updated_at: booking.updated_at,
  }));
}

/** Enough notifications for a second page in each user's list. */
function seedNotifications(
  related: Pick<Data, 'bookings' | 'tickets' | 'issues'>,
): Data['notifications'] {
  // The order of the users decides the ids of their notifications: Karin's start at 100, Mikkel's
  // at 200, Samira's at 300 and Yusuf's at 400. A list may have up to 100 types before its ids run
  // into the next user's.
  const typesByUser = new Map([
    [KARIN, customerNotifications],
    [MIKKEL, customerNotifications],
    [SAMIRA, interpreterNotifications],
    [YUSUF, interpreterNotifications],
  ]);
  // Notifications are five hours apart, and those that are read were read five hours after they
  // arrived. Index 3, for example, was created 20 hours ago and read 15 hours ago. `read_at` is
  // null for unread ones.
  return [...typesByUser].flatMap(([user_id, types], userIndex) =>
    types.map((type, index) => ({
      id: (userIndex + 1) * 100 + index,
      user_id,
      inbox: false,
      created_at: formatDateTime(minutesFromNow(-(index + 1) * 300)),
      read_at: index < 3 ? null : formatDateTime(minutesFromNow(-index * 300)),
      data: createNotificationData(related, user_id, type),
    })),
  );
}

/**
 * Gives both interpreters six months of payrolls, the current month included. The ids are 7000 to
 * 7005 for Samira and 7100 to 7105 for Yusuf.
 */
function seedPayrolls(): UntypedRecord[] {
  const now = new Date();
  return [SAMIRA, YUSUF].flatMap((user_id, userIndex) =>
    [0, 1, 2, 3, 4, 5].map((monthsAgo) => {
      // A negative month rolls back into the previous year: in January, three months ago is month
      // -3, which is October. Day 1 exists in every month, so the date can't spill over into the
      // next one, as the 31st could.
      const firstDay = new Date(now.getFullYear(), now.getMonth() - monthsAgo, 1);
      const month = formatDate(firstDay).slice(0, 7);
      // The remainder keeps the salary between 18,400 and 23,599 while it varies by month: three
      // months ago gives 23,593, and four months ago wraps around to 20,124. Only the current
      // month is marked as a preview.
      return {
        id: 7000 + userIndex * 100 + monthsAgo,
        user_id,
        month,
        gross_salary: 18_400 + ((monthsAgo * 1731) % 5200),
        payment_date: `${month}-25`,
        is_daily_preview: monthsAgo === 0 ? 1 : 0,
      };
    }),
  );
}

/**
 * Each item lists just what differs, and the `map` at the end adds the common fields. The id
 * doubles as the age in days, so item 1 is the newest and a new item with a higher id appears
 * older. Title and content are repeated in `blog_contents`, so edit them in the list only.
 */
const seedNews = (): UntypedRecord[] =>
  [
    {
      id: 1,
      tags: ['customer', 'translator'],
      is_critical: false,
      title: 'Nya öppettider i jul',
      content:
        '<p>Kundtjänsten svarar kl. 8–16 mellan helgerna. Akuta bokningar går som vanligt.</p>',
    },
    {
      id: 2,
      tags: ['customer'],
      is_critical: false,
      title: 'Boka flera tider på en gång',
      content: '<p>Föreslå flera tider, så hittar vi en tolk fortare.</p>',
    },
    {
      id: 3,
      tags: ['translator'],
      is_critical: true,
      title: 'Halt väglag i väst',
      critical_message: 'Räkna med längre restid till uppdrag på plats i dag.',
      content: '<p>Räkna med längre restid, och ring kunden om du blir sen.</p>',
    },
  ].map((blog) => ({
    ...blog,
    status: 2,
    blog_contents: [{ title: blog.title, content: blog.content }],
    category: ['Nyheter'],
    feature_image: null,
    author: { id: 1, name: 'Vantorel' },
    created_at: on(-blog.id),
    updated_at: on(-blog.id),
  }));

function seedSchedules(): UntypedRecord[] {
  // Shared by three days of the week, as `dayOff` is by the other four, so an edit here applies to
  // each day that uses the object.
  const workday = {
    active: true,
    day_schedule: [{ start_time: '08:00:00', end_time: '16:00:00', booking_types: ['all'] }],
  };
  const dayOff = { active: false, day_schedule: [] };
  return [
    {
      id: 1,
      translator_id: SAMIRA,
      // The schedule begins in two weeks. Until then, Samira gets offers for any time, because
      // tests order bookings for the next days.
      start_date: formatDate(daysFromToday(14)),
      end_date: formatDate(daysFromToday(75)),
      translatorSchedule: {
        Monday: workday,
        Tuesday: workday,
        Wednesday: dayOff,
        Thursday: workday,
        Friday: dayOff,
        Saturday: dayOff,
        Sunday: dayOff,
      },
    },
  ];
}

/**
 * Needs the complete list of bookings, since expenses, reports and checkins look up a completed
 * one.
 */
export function seedContent(bookings: Booking[]) {
  // Kept in variables because the notifications must refer to the same tickets and issues that are
  // returned.
  const tickets = seedTickets();
  const issues = seedIssues(bookings);
  // `satisfies` checks the names and types against `Data` but keeps the exact type of the result,
  // so the caller knows which parts are present. Note the two kinds of id: the checkin uses
  // Samira's interpreter id 31, while `unavailableTimes` and the schedules use her user id.
  return {
    tickets,
    issues,
    feedback: seedFeedback(bookings),
    notifications: seedNotifications({ bookings, tickets, issues }),
    payrolls: seedPayrolls(),
    expenses: [
      {
        id: 1,
        booking_id: findCompleted(bookings, YUSUF).id,
        status: 'approved',
        type_id: 1,
        amount: '60.00',
        vat_amount: '12.00',
        vat_rate: 0,
        notes: '',
        attachments: [{ id: 1, path: letterFile.key, type: 'pdf' }],
      },
    ],

    reports: [{ id: 1, booking_id: findCompleted(bookings, KARIN).id, path: reportFile.key }],

    checkins: [
      {
        id: 1,
        translator_id: 31,
        booking_id: findCompleted(bookings, SAMIRA).id,
        coordinates: '57.6936,11.9189',
        created_at: on(-2, '08:55'),
      },
    ],
    blogs: seedNews(),
    unavailableTimes: [
      {
        id: 1,
        translator_id: SAMIRA,
        address: '',
        unavailable_from: on(5, '10:00'),
        unavailable_until: on(5, '15:00'),
        description: 'Tandläkare',
        translator_unavailable_booking_types: [{ id: 1, booking_type: 'all' }],
      },
    ],
    schedules: seedSchedules(),
    places: [],
  } satisfies Partial<Data>;
}
