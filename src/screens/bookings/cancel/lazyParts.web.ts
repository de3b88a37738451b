import { lazyPart } from '@/app/lazyPart';

// Lazy-loaded: the fields of an order aren't needed to show a list.
export const ConveyCancelForm = lazyPart(
  'ConveyCancelForm',
) as typeof import('./lazyParts').ConveyCancelForm;
