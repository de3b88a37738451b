import { useEffect, useEffectEvent, useState } from 'react';
import { getInfo } from '@/core/appHelpers';
import { isSameOrder } from '@/store/bookings/isSameOrder';
import { useStore } from '@/store/kit/useStore';
import { createForm } from '../parts/formRecord';
import {
  newOrder,
  usualLevels,
  type Kind,
  type OrderFields,
  type OrderFormRecord,
  type Prefills,
} from './fields';
import { useSubmit } from './useSubmit';

const nothing: Prefills = {};
const noLevels: number[] = [];

/** Whom the customer usually asks for, from when that is known until they choose others. */
function useUsualLevels(form: OrderFormRecord, prefills: Prefills) {
  const levels = useStore((state) => state.translators.translatorLevels);
  const setting: number[] =
    useStore((state) => state.user.userDetails?.customer_data?.translator_levels_setting) ??
    noLevels;
  const isOffered = getInfo('BOOK_SPECIFIC_LEVEL');
  useEffect(() => {
    const isCopy = !!(prefills.gender || prefills.translatorLevels);
    if (isOffered || isCopy) form.set({ usualLevels: usualLevels(prefills, levels, setting) });
  }, [form, isOffered, prefills, levels, setting]);
}

/** Calls back when the form's order was placed: the next one starts anew. */
function useWhenPlaced(form: OrderFormRecord, startAnew: () => void) {
  const placed = useStore((state) => state.bookings.createBookingResult);
  const compare = useEffectEvent(() => {
    const { sent, selectedLanguage } = form.get();
    // Whoever went back while it was on its way may have begun the next one.
    const isNext = selectedLanguage?.id !== placed?.from_language_id;
    if (placed && isSameOrder(placed, sent) && !isNext) startAnew();
  });
  useEffect(() => compare(), [placed]);
}

/** A form that lasts as long as the screen, and the way on from it. */
export function useOrder(
  kind: Kind | null,
  /** What every new one starts with. */
  usual: Partial<OrderFields> = {},
  prefills: Prefills = nothing,
) {
  const [form] = useState(() => createForm({ ...newOrder(kind, prefills), ...usual }));
  const startAnew = () =>
    form.set({ ...newOrder(kind), ...usual, usualLevels: form.get().usualLevels });
  const renew = () => {
    const { kind: same, isSameTranslator } = form.get();
    startAnew();
    form.set({ kind: same, isSameTranslator });
  };
  useUsualLevels(form, prefills);
  useWhenPlaced(form, startAnew);
  const submit = useSubmit(form, { prefills, renew, startAnew });
  return { form, submit };
}
