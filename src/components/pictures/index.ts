export { BirthdayPicture } from './BirthdayPicture';
export { MaintenancePicture } from './MaintenancePicture';
