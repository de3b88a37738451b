import { useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  createForm,
  EmptyState,
  FormBody,
  Field,
  Html,
  Icon,
  PressArea,
  Row,
  SceneFrame,
  StrongButton,
  Text,
  TextField,
  useField,
  useIsMissing,
  type Form,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { client } from '@/core/http/client';
import { hostOf, type Id } from '@/core/http/endpoints';
import { parsedError } from '@/core/http/serviceError';
import { matchesSearch } from '@/core/matchesSearch';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { ChoiceList } from '@/screens/booking-create/selection/ChoiceList';
import { useSelection, type PickerType } from '@/screens/booking-create/selection/useSelection';
import { PickerFrame, SearchField } from '@/screens/booking-create/selection/PickerFrame';
import { bodyOf, recordsIn } from '@/store/kit';
import type { Language } from '@/store/languages/service';

type Word = { id: Id; word: string };

type Translation = {
  /** The translation as HTML from the dictionary service. */
  value?: string;
  source?: string;
  isFromExternalDb?: boolean;
};

/** Requests to the dictionary, an external service: they carry no access token. */
const DictionaryApi = {
  async getWords(text: string): Promise<Word[]> {
    const url = `${hostOf('API_DICTIONARY_PATH')}/get-words?q=${encodeURIComponent(text)}`;
    const { data } = await client.get<Word[]>(url);
    return recordsIn(data).filter(({ word }) => word);
  },

  async getTranslation(language_id: Id, word_id?: Id): Promise<Translation> {
    const url = `${hostOf('API_DICTIONARY_PATH')}/translate`;
    return bodyOf(client.post(url, { language_id, word_id }));
  },
};

type Fields = {
  language?: Language;
  text: string;
  /** The text of the last search. `wordId` and `words` are its results. */
  query: string;
  wordId?: Id;
  /** The words that the dictionary suggests for the text. */
  words: Word[];
  translation?: Translation;
  error?: string;
  isLoading: boolean;
};

/** The length from which suggestions are loaded. Shorter texts match too many words. */
const MIN_LENGTH = 3;

const isWord = (text: string) => {
  const lowerCase = text.toLowerCase();
  return ({ word }: Word) => word.toLowerCase() === lowerCase;
};

const missingIn = ({ language, query, text }: Fields) => [
  ...(language ? [] : ['language']),
  ...(text && (query || text.length >= MIN_LENGTH) ? [] : ['text']),
];

const errorText = (failure: unknown, { language }: Fields) => {
  const { message } = parsedError(failure);
  return message.includes('try another words')
    ? get('NO_WORD_FOUND', { language: language?.name })
    : message;
};

/**
 * The state of the dictionary, and its functions to search and translate. Responses to all but the
 * latest request are ignored.
 */
function openDictionary() {
  const form = createForm<Fields>(
    { text: '', query: '', words: [], isLoading: false },
    { missingIn },
  );
  const cleared = { translation: undefined, error: undefined, isLoading: false };
  let latestRequest = 0;
  const startRequest = () => (latestRequest += 1);

  /** Returns false if a newer request has started meanwhile. */
  const findWords = async (text: string, request: number) => {
    const words = await DictionaryApi.getWords(text);
    if (request !== latestRequest) return false;
    form.set({ words, query: text, wordId: words.find(isWord(text))?.id });
    return true;
  };

  const translate = async () => {
    if (missingIn(form.get()).length) return form.setShowsMissing(true);
    const request = startRequest();
    form.set({ ...cleared, isLoading: true });
    try {
      const { text, query } = form.get();
      // The word's id comes with the suggestions. If those haven't loaded for this text, load them
      // now.
      if (text !== query && !(await findWords(text, request))) return;
      form.set({ words: [] });
      CrashReporter.logScreenWithAction('Submit word for translation');
      const { language, wordId } = form.get();
      const translation = await DictionaryApi.getTranslation(language!.id, wordId);
      if (request === latestRequest) form.set({ ...cleared, translation });
    } catch (failure) {
      if (request === latestRequest)
        form.set({ ...cleared, error: errorText(failure, form.get()) });
    }
  };

  return {
    form,
    translate: () => void translate(),

    setLanguage(language: Language) {
      startRequest();
      form.set({ ...cleared, language });
    },

    /** Searches for a typed text, or translates a tapped suggestion. */
    setText({ word, wordId }: { word: string; wordId?: Id }) {
      const request = startRequest();
      const text = word.trim();
      form.set({ ...cleared, text });
      if (wordId !== undefined) {
        form.set({ query: text, wordId, words: [] });
        if (form.get().language) void translate();
      } else if (text.length < MIN_LENGTH) form.set({ words: [] });
      // Ignore a failure here. "Translate" repeats the request, and shows its error.
      else findWords(text, request).catch(() => {});
    },
  };
}

/** Translates single words into a chosen language. */
export function Dictionary() {
  const [{ form, translate, setLanguage, setText }] = useState(openDictionary);
  return (
    <SceneFrame>
      <FormBody style={styles.page} buttons={<TranslateButton form={form} onPress={translate} />}>
        <LanguageRow form={form} onChoose={setLanguage} />
        <Words form={form} onTextChange={setText} onSubmit={translate} />
        <Result form={form} />
      </FormBody>
    </SceneFrame>
  );
}

type Props = { form: Form<Fields> };

function LanguageRow({ form, onChoose }: Props & { onChoose: (language: Language) => void }) {
  const language = useField(form, (fields) => fields.language);
  const open = () =>
    Router.open('selectLanguages', {
      pageParam: {
        type: 'single',
        dictionary: true,
        selectedLanguages: language ? [language] : [],
        selectionsHandler: ([chosen]: Language[]) => chosen && onChoose(chosen),
      },
    });
  return (
    <View>
      <Row
        isRequired
        isMissing={useIsMissing(form, 'language')}
        title={get('SELECT_LANGUAGE')}
        value={language?.language}
        onPress={open}
      />
    </View>
  );
}

function Words({ form, ...events }: Props & Omit<AutoCompleteProps, 'list' | 'textPlaceHolder'>) {
  const words = useField(form, (fields) => fields.words);
  const list = useMemo(() => words.map(({ id, word }) => ({ id, value: word })), [words]);
  return (
    <View style={styles.words}>
      <Field isMissing={useIsMissing(form, 'text')}>
        <AutoComplete list={list} textPlaceHolder={get('ENTER_TEXT')} {...events} />
      </Field>
    </View>
  );
}

type AutoCompleteProps = {
  list: { id: Id; value: string }[];
  onTextChange: (text: { word: string; wordId?: Id }) => void;
  /** Called by the keyboard's search key. */
  onSubmit: () => void;
  textPlaceHolder: string;
};

/** A text field with a list of suggestions. */
function AutoComplete({ list, onTextChange, onSubmit, textPlaceHolder }: AutoCompleteProps) {
  const [text, setText] = useState('');
  const [isHidden, setIsHidden] = useState(false);
  const matching = list.filter(({ value }) => matchesSearch(value, text));
  return (
    <View>
      <TextField
        label={textPlaceHolder}
        value={text}
        onChangeText={(word) => {
          setText(word);
          setIsHidden(false);
          onTextChange({ word });
        }}
        onSubmitEditing={onSubmit}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
      />
      {!isHidden && matching.length > 0 && (
        <View style={styles.suggestions}>
          <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.list}>
            {matching.map(({ id, value }, index) => (
              <PressArea
                key={id}
                onPress={() => {
                  setText(value);
                  setIsHidden(true);
                  onTextChange({ word: value, wordId: id });
                }}
                style={[styles.suggestion, index > 0 && styles.divider]}
              >
                <Text tag="h3">{value}</Text>
              </PressArea>
            ))}
          </ScrollView>
          <PressArea
            accessibilityLabel={get('CLOSE')}
            onPress={() => setIsHidden(true)}
            style={styles.close}
          >
            <Icon name="close" size={22} color={theme.colors.darkGray} />
          </PressArea>
        </View>
      )}
    </View>
  );
}

function Result({ form }: Props) {
  const isLoading = useField(form, (fields) => fields.isLoading);
  const error = useField(form, (fields) => fields.error);
  const translation = useField(form, (fields) => fields.translation);
  if (isLoading)
    return <ActivityIndicator color={theme.colors.primary} aria-label={get('LOADING')} />;
  if (error)
    return (
      <Text role="alert" style={styles.error}>
        {error}
      </Text>
    );
  if (!translation?.isFromExternalDb) return null;
  return (
    <View aria-live="polite" style={styles.result}>
      <Html
        tag="h4"
        html={translation.value}
        onLinkPress={(url) => /^https?:/i.test(url) && openUrl(url)}
      />
      {!!translation.source && (
        <Text tag="h4" style={styles.source}>{`${get('SOURCE')}: ${translation.source}`}</Text>
      )}
    </View>
  );
}

function TranslateButton({ form, onPress }: Props & { onPress: () => void }) {
  const isReady = useField(form, (fields) => !missingIn(fields).length);
  return <StrongButton noMargin title={get('TRANSLATE')} isReady={isReady} onPress={onPress} />;
}

type SearchProps = { pageParam: { type: PickerType; selectionsHandler: (words: Word[]) => void } };

/** Debounce time of the search, in ms. */
const DEBOUNCE = 500;

const keyOf = ({ id }: Word) => String(id);
const titleOf = ({ word }: Word) => word;

/** Searches the dictionary, and returns one or several chosen words. */
export function WordSearchModal({ pageParam: { type, selectionsHandler } }: SearchProps) {
  const [text, setText] = useState('');
  const [result, setResult] = useState<{ search: string; words: Word[]; hasFailed?: boolean }>();
  const [attempt, setAttempt] = useState(0);
  const search = text.trim();
  useEffect(() => {
    if (!search) return;
    let isCurrent = true;
    const findWords = async () => {
      const words = await DictionaryApi.getWords(search).catch(() => undefined);
      if (isCurrent) setResult({ search, words: words ?? [], hasFailed: !words });
    };
    const timer = setTimeout(() => void findWords(), DEBOUNCE);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [search, attempt]);

  const { listProps, confirm } = useSelection({
    scene: 'dictionaryWords',
    type,
    keyOf,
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

const { colors, fonts, borderColors, textColor } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 24, gap: 16 },
  words: { paddingHorizontal: 20 },
  suggestions: {
    flexDirection: 'row',
    marginTop: 4,
    borderWidth: 1,
    borderColor: colors.gray,
    borderRadius: 10,
  },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  list: { flex: 1, maxHeight: 200 },
  suggestion: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 15 },
  divider: { borderTopWidth: 1, borderTopColor: borderColors.light },
  error: { paddingHorizontal: 20, color: textColor.danger, textAlign: 'center' },
  result: {
    marginHorizontal: 20,
    padding: 16,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  source: { marginTop: 8, color: textColor.dark, fontFamily: fonts.regular },
});
