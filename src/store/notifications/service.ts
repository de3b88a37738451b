import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { storedAccount } from '../session/profiles';
import type { ListOptions, NotificationList } from './records';

/** How many come with a page. */
export const PAGE = 10;

const ask = async (query: string): Promise<NotificationList> => {
  const { id } = await storedAccount();
  const { data: answer } = await authorised.get(`${ApiEndpoints.notifications(id)}?${query}`);
  const notifications = answer.data?.notifications?.filter(hasFields);
  return notifications ? { ...answer, data: { notifications } } : answer;
};

/** The notifications of the current account. Failures come as the request left them. */
export const NotificationService = {
  getNotifications({ page = 0, unread_only }: ListOptions = {}) {
    const paged = page > 0 ? `&page=${page}` : '';
    const unread = unread_only ? '&unread_only=true' : '';
    return ask(`per_page=${PAGE}&offset=0&sort=-created_at${paged}${unread}`);
  },

  /** The newest of a type alone. */
  getNewest: (type: string) =>
    ask(`per_page=1&offset=0&type=${encodeURIComponent(type)}&sort=-created_at`),

  async updateNotification(id: Id) {
    const account = await storedAccount();
    const path = `${ApiEndpoints.updateNotification(account.id)}/${pathSegment(id)}`;
    return (await authorised.put(path, { read_at: dayjs().format() })).data;
  },

  async markAsReadNotifications() {
    const { id } = await storedAccount();
    return (await authorised.get(`${ApiEndpoints.notificationMarkAsRead(id)}?all=true`)).data;
  },

  async markAsReadInboxes() {
    const { id } = await storedAccount();
    return (await authorised.get(ApiEndpoints.markAsReadMessages(id))).data;
  },
};
