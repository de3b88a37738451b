import { lazyPart } from '@/app/lazyPart';

// Lists stand before this has come, and with it the fields of an order.
export const ConveyCancelForm = lazyPart(
  'ConveyCancelForm',
) as typeof import('./lazyParts').ConveyCancelForm;
