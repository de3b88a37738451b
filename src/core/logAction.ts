import { CrashReporter } from './crashReporter';

/** Logs an action on a booking for crash reports. */
export const logAction = (action: string, { id }: { id: number }) =>
  CrashReporter.logScreenWithAction(`${action} - Booking#: ${id}`);
