import { useField } from '@/components';
import { AppStore } from '@/core/appStore';
import { getInfo } from '@/core/config';
import { useStore } from '@/store/kit/useStore';
import { genders, type InterpreterPreferences } from '../parts/levels';
import type { NewOrderFields, NewOrderForm, Prefills } from './newOrder';

/** By default, accepts any gender, and the qualification levels from the customer's profile. */
const defaultPreferences = (): InterpreterPreferences => {
  if (!getInfo('BOOK_SPECIFIC_LEVEL')) return { genders: [], levelIds: [] };
  const { user, translators } = AppStore.getState();
  const setting: (number | string)[] =
    user.userDetails?.customer_data?.translator_levels_setting ?? [];
  const ids = setting.map(Number);
  const offered = translators.translatorLevels;
  return {
    genders: genders().map(({ code }) => code),
    levelIds: offered.length ? ids.filter((id) => offered.some((level) => level.id === id)) : ids,
  };
};

export const preferencesOf = ({ preferences }: NewOrderFields): InterpreterPreferences =>
  preferences ?? defaultPreferences();

/** Re-renders when the defaults change: profile and levels may load after the form has opened. */
export const usePreferences = (form: NewOrderForm) => {
  useField(form, (fields) => fields.preferences);
  useStore(({ user, translators }) => [user.userDetails, translators.translatorLevels]);
  return preferencesOf(form.get());
};

/**
 * Copies the requested gender and levels of the interpreter from an earlier booking. If one of them
 * is missing, uses its default.
 */
export const copiedPreferences = ({
  gender,
  translatorLevels,
}: Prefills): InterpreterPreferences | null => {
  if (!gender && !translatorLevels) return null;
  const defaults = defaultPreferences();
  const requested = gender?.split(',') ?? [];
  const copiedGenders = genders()
    .map(({ code }) => code)
    .filter((code) => requested.includes(code));
  return {
    genders: copiedGenders.length ? copiedGenders : defaults.genders,
    levelIds: translatorLevels?.map(({ id }) => id) ?? defaults.levelIds,
  };
};
