/*
 * Turns the store's state into the flat list of rows that the dashboard renders. A table describes
 * each section: its texts, the action that loads it, and functions that read its content from the
 * result of `selectTasks`. `rowsOf` goes through the table, emits a heading per section and adds
 * content below the open one. Nothing here loads data or keeps state, so the same tasks and open
 * key give the same rows.
 */
import type { ActionType } from '@/core/actionTypes';
import type { TextKey } from '@/i18n';
import type { RootState } from '@/core/appStore';
import type { Booking } from '@/store/bookings/records';
import type { IssueGroups } from '@/store/user/records';

/**
 * These keys also serve as ids of the heading rows, and the screen stores one of them as the open
 * section.
 */
export type SectionKey = 'offers' | 'feedback' | 'report' | 'actions' | 'news';

/** A row of the dashboard: the heading of a section, or part of the open section's content. */
export type Row =
  | {
      kind: 'section';
      id: SectionKey;
      title: TextKey;
      icon: string;
      /** The number of entries in the section. Undefined if they couldn't be loaded. */
      count?: number;
      isLoading: boolean;
      isOpen: boolean;
    }
  | { kind: 'booking'; id: string; booking: Booking }
  | { kind: 'issues'; id: string; issueKey: string; group: IssueGroups[string] }
  | { kind: 'news'; id: 'news list' }
  | { kind: 'empty'; id: 'empty'; text: TextKey };

/**
 * Collects what the section table needs, so the screen reads the store once. `newsCount` is the
 * total over all pages, not the number of items loaded so far, and is 0 until the first page
 * arrives.
 */
export const selectTasks = ({ blogs, bookings, loads, user }: RootState) => ({
  failed: loads.failed,
  isTranslator: user.isTranslator,
  potentialBookings: bookings.potentialBookings,
  isPotentialFetching: bookings.isPotentialFetching,
  needFeedback: bookings.needFeedback,
  isFetchingNeedFeedback: bookings.isFetchingNeedFeedback,
  bookingsToReport: bookings.bookingsToReport,
  isFetchingBookingsToReport: bookings.isFetchingBookingsToReport,
  myIssues: user.myIssues,
  isFetchingMyIssues: user.isFetchingMyIssues,
  newsCount: blogs.blogs.meta?.pagination.total ?? 0,
  isFetchingNews: blogs.loading,
});

type Tasks = ReturnType<typeof selectTasks>;

type Section = {
  id: SectionKey;
  title: TextKey;
  icon: string;
  /**
   * The action type under which a failed load is recorded in `failed`. It must match the action
   * that fills the section, or a failure would look like an empty list.
   */
  load: ActionType;
  isLoading: (tasks: Tasks) => boolean;
  /** The rows of the open section. A section without `content` opens its own screen. */
  content?: (tasks: Tasks) => Row[];
  /** The number in the heading. By default, the number of rows. */
  count?: (tasks: Tasks) => number;
  emptyText?: TextKey;
};

/**
 * The prefix keeps row ids distinct: "booking 12" can't be confused with a section's id or an
 * issues row.
 */
const cards = (bookings: Booking[]): Row[] =>
  bookings.map((booking) => ({ kind: 'booking', id: `booking ${booking.id}`, booking }));

/**
 * The order of this table is the order on the screen.
 */
const sections: Section[] = [
  {
    id: 'offers',
    title: 'NEW_POTENTIAL_BOOKINGS',
    icon: 'newspaper-outline',
    load: 'BOOKING_GET_POTENTIAL_BOOKING',
    isLoading: ({ isPotentialFetching }) => isPotentialFetching,
    // Emergency offers come first. The heading counts both lists: 1 emergency and 3 normal offers
    // give 4.
    content: ({ potentialBookings: { emergency, normal } }) => cards([...emergency, ...normal]),
    emptyText: 'NO_BOOKINGS_POTENTIAL',
  },
  {
    id: 'feedback',
    title: 'GIVE_YOUR_FEEDBACK',
    icon: 'star-outline',
    load: 'BOOKING_GET_NEED_FEEDBACK',
    isLoading: ({ isFetchingNeedFeedback }) => isFetchingNeedFeedback,
    content: ({ needFeedback }) => cards(needFeedback),
  },
  {
    id: 'report',
    title: 'BOOKING_TO_REPORT_ON',
    icon: 'create-outline',
    load: 'BOOKING_GET_BOOKINGS_TO_REPORT',
    isLoading: ({ isFetchingBookingsToReport }) => isFetchingBookingsToReport,
    // Needed because this section has no `content` whose rows could be counted; without it the
    // heading would show 0.
    count: ({ bookingsToReport }) => bookingsToReport.length,
  },
  {
    id: 'actions',
    title: 'NEED_YOUR_ACTIONS',
    icon: 'alert-circle-outline',
    load: 'USER_GET_MY_ISSUES',
    isLoading: ({ isFetchingMyIssues }) => isFetchingMyIssues,
    // One row per type of issue, so the heading counts types, not single issues: two types with
    // five issues each give 2.
    content: ({ myIssues }) =>
      Object.entries(myIssues).map(([issueKey, group]) => ({
        kind: 'issues',
        id: `issues ${issueKey}`,
        issueKey,
        group,
      })),
  },
  {
    id: 'news',
    title: 'MESSAGES_AND_UPDATES',
    icon: 'megaphone-outline',
    load: 'BLOG_GET_BLOGS',
    isLoading: ({ isFetchingNews }) => isFetchingNews,
    count: ({ newsCount }) => newsCount,
    // The whole news list is a single row, so `count` supplies the real number. Without news there
    // is no row, which lets `rowsOf` add the empty text.
    content: ({ newsCount }) => (newsCount ? [{ kind: 'news', id: 'news list' }] : []),
    emptyText: 'NO_AVAILABLE_BLOGS',
  },
];

const emptyRow = (text: TextKey = 'NO_DATA'): Row => ({ kind: 'empty', id: 'empty', text });

/**
 * One failed load is enough for the message of the whole screen, even if its section is closed.
 */
export const hasFailed = ({ failed }: Tasks) => sections.some(({ load }) => load in failed);

export const rowsOf = (tasks: Tasks, open: SectionKey | null): Row[] =>
  sections
    .filter(({ id }) => id !== 'offers' || tasks.isTranslator)
    .flatMap((section) => {
      const { id, title, icon } = section;
      const isOpen = id === open;
      const isLoading = section.isLoading(tasks);
      // Tests for the key, not its value: an entry in `failed` counts whatever it holds.
      const isMissing = section.load in tasks.failed;
      const content = section.content?.(tasks) ?? [];
      const total = section.count?.(tasks) ?? content.length;
      // A failed load hides the count only if there is nothing to show. With a failure, 0 becomes
      // undefined, but 3 entries from an earlier load or the device stay 3. Without a failure, 0
      // stays 0.
      const count = total === 0 && isMissing ? undefined : total;
      const heading = { kind: 'section', id, title, icon, count, isLoading, isOpen } as const;
      if (!isOpen) return [heading];
      // While an open section is loading without content, only its heading is shown, so the empty
      // text doesn't appear before the answer is known.
      if (content.length || isLoading) return [heading, ...content];
      // Feedback has no `emptyText`, so undefined is passed and the default of `emptyRow`,
      // NO_DATA, applies.
      return [heading, emptyRow(isMissing ? 'NETWORK_ERROR' : section.emptyText)];
    });
