import type { RootState } from '@/store';
import type { Booking } from '@/store/bookings/records';
import type { IssueGroups } from '@/store/user/records';

export type SectionKey = 'offers' | 'feedback' | 'report' | 'actions' | 'news';

/** The page from top to bottom: each section, and after the open one what is in it. */
export type Row =
  | {
      kind: 'section';
      id: SectionKey;
      title: string;
      icon: string;
      count: number;
      isLoading: boolean;
      isOpen: boolean;
    }
  | { kind: 'booking'; id: string; booking: Booking }
  | { kind: 'issues'; id: string; issueKey: string; group: IssueGroups[string] }
  | { kind: 'news'; id: 'news list' }
  | { kind: 'nothing'; id: 'nothing'; text: string };

/** What the page shows of the store. */
export const selectTasks = ({ blogs, bookings, user }: RootState) => ({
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
  title: string;
  icon: string;
  isLoading: (tasks: Tasks) => boolean;
  /** What it shows when it is open; one without opens a scene. */
  content?: (tasks: Tasks) => Row[];
  /** How much there is, where that isn't the number of rows. */
  count?: (tasks: Tasks) => number;
  emptyText?: string;
};

const cards = (bookings: Booking[]): Row[] =>
  bookings.map((booking) => ({ kind: 'booking', id: `booking ${booking.id}`, booking }));

const sections: Section[] = [
  {
    id: 'offers',
    title: 'NEW_POTENTIAL_BOOKINGS',
    icon: 'newspaper-outline',
    isLoading: ({ isPotentialFetching }) => isPotentialFetching,
    content: ({ potentialBookings: { emergency, normal } }) => cards([...emergency, ...normal]),
    emptyText: 'NO_BOOKINGS_POTENTIAL',
  },
  {
    id: 'feedback',
    title: 'GIVE_YOUR_FEEDBACK',
    icon: 'star-outline',
    isLoading: ({ isFetchingNeedFeedback }) => isFetchingNeedFeedback,
    content: ({ needFeedback }) => cards(needFeedback),
  },
  {
    id: 'report',
    title: 'BOOKING_TO_REPORT_ON',
    icon: 'create-outline',
    isLoading: ({ isFetchingBookingsToReport }) => isFetchingBookingsToReport,
    count: ({ bookingsToReport }) => bookingsToReport.length,
  },
  {
    id: 'actions',
    title: 'NEED_YOUR_ACTIONS',
    icon: 'alert-circle-outline',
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
    isLoading: ({ isFetchingNews }) => isFetchingNews,
    count: ({ newsCount }) => newsCount,
    content: ({ newsCount }) => (newsCount ? [{ kind: 'news', id: 'news list' }] : []),
    emptyText: 'NO_AVAILABLE_BLOGS',
  },
];

const nothing = (text = 'NO_DATA'): Row[] => [{ kind: 'nothing', id: 'nothing', text }];

/** A section that is loaded for the first time isn't empty yet. */
export const rowsOf = (tasks: Tasks, open: SectionKey | null): Row[] =>
  sections
    .filter(({ id }) => id !== 'offers' || tasks.isTranslator)
    .flatMap(({ id, title, icon, emptyText, ...of }) => {
      const isOpen = id === open;
      const isLoading = of.isLoading(tasks);
      const content = of.content?.(tasks) ?? [];
      const count = of.count?.(tasks) ?? content.length;
      const shown = content.length || isLoading ? content : nothing(emptyText);
      return [
        { kind: 'section', id, title, icon, count, isLoading, isOpen } as const,
        ...(isOpen ? shown : []),
      ];
    });
