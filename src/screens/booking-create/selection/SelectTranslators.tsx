/*
 * Shows one of two people pickers, depending on `isCustomer`. Interpreters come from a search
 * whose results are in the store, while colleagues are loaded once per department into local state
 * and filtered on the device. Both share `usePersonSelection`, which keeps the chosen people
 * independently of what the list shows at the moment.
 */
import { useCallback, useLayoutEffect, useState } from 'react';
import { Spinner, useLoadFailure } from '@/components';
import { matchesSearch } from '@/core/matchesSearch';
import type { TextKey } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { translators, type Person } from '@/store/translators';
import { user } from '@/store/user';
import { ChoiceList } from './ChoiceList';
import { useSelection, type PickerType } from './useSelection';
import { PickerFrame, SearchField } from './PickerFrame';

type Params = {
  type: PickerType;
  selectionsHandler: (people: Person[]) => void;
  onClose?: () => void;
  title?: TextKey;
};

/**
 * `isCustomer` also decides the form of `initialValue`: one person for a customer, a list for
 * interpreters. The picker wraps the single person in a list, so that both parts receive the same
 * props.
 */
type Props = {
  pageParam:
    | (Params & { isCustomer?: false; initialValue?: Person[] })
    | (Params & { isCustomer: true; initialValue?: Person });
};

const keyOf = ({ id }: Person) => String(id);
const titleOf = ({ name }: Person) => name;

/**
 * Selects interpreters, whom the server searches by name, or a customer in the user's own
 * department.
 */
export const SelectTranslators = ({ pageParam }: Props) =>
  pageParam.isCustomer ? (
    <Colleagues {...pageParam} initial={pageParam.initialValue && [pageParam.initialValue]} />
  ) : (
    <Interpreters {...pageParam} initial={pageParam.initialValue} />
  );

type PickerProps = Params & { initial?: Person[] };

/**
 * The caller's `onClose` takes no arguments, so the wrapper drops those of the hook. Without an
 * `onClose`, the hook gets undefined rather than a function that does nothing.
 */
const usePersonSelection = ({ type, initial, selectionsHandler, onClose }: PickerProps) =>
  useSelection({
    scene: 'selectTranslators',
    type,
    initial,
    keyOf,
    onFinish: selectionsHandler,
    onClose: onClose && (() => onClose()),
  });

function Interpreters({ title = 'INTERPRETERS', ...params }: PickerProps) {
  const { initial = none } = params;
  const [text, setText] = useState('');
  const { found, isLoading } = useStore(({ translators }) => ({
    found: translators.translators,
    isLoading: translators.loading,
  }));
  const { searchTranslator } = useActions(translators);
  const isSearch = text.length >= MIN_SEARCH_LENGTH;
  // A failure only counts while the text is long enough for a search, so shortening the text hides
  // an earlier error. The hook stands before `&&` because it must run on each render.
  const hasFailed = !!useLoadFailure('TRANSLATORS_SEARCH_TRANSLATOR') && isSearch;
  const { selected, listProps, confirm } = usePersonSelection(params);
  // Without a search text, also list the selected interpreters, so that they can be deselected.
  const choices = text ? found : withoutDuplicates([...initial, ...found, ...selected]);
  return (
    <PickerFrame title={title} onDone={confirm}>
      <SearchField
        autoFocus
        text={text}
        onChange={(next) => {
          // The action is called on each change, even for short or empty texts.
          setText(next);
          searchTranslator(next);
        }}
      />
      <ChoiceList
        {...listProps}
        choices={hasFailed ? none : choices}
        titleOf={titleOf}
        search={text}
        isLoading={isLoading}
        hasFailed={hasFailed}
        onRefresh={hasFailed ? () => searchTranslator(text) : undefined}
        emptyText={isSearch ? undefined : 'SEARCH_BY_NAME'}
      />
    </PickerFrame>
  );
}

/** The server only searches for texts of at least this length. */
const MIN_SEARCH_LENGTH = 3;
/**
 * One shared empty list, so that defaults don't create a new array on each render.
 */
const none: Person[] = [];

/**
 * A `Map` keeps the place of an id's first entry but the value of its last. Samira, Yusuf and
 * again Yusuf give two people in that order, with the later object for Yusuf.
 */
const withoutDuplicates = (people: Person[]) => [
  ...new Map(people.map((person) => [person.id, person])).values(),
];

/**
 * Keeps the loaded colleagues in its own state, so they are requested anew each time the picker
 * opens.
 */
function Colleagues({ title = 'CUSTOMERS', ...params }: PickerProps) {
  const [text, setText] = useState('');
  const [all, setAll] = useState<Person[]>(none);
  const { department, isLoading } = useStore(({ user }) => ({
    department: user.userDetails?.customer_data?.department?.id,
    isLoading: user.loading,
  }));
  const { getUserDeptCustomers } = useActions(user);
  // Requests nothing without a department. The callback changes with the department, so the effect
  // below loads again if the profile gets one later.
  const load = useCallback(() => {
    if (department) getUserDeptCustomers(department, setAll);
  }, [department, getUserDeptCustomers]);
  useLayoutEffect(load, [load]);
  const { listProps, confirm } = usePersonSelection(params);
  // Don't filter by a single letter, which nearly all names contain.
  const found = text.length < 2 ? all : all.filter(({ name }) => matchesSearch(name, text));
  return (
    <PickerFrame title={title} onDone={confirm}>
      <SearchField text={text} onChange={setText} />
      <ChoiceList
        {...listProps}
        choices={found}
        titleOf={titleOf}
        search={text}
        isLoading={isLoading}
        // An empty list means that loading has failed, unless the user has no department and
        // therefore no colleagues.
        hasFailed={!!department && !all.length}
        onRefresh={department ? load : undefined}
      />
      <Spinner visible={isLoading} />
    </PickerFrame>
  );
}
