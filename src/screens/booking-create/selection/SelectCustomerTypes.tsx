/*
 * Lets an interpreter tick the customer types to decline for one language. The ticks live in local
 * state as text ids, and the list shows the types from the store, sorted and filtered by the
 * search text. On saving, `pairsOf` merges the ticked types with the pairs saved in the profile,
 * because the action receives the declined types of all languages at once.
 */
import { useLayoutEffect, useMemo, useState } from 'react';
import { Spinner } from '@/components';
import { AppStore } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { matchesSearch } from '@/core/matchesSearch';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { languages } from '@/store/languages';
import type { CustomerTypeOfLanguage, Language } from '@/store/languages/service';
import { useActions, useStore } from '@/store/kit/useStore';
import type { CustomerType } from '@/store/project';
import { user } from '@/store/user';
import { isEmployed } from '@/store/user/employment';
import { ChoiceList } from './ChoiceList';
import { PickerPage, SearchField } from './PickerFrame';

type Props = {
  language: Pick<Language, 'id' | 'name'>;
  /** The customer types that the interpreter already declines for this language. */
  initialValue?: { id: Id; name: string }[];
};

const keyOf = ({ id }: { id: Id }) => String(id);
const titleOf = ({ name }: CustomerType) => name;

/**
 * Returns the declined customer types of all languages. For `language`, `selected` replaces the
 * saved types, except for those that the picker doesn't list.
 */
export const pairsOf = (
  language: Pick<Language, 'id'>,
  selected: readonly CustomerType[],
  listed: readonly CustomerType[],
  saved: readonly CustomerTypeOfLanguage[],
): CustomerTypeOfLanguage[] => {
  // Compares ids as text, so that 3 and '3' are equal. With language 3 and the types 1 and 3
  // listed, the saved pair of type 1 and language 3 is replaced. Type 9 with language 3 stays
  // because it isn't listed, and type 1 with language 5 because the language differs.
  const isReplaced = ({ customer_type_id, language_id }: CustomerTypeOfLanguage) =>
    String(language_id) === String(language.id) &&
    listed.some(({ id }) => String(id) === String(customer_type_id));
  // The new pairs come first. The saved ones are reduced to their two ids, which drops further
  // fields such as an `id` of the pair.
  return [
    ...selected.map(({ id }) => ({ customer_type_id: id, language_id: language.id })),
    ...saved
      .filter((pair) => !isReplaced(pair))
      .map(({ customer_type_id, language_id }) => ({ customer_type_id, language_id })),
  ];
};

/** The customer types that an interpreter declines for one of their languages. */
export function SelectCustomerTypes({ language, initialValue = [] }: Props) {
  const { types, isLoading, isSaving } = useStore(({ user, languages }) => ({
    types: user.customerTypes as CustomerType[],
    isLoading: user.loading,
    isSaving: languages.loading,
  }));
  const { disallowedCustomerTypes } = useActions(languages);
  const { getCustomerTypes } = useActions(user);
  useLayoutEffect(() => {
    // Reading the store here keeps `types` out of the dependencies, so a load that returns no
    // types doesn't start another one.
    if (!AppStore.getState().user.customerTypes.length) getCustomerTypes();
  }, [getCustomerTypes]);
  // The profile that the user saw: saving checks whether it has changed since.
  const [shown] = useState(() => AppStore.getState().user.userDetails);
  const [text, setText] = useState('');
  // `initialValue` only counts at the first render. Later changes to it don't touch the user's
  // ticks.
  const [ids, setIds] = useState(() => initialValue.map(keyOf));
  // Sort a copy, since `sort` works in place and would reorder the array in the store.
  const sorted = useMemo(() => [...types].sort((a, b) => a.name.localeCompare(b.name)), [types]);
  const isSelected = (type: CustomerType) => ids.includes(keyOf(type));
  const toggle = (type: CustomerType) =>
    setIds(isSelected(type) ? ids.filter((id) => id !== keyOf(type)) : [...ids, keyOf(type)]);

  const save = () => {
    // Checked on saving and against the current state of the store: an employed interpreter can
    // tick types, but gets an alert, and nothing is sent.
    if (isEmployed(AppStore.getState().user))
      return showAlert(
        get('CAN_NOT_BE_BLOCKED'),
        get('CUSTOMER_TYPE_CAN_NOT_BE_BLOCKED_BY_EMPLOYED_INTERPRETER'),
        [{ text: get('CLOSE') }],
      );
    // Taken from all types rather than the filtered ones, so that a ticked type is saved even
    // while the search hides it.
    const selected = types.filter(isSelected);
    const saved = shown?.disallowed_customer_types ?? [];
    disallowedCustomerTypes({
      shown,
      disallowed_customer_types: pairsOf(language, selected, types, saved),
    });
  };

  return (
    <PickerPage
      title="SELECT_SUBJECT_NOT_WISH_TO_TRANSLATE"
      titleTag="h4"
      // Saving before the types have loaded would delete all declined types.
      onDone={types.length ? save : undefined}
    >
      <SearchField text={text} onChange={setText} />
      <ChoiceList
        choices={sorted.filter(({ name }) => matchesSearch(name, text))}
        keyOf={keyOf}
        titleOf={titleOf}
        isSelected={isSelected}
        onSelect={toggle}
        type="multiple"
        search={text}
        isLoading={isLoading}
        hasFailed={!types.length}
        onRefresh={types.length ? undefined : getCustomerTypes}
      />
      <Spinner visible={isSaving} />
    </PickerPage>
  );
}
