/*
 * Passes errors and their context to Sentry in browsers. `start` stores the promise of the SDK,
 * and the other functions wait for it in `whenLoaded`. Calls made during loading therefore run
 * after `init`, in their original order, while calls made before `start` are dropped.
 */
import { type CrashOptions, reporterOptions } from './crashOptions';

type Reporter = typeof import('./sentryBrowser');

/** Sentry is lazy-loaded, and only if crash reports are enabled. */
let reporter: Promise<Reporter> | undefined;

/**
 * Callers can discard the promise, as the catch covers both a failed download and an error thrown
 * by the callback.
 */
async function whenLoaded(callback: (reporter: Reporter) => void): Promise<void> {
  if (!reporter) return;
  try {
    callback(await reporter);
  } catch (error) {
    console.warn('The crash reporter could not be loaded', error);
  }
}

export function start(options: CrashOptions): void {
  reporter = import('./sentryBrowser');
  void whenLoaded(({ init, browserTracingIntegration }) =>
    init({ ...reporterOptions(options), integrations: [browserTracingIntegration()] }),
  );
}

export function setUser(id: string): void {
  void whenLoaded((sentry) => sentry.setUser({ id }));
}

export function setAttributes(attributes: Record<string, string>): void {
  void whenLoaded((sentry) => sentry.setTags(attributes));
}

export function log(text: string): void {
  void whenLoaded((sentry) => sentry.addBreadcrumb({ category: 'log', message: text }));
}

export function recordError(error: unknown): void {
  void whenLoaded((sentry) => sentry.captureException(error));
}
