import { later } from '@/app/later';

// Lists stand before this has come, and with it the fields of an order.
export const ConveyCancelForm = later(
  'ConveyCancelForm',
) as typeof import('./opened').ConveyCancelForm;
