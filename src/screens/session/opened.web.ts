import { later } from '@/app/later';

type Opened = typeof import('./opened');

// The form stands before these have come, and with them the lists and animations that they need.
export const SinglePicker = later('SinglePicker') as Opened['SinglePicker'];
export const AccountList = later('AccountList') as Opened['AccountList'];
