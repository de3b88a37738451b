/** What is only drawn during a call. */
export { FullScreenCall } from './FullScreenCall';
export { MinimizedBar } from './MinimizedBar';
