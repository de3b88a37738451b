import type { FastifyInstance } from 'fastify';
import { checkBody } from './contract.ts';
import type { Agency } from './index.ts';
import { noticeTypes, pushTypes } from './kinds.ts';

/** The levers for a browser test and for a developer with curl. The agency listens on this machine only. */
export function leversOverHttp(server: FastifyInstance, agency: Agency) {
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
    return { reached: agency.push(user, additionalData ?? agency.pushOf(user, type, booking)) };
  });
  lever('open', ['user'], [], ({ user }) => ({ reached: agency.openPush(user) }));
  lever('notify', ['user', 'type'], ['booking'], ({ user, type, booking }) =>
    agency.notify(user, type, booking),
  );
  lever('advance', ['booking', 'to'], ['user'], ({ booking, to, user }) =>
    agency.advance(booking, to, user),
  );
  lever(
    'write',
    ['user', 'text'],
    ['ticket', 'title', 'deadline'],
    ({ user, text, ...letter }) => ({
      ticket: agency.write(user, text, letter),
    }),
  );
  lever('ask', ['user', 'text'], ['booking', 'deadline'], ({ user, text, ...about }) => ({
    issue: agency.ask(user, text, about),
  }));
  lever('close', ['issue'], [], ({ issue }) => agency.close(issue));
  lever('chat', [], ['text', 'end'], ({ text, end }) => agency.chat(text, end));
  lever('emit', ['user', 'name'], ['data'], ({ user, name, data }) => ({
    reached: agency.emit(Number(user), name, data),
  }));
  lever('maintenance', [], ['fully_closed', 'read_only'], (state) => agency.maintenance(state));
  lever('delay', ['ms'], ['path'], ({ ms, path }) => agency.delay(Number(ms), path));
  lever('fail', ['path', 'status'], ['body', 'times'], ({ path, status, body, times }) =>
    agency.fail(path, Number(status), body, times),
  );
  lever('lose', ['path'], ['times'], ({ path, times }) => agency.lose(path, times));
  lever('reset', [], [], () => agency.reset());

  server.get('/agency/asked', async (request) => {
    const { path } = request.query as { path?: string };
    return agency.asked(path).map((asked) => ({
      ...asked,
      body: Buffer.isBuffer(asked.body) ? `${asked.body.length} bytes` : asked.body,
    }));
  });

  server.get('/agency/types', async () => ({ notify: noticeTypes, push: pushTypes }));

  // What people write to the staff is read here.
  server.get('/agency/letters', async () => agency.data.tickets);

  // Nothing is really mailed; the link for a forgotten password is found here.
  server.get('/agency/mails', async () => agency.data.mails);
}
