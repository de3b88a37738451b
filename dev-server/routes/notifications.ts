import { type RequestContext, type Api, ok } from '../api.ts';
import { formatDateTime } from '../clock.ts';
import { HttpError } from '../errors.ts';
import { getById } from '../lists.ts';
import { paginate, sortByQuery } from '../paging.ts';

function findOwnNotifications({ data, me, params }: RequestContext) {
  if (Number(params.user) !== me.id) throw new HttpError(403, 'Not your notifications');
  return data.notifications.filter((each) => each.user_id === me.id);
}

export function addNotificationRoutes(api: Api) {
  api.on(
    'GET',
    '/api/v3/core/users/:user/notifications',
    { query: ['page', 'per_page', 'offset', 'unread_only', 'type'], sort: ['created_at'] },
    (context) => {
      const { query } = context;
      const all = findOwnNotifications(context);
      const unread = all.filter((each) => !each.read_at);
      const { type, unread_only } = query.plain;
      const chosen = (['true', '1'].includes(unread_only) ? unread : all).filter(
        (each) => !type || each.data.notification_type === type,
      );
      const { items, meta } = paginate(sortByQuery(chosen, query), query);
      const count = (list: typeof all, inbox: boolean) =>
        list.filter((each) => each.inbox === inbox).length;
      return ok(
        { notifications: items.map(({ user_id: _user, inbox: _inbox, ...shown }) => shown) },
        {
          meta,
          total_notifications: count(all, false),
          total_inbox_notifications: count(all, true),
          total_unread_notifications: count(unread, false),
          total_unread_inbox_notifications: count(unread, true),
        },
      );
    },
  );

  api.on(
    'PUT',
    '/api/v3/core/notifications/:user/:id',
    { body: ['read_at'], required: ['read_at'] },
    (context) => {
      const id = Number(context.params.id);
      const notification = getById(findOwnNotifications(context), id, 'notification');
      notification.read_at = context.body.read_at;
      api.emit(context.me.id, 'notification.read.single');
      return ok({});
    },
  );

  const markAllAsRead = (inbox: boolean, event: string) => (context: RequestContext) => {
    for (const each of findOwnNotifications(context)) {
      if (each.inbox === inbox) each.read_at ??= formatDateTime(new Date());
    }
    api.emit(context.me.id, event);
    return ok({});
  };
  const path = '/api/v3/core/notifications/markasread/:user';
  api.on('GET', path, { query: ['all'] }, markAllAsRead(false, 'notification.read.all.regular'));
  api.on('GET', `${path}/inboxes`, {}, markAllAsRead(true, 'notification.read.all.inbox'));
}
