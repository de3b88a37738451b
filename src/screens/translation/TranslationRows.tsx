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
  TypedField,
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

/** From which language into which others, or into which one. */
export function LanguageRows({ form, isSingle }: Props & { isSingle?: boolean }) {
  const ids = useField(form, (fields) => fields.toLanguageIds);
  const all = useStore(({ languages }) => languages.allLanguages);
  const isMissing = useIsMissing(form, 'toLanguageIds');
  const chosen = ids.flatMap((id) => all.find((each) => String(each.id) === String(id)) ?? []);
  const set = (languages: Language[]) => form.set({ toLanguageIds: languages.map(({ id }) => id) });
  return (
    <>
      <LanguageRow form={form} title="SOURCE_LANGUAGE" note={get('SOURCE_LANGUAGE_EXPLAINATION')} />
      <FieldAnchor form={form} fields={['toLanguageIds']}>
        <Row
          isRequired
          isMissing={isMissing}
          title={get('TARGET_LANGUAGE')}
          value={chosen.map(({ language }) => language).join(', ')}
          note={isMissing ? undefined : get('TARGET_LANGUAGE_EXPLAINATION')}
          onPress={() =>
            isSingle
              ? chooseLanguage(chosen[0], (language) => set([language]))
              : chooseLanguages(chosen, set)
          }
        />
      </FieldAnchor>
    </>
  );
}

type ChoiceProps = {
  /** One of several, rather than on or off. */
  isOneOf?: boolean;
  title: string;
  note?: string;
  /** Stands at the end. */
  end?: string;
  isChosen: boolean;
  color?: string;
  onPress: () => void;
};

export const Choice = ({ isOneOf, title, note, end, isChosen, color, onPress }: ChoiceProps) => (
  <ListItem
    role={isOneOf ? 'radio' : 'checkbox'}
    checked={isChosen}
    accessibilityLabel={[title, note, end].filter(Boolean).join(', ')}
    onPress={onPress}
    listItemContainerStyle={styles.choice}
    renderLeftComponent={() =>
      isOneOf ? (
        <RadioMark isSelected={isChosen} color={color} />
      ) : (
        <CheckMark isChecked={isChosen} color={color} />
      )
    }
    renderTitleComponent={() => (
      <>
        <Text tag="h3" style={[styles.title, isChosen && styles.chosen]}>
          {title}
        </Text>
        {!!note && (
          <Text tag="h4" style={styles.note}>
            {note}
          </Text>
        )}
      </>
    )}
    renderRightComponent={end ? () => <Text style={styles.note}>{end}</Text> : undefined}
  />
);

/** The hint of a field that is somebody's number, as everywhere. */
const PHONE = '073 00 00 000';

const LONGEST = 30;

const shortened = (text: string) => (text.length > LONGEST ? `${text.slice(0, LONGEST)}...` : text);

/** Documents or a typed text: what the other holds is kept, should the customer come back to it. */
export function Material({ form }: Props) {
  const kind = useField(form, (fields) => fields.textTransType);
  const words = useField(form, (fields) => wordsText(fields.textToTranslate));
  return (
    <FieldGroup form={form} fields={['attachments', 'textToTranslate']}>
      <FullWidth>
        <Choice
          isOneOf
          title={get('UPLOAD_DOCUMENT')}
          isChosen={kind === 'document'}
          onPress={() => form.set({ textTransType: 'document' })}
        />
      </FullWidth>
      {kind === 'document' && <NewDocuments form={form} />}
      <FullWidth>
        <Choice
          isOneOf
          title={shortened(get('TEXT_TO_TRANSLATE'))}
          end={words}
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
  <TypedField
    multiline
    isRequired
    form={form}
    field="textToTranslate"
    placeholderText={get('WRITE_MESSAGE')}
    {...field}
  />
);

/** A count that is so low says that the document holds pictures of words. */
const FEW = 5;

/** Gives what opens the choice of a document, which joins the form once the storage has it. */
export function useDocuments(form: TranslationForm, marks: Partial<TextDocument> = {}) {
  const { getWordCount } = useActions(bookings);
  const add = ({ uri, type, name, fileName, ...picked }: MediaRecord) => {
    if (!uri) return;
    const file = { uri, type, name: name ?? fileName };
    const count = (change: number) => form.set({ uploading: form.get().uploading + change });
    count(1);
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
          words_count: words > FEW ? words : 0,
          ...marks,
        };
        form.set({ attachments: [...form.get().attachments, document] });
      },
      onFinish: () => count(-1),
    });
  };
  return () => Router.open('documentPickerModal', { enableResizeImage: true, callback: add });
}

function NewDocuments({ form }: Props) {
  const documents = useField(form, (fields) => fields.attachments);
  const isMissing = useIsMissing(form, 'attachments');
  const choose = useDocuments(form);
  return (
    <Field isMissing={isMissing}>
      <FileBox
        required
        isMissing={isMissing}
        files={documents.map(({ uri = '', type, name, words_count }) => ({
          uri,
          type,
          name,
          note: isCountable({ name }) ? `${words_count} ${get('WORDS')}` : undefined,
        }))}
        hint={get('CLICK_ICON_TO_UPLOAD_DOCUMENT')}
        fileName={get('ATTACHMENT')}
        onAdd={choose}
        onRemove={(uri) =>
          form.set({ attachments: documents.filter((document) => document.uri !== uri) })
        }
      />
    </Field>
  );
}

export const DescriptionField = ({ form }: Props) => (
  <TypedField
    multiline
    isRequired
    form={form}
    field="descriptions"
    title={get('DESCRIPTION_OF_TEXT')}
    placeholderText={get('WRITE_MESSAGE')}
  />
);

type LevelProps = Props & {
  /** Only a certified translator stamps: the one goes with the other. */
  stamps?: boolean;
};

export function LevelRows({ form, stamps }: LevelProps) {
  const level = useField(form, (fields) => fields.selectedTranslatorQualificationLevel);
  return (
    <FieldGroup form={form} title={get('TRANSLATOR_QUALIFICATION_LEVELS')}>
      <FullWidth>
        <View role="radiogroup" aria-label={get('TRANSLATOR_QUALIFICATION_LEVELS')}>
          {TRANSLATOR_QUALIFICATION_LEVELS.map(({ value, text }) => (
            <Choice
              isOneOf
              key={value}
              title={get(text)}
              isChosen={value === level}
              onPress={() =>
                form.set({
                  selectedTranslatorQualificationLevel: value,
                  ...(stamps && value !== 'certified' && { isStamped: false }),
                })
              }
            />
          ))}
        </View>
      </FullWidth>
    </FieldGroup>
  );
}

/** A stamp, secrecy, and how the translation comes. */
export function OptionRows({ form, stamps }: LevelProps) {
  const isStamped = useField(form, (fields) => fields.isStamped);
  const isConfidential = useField(form, (fields) => fields.isConfidential);
  const way = useField(form, (fields) => fields.deliverWith);
  const isRefused = useField(
    form,
    (fields) => !!stamps && fields.selectedTranslatorQualificationLevel !== 'certified',
  );
  return (
    <>
      <FieldGroup form={form} title={get('ALTERNATIVE')}>
        <FullWidth>
          <Choice
            title={get('NEED_TO_DOCUMENT_THE_DOCUMENT')}
            isChosen={isStamped}
            color={isRefused ? theme.colors.gray : undefined}
            onPress={() =>
              isRefused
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
            isOneOf
            title={get('MAIL')}
            isChosen={way === 'mail'}
            onPress={() => form.set({ deliverWith: 'mail' })}
          />
          <Choice
            isOneOf
            title={get('DO_NOT_SEND_DOCUMENTS_BY_MAIL')}
            note={get('MAKE_IT_AVAILABLE_IN_MY_BOOKING')}
            isChosen={way === 'vt_web'}
            onPress={() => form.set({ deliverWith: 'vt_web' })}
          />
        </FullWidth>
      </FieldGroup>
      <FieldGroup form={form} fields={['telephone']}>
        <TypedField
          isRequired
          form={form}
          field="telephone"
          title={get('TELEPHONE')}
          placeholderText={PHONE}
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
  chosen: { color: colors.dusky, fontFamily: fonts.bold },
});
