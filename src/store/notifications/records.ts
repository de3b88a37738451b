/** What happened, as the back-end keeps it for the user. */
export type Notification = {
  id: number;
  /** Null until it was read. */
  read_at: string | null;
  created_at: string;
  /** Its type, with the ids of what it is about. */
  data: { notification_type: string; [field: string]: any } | null;
  [field: string]: any;
};

export type Paging = { pagination: { total: number; current_page: number; total_pages: number } };

/** An answer about notifications; the counts are those of all, whatever the list was asked for. */
export type NotificationList = {
  data?: { notifications?: Notification[] };
  total_unread_notifications?: number;
  total_unread_inbox_notifications?: number;
  total_notifications?: number;
  total_inbox_notifications?: number;
  meta?: Paging | null;
};

/** A list without `page` replaces the held one; with it, the page is added to that. */
export type ListOptions = {
  page?: number;
  unread_only?: boolean;
  /** Instead of the others: the list as it was last asked for, with as many pages as it has by now. */
  again?: boolean;
};
