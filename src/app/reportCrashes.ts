import { Config } from '@/core/config';
import { start } from '@/platform/crash';

/** Before anything else, so that a first screen that breaks is reported as well. */
export function reportCrashes() {
  const { GLITCHTIP_DSN: dsn, NODE_ENV: environment } = Config;
  if (dsn && (environment === 'staging' || environment === 'production'))
    start({ dsn, environment, tracesSampleRate: 1 });
}
