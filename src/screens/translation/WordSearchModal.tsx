/*
 * Lets the user search the dictionary and hand one or several words to the caller. Typing changes
 * `search`, which starts a delayed request; its answer is stored together with the text it belongs
 * to, and the list compares the two to tell whether it is still loading. `useSelection` holds the
 * choice, and the frame's done button confirms it.
 */
import { useEffect, useState } from 'react';
import { EmptyState } from '@/components';
import { get } from '@/i18n';
import { ChoiceList } from '@/screens/booking-create/selection/ChoiceList';
import { PickerFrame, SearchField } from '@/screens/booking-create/selection/PickerFrame';
import { useSelection, type PickerType } from '@/screens/booking-create/selection/useSelection';
import { DictionaryApi, type Word } from './dictionaryApi';

type Props = { pageParam: { type: PickerType; selectionsHandler: (words: Word[]) => void } };

const DEBOUNCE_MS = 500;

const keyOf = ({ id }: Word) => String(id);
const titleOf = ({ word }: Word) => word;

export function WordSearchModal({ pageParam: { type, selectionsHandler } }: Props) {
  const [text, setText] = useState('');
  const [result, setResult] = useState<{ search: string; words: Word[]; hasFailed?: boolean }>();
  // Raising this number runs the effect again for an unchanged search text.
  const [attempt, setAttempt] = useState(0);
  const search = text.trim();
  useEffect(() => {
    // The old result stays in place, so clearing the field and typing the same text again shows
    // its words at once.
    if (!search) return;
    let isCurrent = true;
    const findWords = async () => {
      const words = await DictionaryApi.getWords(search).catch(() => undefined);
      if (isCurrent) setResult({ search, words: words ?? [], hasFailed: !words });
    };
    const timer = setTimeout(() => void findWords(), DEBOUNCE_MS);
    return () => {
      // Clearing the timer can't stop a request that has already started, so this flag discards
      // its late answer.
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [search, attempt]);

  const { listProps, confirm } = useSelection({
    scene: 'dictionaryWords',
    type,
    keyOf,
    // Confirming without a selection doesn't call the handler.
    onFinish: (words: Word[]) => words.length && selectionsHandler(words),
  });

  return (
    <PickerFrame title="Search words" isTitleTranslationCode={false} onDone={confirm}>
      <SearchField autoFocus text={text} onChange={setText} />
      {search ? (
        <ChoiceList
          {...listProps}
          choices={result?.words ?? []}
          titleOf={titleOf}
          headingOf={(word) => (word === result?.words[0] ? get('SELECT_WORD') : undefined)}
          search={search}
          isLoading={result?.search !== search}
          hasFailed={result?.hasFailed}
          onRefresh={() => setAttempt(attempt + 1)}
        />
      ) : (
        <EmptyState icon="search-outline" text="Please type any word" />
      )}
    </PickerFrame>
  );
}
