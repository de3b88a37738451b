import { later } from '@/app/later';

// The form stands before this has come, and with it the lists and animations that it needs.
export const SinglePicker = later('SinglePicker') as typeof import('./opened').SinglePicker;
