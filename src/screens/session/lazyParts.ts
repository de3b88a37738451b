/** Parts of the sign-in form that are only needed after a press. */
export { SinglePicker } from '@/components/forms/pickers';
