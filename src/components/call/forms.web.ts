import { later } from '@/app/later';

// Frames stand before these have come, and with them the pictures of a call.
export const FullForm = later('FullForm') as typeof import('./forms').FullForm;
export const MinimizedBar = later('MinimizedBar', null) as typeof import('./forms').MinimizedBar;
