import type { FastifyInstance } from 'fastify';
import { checkBody } from './requestSchema.ts';
import type { DevServer } from './index.ts';
import { noticeTypes, pushTypes } from './notificationTypes.ts';

/** The levers for a browser test and for a developer with curl. The agency listens on this machine only. */
export function testControlsOverHttp(server: FastifyInstance, devServer: DevServer) {
  const lever = (
    name: string,
    required: string[],
    optional: string[],
    pull: (body: Record<string, any>) => unknown,
  ) =>
    server.post(`/agency/${name}`, async (request) => {
      const body = (request.body ?? {}) as Record<string, any>;
      checkBody(body, { body: [...required, ...optional], required });
      return pull(body) ?? {};
    });

  // Either a notification as it stands, or a type that is filled with what fits.
  lever('push', ['user'], ['additionalData', 'type', 'booking'], (body) => {
    const { user, type, booking, additionalData } = body;
    return {
      reached: devServer.push(user, additionalData ?? devServer.pushOf(user, type, booking)),
    };
  });
  lever('open', ['user'], [], ({ user }) => ({ reached: devServer.openPush(user) }));
  lever('notify', ['user', 'type'], ['booking'], ({ user, type, booking }) =>
    devServer.notify(user, type, booking),
  );
  lever('advance', ['booking', 'to'], ['user'], ({ booking, to, user }) =>
    devServer.advance(booking, to, user),
  );
  lever(
    'write',
    ['user', 'text'],
    ['ticket', 'title', 'deadline'],
    ({ user, text, ...letter }) => ({
      ticket: devServer.write(user, text, letter),
    }),
  );
  lever('ask', ['user', 'text'], ['booking', 'deadline'], ({ user, text, ...about }) => ({
    issue: devServer.ask(user, text, about),
  }));
  lever('close', ['issue'], [], ({ issue }) => devServer.close(issue));
  lever('chat', [], ['text', 'end'], ({ text, end }) => devServer.chat(text, end));
  lever('emit', ['user', 'name'], ['data'], ({ user, name, data }) => ({
    reached: devServer.emit(Number(user), name, data),
  }));
  lever('maintenance', [], ['fully_closed', 'read_only'], (state) => devServer.maintenance(state));
  lever('delay', ['ms'], ['path'], ({ ms, path }) => devServer.delay(Number(ms), path));
  lever('fail', ['path', 'status'], ['body', 'times'], ({ path, status, body, times }) =>
    devServer.fail(path, Number(status), body, times),
  );
  lever('lose', ['path'], ['times'], ({ path, times }) => devServer.dropResponses(path, times));
  lever('reset', [], [], () => devServer.reset());

  server.get('/agency/asked', async (request) => {
    const { path } = request.query as { path?: string };
    return devServer.requests(path).map((asked) => ({
      ...asked,
      body: Buffer.isBuffer(asked.body) ? `${asked.body.length} bytes` : asked.body,
    }));
  });

  server.get('/agency/types', async () => ({ notify: noticeTypes, push: pushTypes }));

  // What people write to the staff is read here.
  server.get('/agency/letters', async () => devServer.data.tickets);

  // Nothing is really mailed; the link for a forgotten password is found here.
  server.get('/agency/mails', async () => devServer.data.mails);
}
