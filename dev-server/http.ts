import type { FastifyInstance, FastifyRequest } from 'fastify';
import { HttpError } from './requestSchema.ts';

const HEADERS = 'authorization, content-type, token, x-goog-api-key, sentry-trace, baggage';

/** Lets the app in a browser on this machine ask, from whatever port it is served. */
export function enableCors(server: FastifyInstance) {
  server.addHook('onRequest', async (request, reply) => {
    const { origin } = request.headers;
    if (!origin || !/^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(origin)) return;
    // Set on the raw answer, so that event streams carry them as well.
    reply.raw.setHeader('Access-Control-Allow-Origin', origin);
    reply.raw.setHeader('Vary', 'Origin');
    if (request.method !== 'OPTIONS') return;
    reply.raw.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, DELETE');
    reply.raw.setHeader('Access-Control-Allow-Headers', HEADERS);
    return reply.code(204).send();
  });
}

/** JSON and forms become records, an uploaded file stays the bytes that were sent; nothing else is taken. */
export function addBodyParsers(server: FastifyInstance) {
  server.removeAllContentTypeParsers();
  server.addContentTypeParser(
    '*',
    { parseAs: 'buffer' },
    async (request: FastifyRequest, body: Buffer) => {
      const type = request.headers['content-type'] ?? '';
      // An uploaded file is a file, also when it holds JSON.
      if (request.url.startsWith('/storage/')) return body;
      if (type.startsWith('application/json')) {
        if (!body.length) return {};
        try {
          return JSON.parse(String(body));
        } catch {
          throw new HttpError(400, 'The body is not JSON');
        }
      }
      if (/^(multipart\/form-data|application\/x-www-form-urlencoded)/.test(type)) {
        const answer = new Response(new Uint8Array(body), { headers: { 'content-type': type } });
        // React Native's types of FormData, which hold here as well, know no entries.
        const form = (await answer.formData()) as unknown as Iterable<[string, unknown]>;
        return Object.fromEntries(form);
      }
      // Unread, it would slip past the contract.
      if (body.length) throw new HttpError(415, `Neither JSON nor a form: "${type}"`);
      return {};
    },
  );
}
