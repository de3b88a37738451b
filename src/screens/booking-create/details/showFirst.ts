import type { ScrollViewInstance } from 'react-native';
import type { DetailsForm } from './form';

/** Room above the field that a page goes to. */
const MARGIN = 12;

/** Goes to the first field that is missing. */
export const showFirst = (form: DetailsForm, page: ScrollViewInstance | null) => {
  const tops = form.missingIn(form.get()).flatMap((field) => form.places.get(field) ?? []);
  if (tops.length) page?.scrollTo({ y: Math.max(0, Math.min(...tops) - MARGIN) });
};
