import * as Sentry from '@sentry/react-native';

import { type CrashOptions, reporterOptions } from './crashOptions';

/** Starts reporting. Until then the functions below report nothing anywhere. */
export function start(options: CrashOptions): void {
  Sentry.init({
    ...reporterOptions(options),
    // What an iPhone itself reports of a crash passes by them, addresses with their queries.
    enableNetworkBreadcrumbs: false,
  });
}

export function setUser(id: string): void {
  Sentry.setUser({ id });
}

export function setAttributes(attributes: Record<string, string>): void {
  Sentry.setTags(attributes);
}

/** A line that goes with the next report. */
export function log(text: string): void {
  Sentry.addBreadcrumb({ category: 'log', message: text });
}

/** Reports an error that the app lives on after. */
export function recordError(error: unknown): void {
  Sentry.captureException(error);
}
