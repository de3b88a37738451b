import type { ActionType } from '@/core/actionTypes';
import type { TextKey } from '@/i18n';
import type { RootState } from '@/core/appStore';
import type { Booking } from '@/store/bookings/records';
import type { IssueGroups } from '@/store/user/records';

export type SectionKey = 'offers' | 'feedback' | 'report' | 'actions' | 'news';

/** The page from top to bottom: each section, and after the open one what is in it. */
export type Row =
  | {
      kind: 'section';
      id: SectionKey;
      title: TextKey;
      icon: string;
      /** Missing where it couldn't be loaded. */
      count?: number;
      isLoading: boolean;
      isOpen: boolean;
    }
  | { kind: 'booking'; id: string; booking: Booking }
  | { kind: 'issues'; id: string; issueKey: string; group: IssueGroups[string] }
  | { kind: 'news'; id: 'news list' }
  | { kind: 'nothing'; id: 'nothing'; text: TextKey };

/** What the page shows of the store. */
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
  /** What brings it. */
  load: ActionType;
  isLoading: (tasks: Tasks) => boolean;
  /** What it shows when it is open; one without opens a scene. */
  content?: (tasks: Tasks) => Row[];
  /** How much there is, where that isn't the number of rows. */
  count?: (tasks: Tasks) => number;
  emptyText?: TextKey;
};

const cards = (bookings: Booking[]): Row[] =>
  bookings.map((booking) => ({ kind: 'booking', id: `booking ${booking.id}`, booking }));

const sections: Section[] = [
  {
    id: 'offers',
    title: 'NEW_POTENTIAL_BOOKINGS',
    icon: 'newspaper-outline',
    load: 'BOOKING_GET_POTENTIAL_BOOKING',
    isLoading: ({ isPotentialFetching }) => isPotentialFetching,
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
    count: ({ bookingsToReport }) => bookingsToReport.length,
  },
  {
    id: 'actions',
    title: 'NEED_YOUR_ACTIONS',
    icon: 'alert-circle-outline',
    load: 'USER_GET_MY_ISSUES',
    isLoading: ({ isFetchingMyIssues }) => isFetchingMyIssues,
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
    content: ({ newsCount }) => (newsCount ? [{ kind: 'news', id: 'news list' }] : []),
    emptyText: 'NO_AVAILABLE_BLOGS',
  },
];

const nothing = (text: TextKey = 'NO_DATA'): Row[] => [{ kind: 'nothing', id: 'nothing', text }];

/** Whether any part of the page couldn't be loaded. */
export const hasFailed = ({ failed }: Tasks) => sections.some(({ load }) => load in failed);

/** A section that is loaded for the first time isn't empty yet, and one that couldn't be loaded never is. */
export const rowsOf = (tasks: Tasks, open: SectionKey | null): Row[] =>
  sections
    .filter(({ id }) => id !== 'offers' || tasks.isTranslator)
    .flatMap(({ id, title, icon, load, emptyText, ...of }) => {
      const isOpen = id === open;
      const isLoading = of.isLoading(tasks);
      const content = of.content?.(tasks) ?? [];
      const isMissing = load in tasks.failed;
      const count = (of.count?.(tasks) ?? content.length) || (isMissing ? undefined : 0);
      const empty = nothing(isMissing ? 'NETWORK_ERROR' : emptyText);
      const shown = content.length || isLoading ? content : empty;
      return [
        { kind: 'section', id, title, icon, count, isLoading, isOpen } as const,
        ...(isOpen ? shown : []),
      ];
    });
