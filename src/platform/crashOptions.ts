import type { BrowserOptions, Event } from '@sentry/browser';

import { redact } from './redact';

export interface CrashOptions {
  dsn: string;
  environment: string;
  tracesSampleRate: number;
}

/**
 * `sdkProcessingMetadata` is never sent, and refers to large objects of the SDK: don't redact it.
 */
function redactEvent<Report extends Event>({ sdkProcessingMetadata, ...event }: Report): Report {
  return { ...redact(event), sdkProcessingMetadata } as Report;
}

/** Options for Sentry that remove secrets from everything before it is sent. */
export const reporterOptions = (options: CrashOptions) =>
  ({
    ...options,
    beforeSend: redactEvent,
    beforeSendTransaction: redactEvent,
    // Some spans are sent without a transaction, so `beforeSendTransaction` doesn't redact the
    // page's URL in them.
    beforeSendSpan: (span) => redact(span),
    beforeBreadcrumb: (breadcrumb) => redact(breadcrumb),
    // Keep Sentry from adding its tracing headers to the app's requests.
    tracePropagationTargets: [],
  }) satisfies BrowserOptions;
