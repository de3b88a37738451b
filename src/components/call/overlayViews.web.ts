import { lazyPart } from '@/app/lazyPart';

// Frames stand before these have come, and with them the pictures of a call.
export const FullScreenCall = lazyPart(
  'FullScreenCall',
) as typeof import('./overlayViews').FullScreenCall;
export const MinimizedBar = lazyPart(
  'MinimizedBar',
  null,
) as typeof import('./overlayViews').MinimizedBar;
