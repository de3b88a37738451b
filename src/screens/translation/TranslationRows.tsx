import { StyleSheet, View } from 'react-native';
import {
  CheckMark,
  Field,
  FileBox,
  FieldGroup,
  ListItem,
  FieldAnchor,
  RadioMark,
  Row,
  Text,
  FormTextField,
  useField,
  useIsMissing,
  FullWidth,
} from '@/components';
import { TRANSLATOR_QUALIFICATION_LEVELS } from '@/core/constants';
import type { MediaRecord } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { chooseLanguage, chooseLanguages } from '@/screens/booking-create/parts/choose';
import { LanguageRow } from '@/screens/booking-create/parts/OrderRows';
import { bookings } from '@/store/bookings';
import type { Language } from '@/store/languages/service';
import { useActions, useStore } from '@/store/kit/useStore';
import { isCountable, type TextDocument, type TranslationForm } from './translationOrder';
import { wordsText } from './words';

type Props = { form: TranslationForm };

/** The source language, and one or several target languages. */
export function LanguageRows({ form, isSingle }: Props & { isSingle?: boolean }) {
  const ids = useField(form, (fields) => fields.toLanguageIds);
  const all = useStore(({ languages }) => languages.allLanguages);
  const isMissing = useIsMissing(form, 'toLanguageIds');
  const selected = ids.flatMap((id) => all.find((each) => String(each.id) === String(id)) ?? []);
  const set = (languages: Language[]) => form.set({ toLanguageIds: languages.map(({ id }) => id) });
  return (
    <>
      <LanguageRow form={form} title="SOURCE_LANGUAGE" note={get('SOURCE_LANGUAGE_EXPLAINATION')} />
      <FieldAnchor form={form} fields={['toLanguageIds']}>
        <Row
          isRequired
          isMissing={isMissing}
          title={get('TARGET_LANGUAGE')}
          value={selected.map(({ language }) => language).join(', ')}
          note={isMissing ? undefined : get('TARGET_LANGUAGE_EXPLAINATION')}
          onPress={() =>
            isSingle
              ? chooseLanguage(selected[0], (language) => set([language]))
              : chooseLanguages(selected, set)
          }
        />
      </FieldAnchor>
    </>
  );
}

type ChoiceProps = {
  /** Whether to show a radio button instead of a checkbox. */
  isRadio?: boolean;
  title: string;
  note?: string;
  /** A text at the right edge of the row. */
  endText?: string;
  isChosen: boolean;
  color?: string;
  onPress: () => void;
};

export const Choice = ({
  isRadio,
  title,
  note,
  endText,
  isChosen,
  color,
  onPress,
}: ChoiceProps) => (
  <ListItem
    role={isRadio ? 'radio' : 'checkbox'}
    checked={isChosen}
    accessibilityLabel={[title, note, endText].filter(Boolean).join(', ')}
    onPress={onPress}
    listItemContainerStyle={styles.choice}
    renderLeftComponent={() =>
      isRadio ? (
        <RadioMark isSelected={isChosen} color={color} />
      ) : (
        <CheckMark isChecked={isChosen} color={color} />
      )
    }
    renderTitleComponent={() => (
      <>
        <Text tag="h3" style={[styles.title, isChosen && styles.selected]}>
          {title}
        </Text>
        {!!note && (
          <Text tag="h4" style={styles.note}>
            {note}
          </Text>
        )}
      </>
    )}
    renderRightComponent={endText ? () => <Text style={styles.note}>{endText}</Text> : undefined}
  />
);

/** An example of a phone number, the same as in other forms. */
const PHONE_PLACEHOLDER = '073 00 00 000';

const MAX_LENGTH = 30;

const shorten = (text: string) =>
  text.length > MAX_LENGTH ? `${text.slice(0, MAX_LENGTH)}...` : text;

/**
 * The documents or the typed text to translate. Switching between them keeps the content of both.
 */
export function SourceText({ form }: Props) {
  const kind = useField(form, (fields) => fields.textTransType);
  const words = useField(form, (fields) => wordsText(fields.textToTranslate));
  return (
    <FieldGroup form={form} fields={['attachments', 'textToTranslate']}>
      <FullWidth>
        <Choice
          isRadio
          title={get('UPLOAD_DOCUMENT')}
          isChosen={kind === 'document'}
          onPress={() => form.set({ textTransType: 'document' })}
        />
      </FullWidth>
      {kind === 'document' && <NewDocuments form={form} />}
      <FullWidth>
        <Choice
          isRadio
          title={shorten(get('TEXT_TO_TRANSLATE'))}
          endText={words}
          isChosen={kind === 'text'}
          onPress={() => form.set({ textTransType: 'text' })}
        />
      </FullWidth>
      {kind === 'text' && (
        <TypedText autoFocus form={form} title={get('WRITE_TEXT_TO_TRANSLATE')} />
      )}
    </FieldGroup>
  );
}

export const TypedText = ({ form, ...field }: Props & { title: string; autoFocus?: boolean }) => (
  <FormTextField
    multiline
    isRequired
    form={form}
    field="textToTranslate"
    placeholderText={get('WRITE_MESSAGE')}
    {...field}
  />
);

/** A document with at most this many counted words probably contains scanned pages. */
const SCAN_LIMIT = 5;

/** Returns a function that lets the user pick a document, uploads it, and adds it to the form. */
export function useDocumentPicker(form: TranslationForm, extraFields: Partial<TextDocument> = {}) {
  const { getWordCount } = useActions(bookings);
  const add = ({ uri, type, name, fileName, ...picked }: MediaRecord) => {
    if (!uri) return;
    const file = { uri, type, name: name ?? fileName };
    const changeUploading = (change: number) =>
      form.set({ uploading: form.get().uploading + change });
    changeUploading(1);
    getWordCount({
      message_files: [file],
      is_eligible_for_word_count: isCountable(file),
      callback(counts, uploaded) {
        if (!uploaded) return;
        const words = (counts && Number(counts[0]?.countedFiles?.[0]?.wordsNumber)) || 0;
        const document = {
          ...uploaded,
          ...picked,
          uri,
          type,
          name: file.name ?? uploaded.name,
          words_count: words > SCAN_LIMIT ? words : 0,
          ...extraFields,
        };
        form.set({ attachments: [...form.get().attachments, document] });
      },
      onFinish: () => changeUploading(-1),
    });
  };
  return () => Router.open('documentPickerModal', { enableResizeImage: true, callback: add });
}

function NewDocuments({ form }: Props) {
  const documents = useField(form, (fields) => fields.attachments);
  const isMissing = useIsMissing(form, 'attachments');
  const pickDocument = useDocumentPicker(form);
  return (
    <Field isMissing={isMissing}>
      <FileBox
        isRequired
        isMissing={isMissing}
        files={documents.map(({ uri = '', type, name, words_count }) => ({
          uri,
          type,
          name,
          note: isCountable({ name }) ? `${words_count} ${get('WORDS')}` : undefined,
        }))}
        hint={get('CLICK_ICON_TO_UPLOAD_DOCUMENT')}
        fileName={get('ATTACHMENT')}
        onAdd={pickDocument}
        onRemove={(uri) =>
          form.set({ attachments: documents.filter((document) => document.uri !== uri) })
        }
      />
    </Field>
  );
}

export const DescriptionField = ({ form }: Props) => (
  <FormTextField
    multiline
    isRequired
    form={form}
    field="descriptions"
    title={get('DESCRIPTION_OF_TEXT')}
    placeholderText={get('WRITE_MESSAGE')}
  />
);

type LevelProps = Props & {
  /** Whether the form also offers a stamp. Only certified translators can give one. */
  withStamp?: boolean;
};

export function LevelRows({ form, withStamp }: LevelProps) {
  const level = useField(form, (fields) => fields.selectedTranslatorQualificationLevel);
  return (
    <FieldGroup form={form} title={get('TRANSLATOR_QUALIFICATION_LEVELS')}>
      <FullWidth>
        <View role="radiogroup" aria-label={get('TRANSLATOR_QUALIFICATION_LEVELS')}>
          {TRANSLATOR_QUALIFICATION_LEVELS.map(({ value, text }) => (
            <Choice
              isRadio
              key={value}
              title={get(text)}
              isChosen={value === level}
              onPress={() =>
                form.set({
                  selectedTranslatorQualificationLevel: value,
                  ...(withStamp && value !== 'certified' && { isStamped: false }),
                })
              }
            />
          ))}
        </View>
      </FullWidth>
    </FieldGroup>
  );
}

/** The stamp, confidentiality, delivery, and the customer's phone number. */
export function OptionRows({ form, withStamp }: LevelProps) {
  const isStamped = useField(form, (fields) => fields.isStamped);
  const isConfidential = useField(form, (fields) => fields.isConfidential);
  const delivery = useField(form, (fields) => fields.deliverWith);
  const isStampDisabled = useField(
    form,
    (fields) => !!withStamp && fields.selectedTranslatorQualificationLevel !== 'certified',
  );
  return (
    <>
      <FieldGroup form={form} title={get('ALTERNATIVE')}>
        <FullWidth>
          <Choice
            title={get('NEED_TO_DOCUMENT_THE_DOCUMENT')}
            isChosen={isStamped}
            color={isStampDisabled ? theme.colors.gray : undefined}
            onPress={() =>
              isStampDisabled
                ? showAlert(
                    get('TRANSLATOR_QUALIFICATION_LEVELS'),
                    get('REQUIRES_A_CERTIFIED_TRANSLATOR'),
                  )
                : form.set({ isStamped: !isStamped })
            }
          />
          <Choice
            title={get('IS_DOCUMENT_CONFIDENTIAL')}
            isChosen={isConfidential}
            onPress={() => form.set({ isConfidential: !isConfidential })}
          />
        </FullWidth>
      </FieldGroup>
      <FieldGroup form={form} title={get('HOW_DOCUMENT_BE_DELIVERED_TO_YOU')}>
        <FullWidth>
          <Choice
            isRadio
            title={get('MAIL')}
            isChosen={delivery === 'mail'}
            onPress={() => form.set({ deliverWith: 'mail' })}
          />
          <Choice
            isRadio
            title={get('DO_NOT_SEND_DOCUMENTS_BY_MAIL')}
            note={get('MAKE_IT_AVAILABLE_IN_MY_BOOKING')}
            isChosen={delivery === 'vt_web'}
            onPress={() => form.set({ deliverWith: 'vt_web' })}
          />
        </FullWidth>
      </FieldGroup>
      <FieldGroup form={form} fields={['telephone']}>
        <FormTextField
          isRequired
          form={form}
          field="telephone"
          title={get('TELEPHONE')}
          placeholderText={PHONE_PLACEHOLDER}
          keyboardType="phone-pad"
        />
      </FieldGroup>
    </>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  choice: { minHeight: 50, paddingLeft: 16, paddingRight: 20, paddingVertical: 4 },
  title: { color: colors.darkGray, fontFamily: fonts.regular },
  note: { color: colors.darkGray },
  selected: { color: colors.dusky, fontFamily: fonts.bold },
});
