import type { BrowserOptions, Event } from '@sentry/browser';

import { redact } from './redact';

export interface CrashOptions {
  dsn: string;
  environment: string;
  tracesSampleRate: number;
}

/** The reporter's own notes on an event are not sent, and lead to all it knows. */
function cleaned<Report extends Event>({ sdkProcessingMetadata, ...event }: Report): Report {
  return { ...redact(event), sdkProcessingMetadata } as Report;
}

/** How reports are made: nothing leaves the device before its secrets are taken out. */
export const reporterOptions = (options: CrashOptions) =>
  ({
    ...options,
    beforeSend: cleaned,
    beforeSendTransaction: cleaned,
    // Some go out by themselves, with the address by which the page was opened.
    beforeSendSpan: (span) => redact(span),
    beforeBreadcrumb: (breadcrumb) => redact(breadcrumb),
    // Requests go out exactly as the app made them, without headers for tracing.
    tracePropagationTargets: [],
  }) satisfies BrowserOptions;
