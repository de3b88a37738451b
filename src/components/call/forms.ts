/** What is only drawn during a call. */
export { FullForm } from './FullForm';
export { MinimizedBar } from './MinimizedBar';
