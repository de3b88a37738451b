import { useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  FormBody,
  Field,
  Html,
  Row,
  SceneFrame,
  StrongButton,
  Text,
  useField,
  useIsMissing,
  type Form,
} from '@/components';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Language } from '@/store/languages/service';
import { AutoComplete, type AutoCompleteProps } from './AutoComplete';
import { missingIn, openDictionary, type Fields } from './dictionaryForm';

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

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, paddingBottom: 24, gap: 16 },
  words: { paddingHorizontal: 20 },
  error: { paddingHorizontal: 20, color: textColor.danger, textAlign: 'center' },
  result: {
    marginHorizontal: 20,
    padding: 16,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  source: { marginTop: 8, color: textColor.dark, fontFamily: fonts.regular },
});
