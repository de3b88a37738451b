/*
 * Imitates the service for messages: it lists and opens tickets, marks them as read, takes
 * comments and new tickets, and sends files. All routes get their access from `withInboxKey`, and
 * the user comes from `vt_user_id` in the request or the ticket, never from `me`. Responses wrap
 * their result in `data`, apart from the file itself. New tickets and comments go to the front of
 * their lists, so the newest come first.
 */
import type { RequestContext, Api } from '../api.ts';
import { formatDateTime } from '../clock.ts';
import { type Ticket } from '../data.ts';
import { HttpError } from '../errors.ts';
import { findById, getById, nextId } from '../lists.ts';
import { type RequestSchema } from '../requestSchema.ts';
import { findFile, getFile } from './storage.ts';

/**
 * The route's schema is spread last, so it could replace the access. None of the routes here does
 * that.
 */
const withInboxKey = (schema: RequestSchema = {}): RequestSchema => ({
  access: 'inbox',
  ...schema,
});

const findTicket = ({ data, params }: RequestContext): Ticket =>
  getById(data.tickets, Number(params.id), 'ticket');

/** Checks that the files were uploaded, and returns them in the format of the inbox service. */
function findAttachments(
  { data }: RequestContext,
  attachments: { key: string; extension: string }[] = [],
) {
  // The path is a short display name: a `uuid` that starts with "1a2b3c4d" and the extension "png"
  // give "1a2b3c4d.png".
  return attachments.map(({ key, extension }) => {
    const { uuid } = getFile(data, key);
    return { id: uuid, path: `${uuid.slice(0, 8)}.${extension}` };
  });
}

/** The inbox service: messages between a user and the staff. */
export function addInboxRoutes(api: Api) {
  api.on(
    'GET',
    '/inbox/api/inbox',
    withInboxKey({ query: ['vt_user_id', 'unread', 'all'] }),
    ({ data, query: { plain } }) => {
      // Without this check, a request that lacks the key would match no ticket and look like an
      // empty inbox.
      if (!plain.vt_user_id) throw new HttpError(422, 'Missing query key "vt_user_id"');
      return {
        data: data.tickets.filter(
          (each) =>
            String(each.vt_user_id) === plain.vt_user_id &&
            (!plain.unread || each.unread_reply > 0),
        ),
      };
    },
  );
  api.on('GET', '/inbox/api/inbox/:id', withInboxKey(), (context) => ({
    data: findTicket(context),
  }));

  api.on('PUT', '/inbox/api/tickets/:id', withInboxKey({ body: ['is_read'] }), (context) => {
    const ticket = findTicket(context);
    // The list treats this field as a count and its `unread` filter takes tickets above 0, so 1 is
    // enough to make a ticket unread again. That is also what happens if `is_read` is left out.
    ticket.unread_reply = context.body.is_read ? 0 : 1;
    return { data: ticket };
  });

  api.on(
    'POST',
    '/inbox/api/tickets/:id/comments',
    withInboxKey({ body: ['id', 'body', 'attachments'], required: ['body'] }),
    (context) => {
      const ticket = findTicket(context);
      // The comment is signed with the ticket's user. The `!` relies on every ticket belonging to
      // a known person, which the route for new tickets checks.
      const { name, email } = findById(context.data.people, ticket.vt_user_id)!;
      // The comment is complete before `unshift` runs, so an attachment that can't be found adds
      // nothing to the ticket.
      ticket.comments.unshift({
        id: nextId(ticket.comments),
        body: context.body.body,
        updated_at: formatDateTime(new Date()),
        author: { name, email },
        attachments: findAttachments(context, context.body.attachments),
      });
      ticket.updated_at = formatDateTime(new Date());
      return { data: ticket };
    },
  );

  api.on(
    'POST',
    '/inbox/api/tickets',
    withInboxKey({
      body: ['requester', 'title', 'body', 'vt_user_id', 'booking_issue_id', 'attachments'],
      required: ['title', 'body', 'vt_user_id'],
    }),
    (context) => {
      const { data, body } = context;
      const person = findById(data.people, Number(body.vt_user_id));
      if (!person) throw new HttpError(422, 'Unknown vt_user_id');
      const ticket: Ticket = {
        id: nextId(data.tickets),
        vt_user_id: person.id,
        title: body.title,
        body: body.body,
        created_at: formatDateTime(new Date()),
        updated_at: formatDateTime(new Date()),
        requester: { name: person.name, email: person.email },
        unread_reply: 0,
        deadline_date: null,
        booking_issue: body.booking_issue_id ? { id: body.booking_issue_id, status: 1 } : null,
        comments: [],
      };
      // Only check that the files were uploaded. The response doesn't contain them.
      findAttachments(context, body.attachments);
      data.tickets.unshift(ticket);
      return { data: ticket };
    },
  );

  api.on('GET', '/inbox/file/:id', withInboxKey(), ({ data, params, reply }) => {
    const file = findFile(data, params.id);
    if (!file) throw new HttpError(404, 'Unknown file');
    // Send the content with its stored type through `reply`, because returning the file object
    // would expose the record instead of the content.
    return reply.type(file.type).send(file.content);
  });
}
