import { AppStore } from '@/core/appStore';
import { get } from '@/i18n';

/** Somebody whose bookings are shown. */
export type Colleague = { value: number; label: string };

export const myself = (): Colleague => ({
  value: AppStore.getState().user.userDetails!.id,
  label: get('MY_BOOKING'),
});

/** The first, and how many more. */
export const summaryOf = ([first, ...others]: string[]): string | undefined =>
  others.length ? `${first}, +${others.length}` : first;
