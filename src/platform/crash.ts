import * as Sentry from '@sentry/react-native';

import { withoutSecrets } from './secrets';

export interface CrashOptions {
  dsn: string;
  environment: string;
  tracesSampleRate: number;
}

/** Starts reporting. Until then the functions below report nothing anywhere. */
export function start({ dsn, environment, tracesSampleRate }: CrashOptions): void {
  Sentry.init({
    dsn,
    environment,
    tracesSampleRate,
    beforeSend: (event) => withoutSecrets(event),
    beforeSendTransaction: (event) => withoutSecrets(event),
    beforeBreadcrumb: (breadcrumb) => withoutSecrets(breadcrumb),
    // Requests go out exactly as the app made them, without headers for tracing.
    tracePropagationTargets: [],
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
