/** On the web, `overlayViews.web.ts` loads these views in a chunk of their own. */
export { FullScreenCall } from './FullScreenCall';
export { MinimizedBar } from './MinimizedBar';
