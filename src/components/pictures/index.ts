export { BirthdayPicture } from './BirthdayPicture';
export { CallingPersonPicture } from './CallingPersonPicture';
export { ConfirmingBookingPicture } from './ConfirmingBookingPicture';
export { FindingInterpreterPicture } from './FindingInterpreterPicture';
export { InitiatingCallPicture } from './InitiatingCallPicture';
export { MaintenancePicture } from './MaintenancePicture';
