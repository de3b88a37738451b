import type { Event, ReactNativeOptions } from '@sentry/react-native';

import { withoutSecrets } from './secrets';

export interface CrashOptions {
  dsn: string;
  environment: string;
  tracesSampleRate: number;
}

/** The reporter's own notes on an event are not sent, and lead to all it knows. */
function cleaned<Report extends Event>({ sdkProcessingMetadata, ...event }: Report): Report {
  return { ...withoutSecrets(event), sdkProcessingMetadata } as Report;
}

/** How reports are made: nothing leaves the device before its secrets are taken out. */
export function reporterOptions(options: CrashOptions): ReactNativeOptions {
  return {
    ...options,
    beforeSend: cleaned,
    beforeSendTransaction: cleaned,
    beforeBreadcrumb: (breadcrumb) => withoutSecrets(breadcrumb),
    // What an iPhone itself reports of a crash passes by all of the above, addresses with their queries.
    enableNetworkBreadcrumbs: false,
    // Requests go out exactly as the app made them, without headers for tracing.
    tracePropagationTargets: [],
  };
}
