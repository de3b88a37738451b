import { createContext, use } from 'react';
import { get } from '@/i18n';

/** Whether the field has to be filled in that a control stands in. */
export const RequiredContext = createContext(false);

/** What tells screen readers so of something to type in: browsers know an attribute for it, phones a hint. */
export const useRequired = (isRequired = use(RequiredContext)) =>
  isRequired && ({ 'aria-required': true, accessibilityHint: get('REQUIRED') } as object);
