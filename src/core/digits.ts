export { latinDigits } from '@/platform/digits';
