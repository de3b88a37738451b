import { AppStore } from '@/core/appStore';
import { createForm, type Form, type Rules } from './form';

const drafts = new Map<string, Form<any>>();

/**
 * What somebody has begun to write about a thing. Who leaves the screen finds it again, the next person
 * on the device doesn't, and a file that is picked late goes where it was picked for.
 */
export const getDraft = <Fields extends object>(
  about: string,
  start: Fields,
  rules?: Rules<Fields>,
) => {
  // Nobody's for a moment, while somebody signs out.
  const key = `${AppStore.getState().user.userDetails?.id} ${about}`;
  const form: Form<Fields> = drafts.get(key) ?? createForm(start, rules);
  drafts.set(key, form);
  return { form, forget: () => void drafts.delete(key) };
};
