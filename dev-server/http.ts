import type { FastifyInstance, FastifyRequest } from 'fastify';
import { HttpError } from './errors.ts';

const HEADERS = 'authorization, content-type, token, x-goog-api-key, sentry-trace, baggage';

/** Allows requests from web apps on localhost, on any port. */
export function enableCors(server: FastifyInstance) {
  server.addHook('onRequest', async (request, reply) => {
    const { origin } = request.headers;
    if (!origin || !/^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(origin)) return;
    // Set the headers on `reply.raw`: event streams are written to it directly, without the headers
    // of Fastify's `reply`.
    reply.raw.setHeader('Access-Control-Allow-Origin', origin);
    reply.raw.setHeader('Vary', 'Origin');
    if (request.method !== 'OPTIONS') return;
    reply.raw.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, DELETE');
    reply.raw.setHeader('Access-Control-Allow-Headers', HEADERS);
    return reply.code(204).send();
  });
}

/** Parses JSON and forms. Uploaded files stay buffers, other content types are rejected. */
export function addBodyParsers(server: FastifyInstance) {
  server.removeAllContentTypeParsers();
  server.addContentTypeParser(
    '*',
    { parseAs: 'buffer' },
    async (request: FastifyRequest, body: Buffer) => {
      const type = request.headers['content-type'] ?? '';
      // Keep uploaded files as they are, even if they contain JSON.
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
        const response = new Response(new Uint8Array(body), { headers: { 'content-type': type } });
        // Cast the type: TypeScript uses React Native's `FormData` here, which has no iterator.
        const form = (await response.formData()) as unknown as Iterable<[string, unknown]>;
        return Object.fromEntries(form);
      }
      // Reject other content types: the routes would otherwise get an empty body and ignore what
      // was sent.
      if (body.length) throw new HttpError(415, `Neither JSON nor a form: "${type}"`);
      return {};
    },
  );
}
