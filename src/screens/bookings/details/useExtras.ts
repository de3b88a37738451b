import { useEffect, useState } from 'react';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus } from '@/core/constants';
import { hasFields } from '@/core/hasFields';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { settled } from '@/store/kit/settled';
import { noExtras, type Extras } from './details';

const { pending, assigned, started } = BookingStatus;

/** Whether anything was reported or paid yet. */
const isOver = ({ status_id }: Booking) =>
  ![pending, assigned, started].some((each) => each === status_id);

type Question = () => Promise<Partial<Extras>>;

const questionsAbout = (booking: Booking): Question[] => {
  const { id } = booking;
  const { isCustomer } = AppStore.getState().user;
  const isCostShown = Config.SHOW_COST_OR_EARNING !== 'false';
  return [
    isOver(booking) &&
      (async () => ({
        exepenseSettings: (await BookingApi.expenseSettings(id)).invoices_setting ?? {},
      })),
    async () => ({
      salarySettings: (await BookingApi.salarySettings(id)).salaries_setting ?? null,
    }),
    !isCustomer &&
      isOver(booking) &&
      (async () => {
        const items = await BookingApi.salaryItems(id);
        const fee = items.find(({ type }) => type === 'inconvenience-travel-time-fee');
        return { inconvenienceTime: fee?.quantity ?? null };
      }),
    isCostShown &&
      (async () => {
        const { sum } = await (isCustomer ? BookingApi.invoicePreview : BookingApi.salaryPreview)(
          id,
        );
        return { costingOrEarning: Math.max(0, Number(sum) || 0) };
      }),
    async () => {
      const issueFiles = await BookingApi.bookingIssueFiles(booking);
      return hasFields(issueFiles) ? { issueFiles } : {};
    },
  ].filter((question) => question !== false);
};

/** What comes one after the other within it is shown in one go: rows must not jump at each answer. */
const TOGETHER = 300;

/** What else there is to know about a booking, as it arrives; a part that fails stays out. */
export function useExtras(opened: Booking): Extras {
  const [extras, setExtras] = useState({ ...noExtras, isAwaited: true });
  const [first] = useState(opened);
  useEffect(() => {
    let arrived: Partial<Extras> = {};
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isShown = true;
    const show = () => {
      const found = arrived;
      arrived = {};
      timer = undefined;
      setExtras((known) => ({ ...known, ...found }));
    };
    const questions = questionsAbout(first);
    let open = questions.length;
    for (const question of questions)
      void settled(question)().then((found) => {
        if (!isShown) return;
        if (found.ok) Object.assign(arrived, found.answer);
        open -= 1;
        if (!open) arrived.isAwaited = false;
        timer ??= setTimeout(show, TOGETHER);
      });
    return () => {
      isShown = false;
      clearTimeout(timer);
    };
  }, [first]);
  return extras;
}
