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
import {
  ChoiceList,
  useSelection,
  type PickerType,
} from '@/screens/booking-create/selection/ChoiceList';
import { PickerFrame, SearchField } from '@/screens/booking-create/selection/PickerFrame';
import { bodyOf, recordsIn } from '@/store/kit';
import type { Language } from '@/store/languages/service';

type Word = { id: Id; word: string };

type Translation = {
  /** HTML that others wrote. */
  value?: string;
  source?: string;
  isFromExternalDb?: boolean;
};

/** A service of others, which knows nothing of the agency's users. */
const DictionaryApi = {
  async getWords(text: string): Promise<Word[]> {
    const address = `${hostOf('API_DICTIONARY_PATH')}/get-words?q=${encodeURIComponent(text)}`;
    const { data } = await client.get<Word[]>(address);
    return recordsIn(data).filter(({ word }) => word);
  },

  async getTranslation(language_id: Id, word_id?: Id): Promise<Translation> {
    const address = `${hostOf('API_DICTIONARY_PATH')}/translate`;
    return bodyOf(client.post(address, { language_id, word_id }));
  },
};

type Fields = {
  language?: Language;
  text: string;
  /** The text that was last looked for, and which word that is. */
  query: string;
  wordId?: Id;
  /** Suggested for it. */
  words: Word[];
  translation?: Translation;
  error?: string;
  isLoading: boolean;
};

/** Fewer characters are in too many words. */
const SHORTEST = 3;

const isSame = (text: string) => {
  const wanted = text.toLowerCase();
  return ({ word }: Word) => word.toLowerCase() === wanted;
};

const missingIn = ({ language, query, text }: Fields) => [
  ...(language ? [] : ['language']),
  ...(text && (query || text.length >= SHORTEST) ? [] : ['text']),
];

const whyNot = (failure: unknown, { language }: Fields) => {
  const { message } = parsedError(failure);
  return message.includes('try another words')
    ? get('NO_WORD_FOUND', { language: language?.name })
    : message;
};

/** What is looked up, beside the screen: answers may come in another order than the questions. */
function openDictionary() {
  const form = createForm<Fields>(
    { text: '', query: '', words: [], isLoading: false },
    { missingIn },
  );
  const none = { translation: undefined, error: undefined, isLoading: false };
  let newest = 0;
  const ask = () => (newest += 1);

  /** False when somebody has asked for something else meanwhile. */
  const findWords = async (text: string, question: number) => {
    const words = await DictionaryApi.getWords(text);
    if (question !== newest) return false;
    form.set({ words, query: text, wordId: words.find(isSame(text))?.id });
    return true;
  };

  const translate = async () => {
    if (missingIn(form.get()).length) return form.setTried(true);
    const question = ask();
    form.set({ ...none, isLoading: true });
    try {
      const { text, query } = form.get();
      // Its words aren't there yet, or didn't come.
      if (text !== query && !(await findWords(text, question))) return;
      form.set({ words: [] });
      CrashReporter.logScreenWithAction('Submit word for translation');
      const { language, wordId } = form.get();
      const translation = await DictionaryApi.getTranslation(language!.id, wordId);
      if (question === newest) form.set({ ...none, translation });
    } catch (failure) {
      if (question === newest) form.set({ ...none, error: whyNot(failure, form.get()) });
    }
  };

  return {
    form,
    translate: () => void translate(),

    choose(language: Language) {
      ask();
      form.set({ ...none, language });
    },

    /** Takes what is typed, or one of the words that were suggested for it. */
    write({ word, wordId }: { word: string; wordId?: Id }) {
      const question = ask();
      const text = word.trim();
      form.set({ ...none, text });
      if (wordId !== undefined) {
        form.set({ query: text, wordId, words: [] });
        if (form.get().language) void translate();
      } else if (text.length < SHORTEST) form.set({ words: [] });
      // Where it fails the suggestions stay; whoever wants the translation is told.
      else findWords(text, question).catch(() => {});
    },
  };
}

/** Here an interpreter looks up a word in another language. */
export function Dictionary() {
  const [{ form, translate, choose, write }] = useState(openDictionary);
  return (
    <SceneFrame>
      <FormBody style={styles.page} buttons={<Translate form={form} onPress={translate} />}>
        <LanguageRow form={form} onChoose={choose} />
        <Words form={form} onTextChange={write} onSubmit={translate} />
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
  /** Called by the keyboard's own key to go on. */
  onSubmit: () => void;
  textPlaceHolder: string;
};

/** A text with suggestions under it, one of which can take its place. */
function AutoComplete({ list, onTextChange, onSubmit, textPlaceHolder }: AutoCompleteProps) {
  const [text, setText] = useState('');
  const [isHidden, hide] = useState(false);
  const matching = list.filter(({ value }) => matchesSearch(value, text));
  return (
    <View>
      <TextField
        label={textPlaceHolder}
        value={text}
        onChangeText={(word) => {
          setText(word);
          hide(false);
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
            {matching.map(({ id, value }, place) => (
              <PressArea
                key={id}
                onPress={() => {
                  setText(value);
                  hide(true);
                  onTextChange({ word: value, wordId: id });
                }}
                style={[styles.suggestion, place > 0 && styles.line]}
              >
                <Text tag="h3">{value}</Text>
              </PressArea>
            ))}
          </ScrollView>
          <PressArea
            accessibilityLabel={get('CLOSE')}
            onPress={() => hide(true)}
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
        onLinkPress={(address) => /^https?:/i.test(address) && openUrl(address)}
      />
      {!!translation.source && (
        <Text tag="h4" style={styles.source}>{`${get('SOURCE')}: ${translation.source}`}</Text>
      )}
    </View>
  );
}

function Translate({ form, onPress }: Props & { onPress: () => void }) {
  const isReady = useField(form, (fields) => !missingIn(fields).length);
  return <StrongButton noMargin title={get('TRANSLATE')} isReady={isReady} onPress={onPress} />;
}

type SearchProps = { pageParam: { type: PickerType; selectionsHandler: (words: Word[]) => void } };

/** How long somebody pauses who has typed what they look for, in ms. */
const PAUSE = 500;

const keyOf = ({ id }: Word) => String(id);
const titleOf = ({ word }: Word) => word;

/** One or several words of the dictionary, to choose. */
export function WordSearchModal({ pageParam: { type, selectionsHandler } }: SearchProps) {
  const [text, setText] = useState('');
  const [found, setFound] = useState<{ search: string; words: Word[]; hasFailed?: boolean }>();
  const [attempt, setAttempt] = useState(0);
  const search = text.trim();
  useEffect(() => {
    if (!search) return;
    let isWanted = true;
    const look = async () => {
      const words = await DictionaryApi.getWords(search).catch(() => undefined);
      if (isWanted) setFound({ search, words: words ?? [], hasFailed: !words });
    };
    const pause = setTimeout(() => void look(), PAUSE);
    return () => {
      isWanted = false;
      clearTimeout(pause);
    };
  }, [search, attempt]);

  const { list, done } = useSelection({
    scene: 'dictionaryWords',
    type,
    keyOf,
    onFinish: (words: Word[]) => words.length && selectionsHandler(words),
  });

  return (
    <PickerFrame title="Search words" isTitleTranslationCode={false} onDone={done}>
      <SearchField autoFocus text={text} onChange={setText} />
      {search ? (
        <ChoiceList
          {...list}
          choices={found?.words ?? []}
          titleOf={titleOf}
          headingOf={(word) => (word === found?.words[0] ? get('SELECT_WORD') : undefined)}
          search={search}
          isLoading={found?.search !== search}
          hasFailed={found?.hasFailed}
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
  line: { borderTopWidth: 1, borderTopColor: borderColors.light },
  error: { paddingHorizontal: 20, color: textColor.danger, textAlign: 'center' },
  result: {
    marginHorizontal: 20,
    padding: 16,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  source: { marginTop: 8, color: textColor.dark, fontFamily: fonts.regular },
});
