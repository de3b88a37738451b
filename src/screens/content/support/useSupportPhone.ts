/*
 * Picks one of two configured contacts by whether the user is a customer.
 */
import { Config } from '@/core/config';
import { useStore } from '@/store/kit';

export const useSupportPhone = () =>
  useStore((state) => state.user.isCustomer) ? Config.CUSTOMER_CONTACT : Config.TRANSLATOR_CONTACT;
