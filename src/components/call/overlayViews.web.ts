import { lazyPart } from '@/app/lazyPart';

// Lazy-load these views: most visits have no call.
export const FullScreenCall = lazyPart(
  'FullScreenCall',
) as typeof import('./overlayViews').FullScreenCall;
export const MinimizedBar = lazyPart(
  'MinimizedBar',
  null,
) as typeof import('./overlayViews').MinimizedBar;
