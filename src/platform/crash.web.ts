import { type CrashOptions, reporterOptions } from './crashOptions';

type Reporter = typeof import('./sentryBrowser');

/** A page fetches the reporter beside its work, and only when it is wanted. */
let reporter: Promise<Reporter> | undefined;

async function report(step: (reporter: Reporter) => void): Promise<void> {
  if (!reporter) return;
  try {
    step(await reporter);
  } catch (error) {
    console.warn('The crash reporter could not be loaded', error);
  }
}

export function start(options: CrashOptions): void {
  reporter = import('./sentryBrowser');
  void report(({ init, browserTracingIntegration }) =>
    init({ ...reporterOptions(options), integrations: [browserTracingIntegration()] }),
  );
}

export function setUser(id: string): void {
  void report((sentry) => sentry.setUser({ id }));
}

export function setAttributes(attributes: Record<string, string>): void {
  void report((sentry) => sentry.setTags(attributes));
}

export function log(text: string): void {
  void report((sentry) => sentry.addBreadcrumb({ category: 'log', message: text }));
}

export function recordError(error: unknown): void {
  void report((sentry) => sentry.captureException(error));
}
