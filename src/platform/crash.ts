import * as Sentry from '@sentry/react-native';

import { type CrashOptions, reporterOptions } from './crashOptions';

/** Starts the crash reporter. Before this, the functions below do nothing. */
export function start(options: CrashOptions): void {
  Sentry.init({
    ...reporterOptions(options),
    // Keep Sentry's iOS SDK from recording requests: it skips `beforeBreadcrumb`, which removes the
    // queries from URLs. The JavaScript SDK records them already.
    enableNetworkBreadcrumbs: false,
  });
}

export function setUser(id: string): void {
  Sentry.setUser({ id });
}

export function setAttributes(attributes: Record<string, string>): void {
  Sentry.setTags(attributes);
}

/** Adds a line of text to the next crash report. */
export function log(text: string): void {
  Sentry.addBreadcrumb({ category: 'log', message: text });
}

export function recordError(error: unknown): void {
  Sentry.captureException(error);
}
