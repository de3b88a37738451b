/*
 * Lets the user choose one or several languages from the list for bookings or the dictionary's.
 * Loading fills one of two lists in the store, and `searchLanguage` filters that list by the
 * search text into `filteredLanguages`, which is what the user sees. The selection is held
 * separately by `useSelection`, so a chosen language stays chosen while a search hides it.
 */
import { useLayoutEffect, useState } from 'react';
import { languages } from '@/store/languages';
import type { Language } from '@/store/languages/service';
import { useActions, useStore } from '@/store/kit/useStore';
import { ChoiceList } from './ChoiceList';
import { useSelection, type PickerType } from './useSelection';
import { PickerFrame, SearchField } from './PickerFrame';

type Props = {
  pageParam: {
    type: PickerType;
    selectedLanguages?: Language[];
    selectionsHandler: (languages: Language[]) => void;
    onClose?: (languages: Language[]) => void;
    /** Offers the dictionary's languages, whose ids differ from those for bookings. */
    dictionary?: boolean;
  };
};

const keyOf = ({ id }: Language) => String(id);
const titleOf = ({ language }: Language) => language;

export function SelectLanguages({ pageParam }: Props) {
  const { type, selectedLanguages, selectionsHandler, onClose, dictionary = false } = pageParam;
  const [text, setText] = useState('');
  // Both lists are needed: an empty `found` can just mean that no language matches, while an empty
  // `all` means that there is nothing to search, which counts as a failure below.
  const { all, found, isFetching } = useStore(({ languages }) => ({
    all: dictionary ? languages.dictionaryLanguages : languages.allLanguages,
    found: languages.filteredLanguages,
    isFetching: languages.isFetching,
  }));
  const { getLanguages, getDictionaryLanguages, searchLanguage } = useActions(languages);
  const load = dictionary ? getDictionaryLanguages : getLanguages;
  // Loads on opening, and again if `dictionary` switches to the other action. `void` drops the
  // action's result, since an effect may only return a cleanup function.
  useLayoutEffect(() => void load(), [load]);
  // Filter in a layout effect, so that the unfiltered list never flashes, even if the languages
  // load while the user types.
  useLayoutEffect(
    () => void searchLanguage({ data: all, language: text }),
    [searchLanguage, all, text],
  );

  const { listProps, confirm } = useSelection({
    scene: 'selectLanguages',
    type,
    initial: selectedLanguages,
    keyOf,
    onFinish: selectionsHandler,
    onClose,
  });

  return (
    <PickerFrame title="SELECT_LANGUAGE" onDone={confirm}>
      <SearchField autoFocus text={text} onChange={setText} />
      <ChoiceList
        {...listProps}
        choices={found}
        titleOf={titleOf}
        search={text}
        isLoading={isFetching}
        hasFailed={!all.length}
        onRefresh={load}
      />
    </PickerFrame>
  );
}
