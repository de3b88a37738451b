/*
 * Turns HTTP requests under `/test/` into calls on the dev server object. The POST routes are
 * built by `addControl`, which has the body's field names checked, runs the control and responds
 * with its result. The GET routes only read: the request log, the known notification types, and
 * the stored messages and mails. The `/test/` prefix matters, because the network controls ignore
 * such URLs; that way a delay or failure set here can't block the request that removes it.
 */
import type { FastifyInstance } from 'fastify';
import type { DevServer } from '../index.ts';
import { notificationTypes, pushTypes } from '../notificationTypes.ts';
import { checkBody } from '../requestSchema.ts';

/** Makes the test controls available for curl. The server only listens on localhost. */
export function addControlRoutes(server: FastifyInstance, devServer: DevServer) {
  const addControl = (
    name: string,
    required: string[],
    optional: string[],
    run: (body: Record<string, any>) => unknown,
  ) =>
    server.post(`/test/${name}`, async (request) => {
      // Controls such as `reset` can be called without a body, which then counts as an empty
      // object.
      const body = (request.body ?? {}) as Record<string, any>;
      checkBody(body, { body: [...required, ...optional], required });
      // A control that returns nothing still gets a JSON response, `{}`.
      return run(body) ?? {};
    });

  // Without `additionalData`, sends sample data for this type of notification.
  addControl('push', ['user'], ['additionalData', 'type', 'booking'], (body) => {
    // `type` and `booking` only have an effect when `additionalData` is missing or null.
    const { user, type, booking, additionalData } = body;
    return {
      reached: devServer.push(user, additionalData ?? devServer.pushDataFor(user, type, booking)),
    };
  });
  addControl('openPush', ['user'], [], ({ user }) => ({ reached: devServer.openPush(user) }));
  addControl('notify', ['user', 'type'], ['booking'], ({ user, type, booking }) =>
    devServer.notify(user, type, booking),
  );
  addControl('advance', ['booking', 'to'], ['user'], ({ booking, to, user }) =>
    devServer.advance(booking, to, user),
  );
  // `options` is whatever remains of the body, so the optional fields need the same names as in
  // `MessageOptions`. A `deadline` of null stays distinct from one that is left out.
  addControl(
    'sendInboxMessage',
    ['user', 'text'],
    ['ticket', 'title', 'deadline'],
    ({ user, text, ...options }) => ({
      ticket: devServer.sendInboxMessage(user, text, options),
    }),
  );
  addControl(
    'askAboutBooking',
    ['user', 'text'],
    ['booking', 'deadline'],
    ({ user, text, ...about }) => ({
      issue: devServer.askAboutBooking(user, text, about),
    }),
  );
  addControl('closeIssue', ['issue'], [], ({ issue }) => devServer.closeIssue(issue));
  addControl('answerChat', [], ['text', 'end'], ({ text, end }) => devServer.answerChat(text, end));
  // Accepts the id as a number or as text: "12" becomes 12.
  addControl('emit', ['user', 'name'], ['data'], ({ user, name, data }) => ({
    reached: devServer.emit(Number(user), name, data),
  }));
  addControl('maintenance', [], ['fully_closed', 'read_only'], (state) =>
    devServer.maintenance(state),
  );
  addControl('delay', ['ms'], ['path'], ({ ms, path }) => devServer.delay(Number(ms), path));
  addControl('respond', ['path', 'body'], ['times'], ({ path, body, times }) =>
    devServer.respond(path, body, times),
  );
  // The status is converted because the network controls compare it strictly with the number 0 to
  // decide whether to close the connection; the text "0" wouldn't match.
  addControl('fail', ['path', 'status'], ['body', 'times'], ({ path, status, body, times }) =>
    devServer.fail(path, Number(status), body, times),
  );
  addControl('dropResponses', ['path'], ['times'], ({ path, times }) =>
    devServer.dropResponses(path, times),
  );
  addControl('reset', [], [], () => devServer.reset());

  server.get('/test/requests', async (request) => {
    const { path } = request.query as { path?: string };
    // Shows a binary body by its size, such as "2048 bytes", instead of listing its bytes as JSON.
    // The entry is copied, so the log keeps the original body.
    return devServer.requests(path).map((logged) => ({
      ...logged,
      body: Buffer.isBuffer(logged.body) ? `${logged.body.length} bytes` : logged.body,
    }));
  });

  server.get('/test/types', async () => ({ notify: notificationTypes, push: pushTypes }));

  server.get('/test/messages', async () => devServer.data.tickets);

  server.get('/test/mails', async () => devServer.data.mails);
}
