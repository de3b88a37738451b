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
  /** The language for which the types are declined. */
  language: Pick<Language, 'id' | 'name'>;
  /** The types that are already declined for this language. */
  initialValue?: { id: Id; name: string }[];
};

const keyOf = ({ id }: { id: Id }) => String(id);
const titleOf = ({ name }: CustomerType) => name;

/**
 * Replaces the types that are declined for one language, and returns all declined pairs of type and
 * language. Keeps the pairs of other languages, and types that aren't in the list.
 */
export const pairsOf = (
  language: Pick<Language, 'id'>,
  chosen: readonly CustomerType[],
  all: readonly CustomerType[],
  saved: readonly CustomerTypeOfLanguage[],
): CustomerTypeOfLanguage[] => {
  const isSeen = ({ customer_type_id: id }: CustomerTypeOfLanguage) =>
    all.some((each) => String(each.id) === String(id));
  return [
    ...chosen.map(({ id }) => ({ customer_type_id: id, language_id: language.id })),
    ...saved
      .filter((pair) => String(pair.language_id) !== String(language.id) || !isSeen(pair))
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
    if (!AppStore.getState().user.customerTypes.length) getCustomerTypes();
  }, [getCustomerTypes]);
  // Keep showing the profile that the screen was opened with, even if it is reloaded meanwhile.
  const [shown] = useState(() => AppStore.getState().user.userDetails);
  const [text, setText] = useState('');
  const [ids, setIds] = useState(() => initialValue.map(keyOf));
  const sorted = useMemo(() => [...types].sort((a, b) => a.name.localeCompare(b.name)), [types]);
  const isChosen = (type: CustomerType) => ids.includes(keyOf(type));

  const save = () => {
    if (isEmployed(AppStore.getState().user))
      return showAlert(
        get('CAN_NOT_BE_BLOCKED'),
        get('CUSTOMER_TYPE_CAN_NOT_BE_BLOCKED_BY_EMPLOYED_INTERPRETER'),
        [{ text: get('CLOSE') }],
      );
    const chosen = types.filter(isChosen);
    const saved = shown?.disallowed_customer_types ?? [];
    disallowedCustomerTypes({
      shown,
      disallowed_customer_types: pairsOf(language, chosen, types, saved),
    });
  };

  return (
    <PickerPage
      title="SELECT_SUBJECT_NOT_WISH_TO_TRANSLATE"
      titleTag="h4"
      // Don't save before the types have loaded: that would delete all declined types.
      onDone={types.length ? save : undefined}
    >
      <SearchField text={text} onChange={setText} />
      <ChoiceList
        choices={sorted.filter(({ name }) => matchesSearch(name, text))}
        keyOf={keyOf}
        titleOf={titleOf}
        isChosen={isChosen}
        onChoose={(type) =>
          setIds(isChosen(type) ? ids.filter((id) => id !== keyOf(type)) : [...ids, keyOf(type)])
        }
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
