import { CrashReporter } from './crashReporter';

/** Notes for a crash report what was done with a booking. */
export const logAction = (action: string, { id }: { id: number }) =>
  CrashReporter.logScreenWithAction(`${action} - Booking#: ${id}`);
