/** What opens over the sign-in form by a press. */
export { SinglePicker } from '@/components/forms/pickers';
