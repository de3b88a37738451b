import { AppStore } from '@/core/appStore';
import { dayjs } from '@/core/dates';
import { ApiEndpoints, pathSegment } from '@/core/endpoints';
import { authorised } from '../authorised';
import { storedAccount } from '../user/services/storedAccount';
import type { ListOptions, NotificationList } from './records';

const held = () => AppStore.getState().notifications.notifications;

const ask = async (query: string): Promise<NotificationList> => {
  const { id } = await storedAccount();
  return (await authorised.get(`${ApiEndpoints.notifications(id)}?${query}`)).data;
};

const listOf = async ({ page = 0, unread_only }: ListOptions): Promise<NotificationList> => {
  const paged = page > 0 ? `&page=${page}` : '';
  const unread = unread_only ? '&unread_only=true' : '';
  const answer = await ask(`per_page=10&offset=0&sort=-created_at${paged}${unread}`);
  const notifications = answer.data?.notifications;
  const before = page > 0 ? held() : [];
  if (!notifications) return { data: { notifications: before } };
  return { ...answer, data: { ...answer.data, notifications: [...before, ...notifications] } };
};

/** The newest of a type in front of what is held. Its answer's paging is not that of the list. */
const newestOf = async (type: string): Promise<NotificationList> => {
  const kind = encodeURIComponent(type);
  const answer = await ask(`per_page=1&offset=0&type=${kind}&sort=-created_at`);
  const { data, meta: _meta, ...totals } = answer;
  return { ...totals, data: { notifications: [...(data?.notifications ?? []), ...held()] } };
};

/** The notifications of the current account. Failures come as the request left them. */
export const NotificationService = {
  /** Takes what to list, or the one type of which the newest is wanted. */
  getNotifications: (wanted: ListOptions | string = {}) =>
    typeof wanted === 'string' ? newestOf(wanted) : listOf(wanted),

  async updateNotification(id: number | string) {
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
