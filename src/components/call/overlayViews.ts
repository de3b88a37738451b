/** The views of a running call. */
export { FullScreenCall } from './FullScreenCall';
export { MinimizedBar } from './MinimizedBar';
