import { lazyPart } from '@/app/lazyPart';

// Lazy-loaded, as most visits have no call.
export const FullScreenCall = lazyPart(
  'FullScreenCall',
) as typeof import('./overlayViews').FullScreenCall;
export const MinimizedBar = lazyPart(
  'MinimizedBar',
  null,
) as typeof import('./overlayViews').MinimizedBar;
