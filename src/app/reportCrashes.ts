import { Config } from '@/core/config';
import { start } from '@/platform/crash';

/**
 * Starts the crash reports. Call it first, so that a crash of the first screen is reported as well.
 */
export function reportCrashes() {
  const { GLITCHTIP_DSN: dsn, NODE_ENV: environment } = Config;
  if (dsn && (environment === 'staging' || environment === 'production'))
    start({ dsn, environment, tracesSampleRate: 1 });
}
