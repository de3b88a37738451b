import { createContext, use } from 'react';
import { get } from '@/i18n';

/** Whether the control is in a required field. */
export const RequiredContext = createContext(false);

/** Tells screen readers that an input is required: on web by an attribute, on native by a hint. */
export const useRequired = (isRequired = use(RequiredContext)) =>
  isRequired && ({ 'aria-required': true, accessibilityHint: get('REQUIRED') } as object);
