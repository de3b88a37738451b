import { createContext, use } from 'react';
import { get } from '@/i18n';

export const RequiredContext = createContext(false);

/**
 * Props that tell screen readers that an input is required: an attribute on the web, a hint on
 * native.
 */
export const useRequired = (isRequired = use(RequiredContext)) =>
  isRequired && ({ 'aria-required': true, accessibilityHint: get('REQUIRED') } as object);
