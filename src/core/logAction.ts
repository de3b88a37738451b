/*
 * Logs an action together with its booking, for example "Cancel - Booking#: 5".
 */
import { CrashReporter } from './crashReporter';

export const logAction = (action: string, { id }: { id: number }) =>
  CrashReporter.logScreenWithAction(`${action} - Booking#: ${id}`);
