/*
 * Runs the real Sentry SDK with the app's options and a transport that keeps the envelopes in
 * memory, then searches these for a name and a token.
 */
import { init, startInactiveSpan } from '@sentry/browser';
import { reporterOptions } from './crashOptions';

test('removes names and tokens from performance data that is sent without a transaction', async () => {
  const sent: string[] = [];
  const send = async (envelope: unknown) => {
    sent.push(JSON.stringify(envelope));
    return {};
  };
  init({
    ...reporterOptions({
      dsn: 'https://key@crashes.example/1',
      environment: '',
      tracesSampleRate: 1,
    }),
    defaultIntegrations: false,
    transport: () => ({ send, flush: async () => true }),
  });
  // A standalone span is sent by itself when it ends, so `beforeSendSpan` has to redact it.
  startInactiveSpan({
    name: 'div.row[aria-label="Patient, Anna Ek"]',
    attributes: { transaction: '/login-as/abc123', 'sentry.source': 'url' },
    experimental: { standalone: true },
  }).end();
  expect(sent.join()).toContain('"transaction":"/login-as/…"');
  expect(sent.join()).not.toMatch(/Anna|abc123/);
});
