/*
 * Supplies the rows of a translation order: languages, description, translator level, stamp,
 * confidentiality, delivery and telephone. They keep no state of their own; they read fields from
 * the form they are given and write changes back to it. That is also how they affect each other,
 * as when a new level takes away the stamp that another row shows. The names of languages come
 * from the store, since the form has only their ids.
 */
import { View } from 'react-native';
import {
  FieldGroup,
  FieldAnchor,
  Row,
  FormTextField,
  useField,
  useIsMissing,
  FullWidth,
} from '@/components';
import { TRANSLATOR_QUALIFICATION_LEVELS } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { chooseLanguage, chooseLanguages } from '@/screens/booking-create/parts/choose';
import { LanguageRow } from '@/screens/booking-create/parts/OrderRows';
import { OrderSpinner } from '@/screens/booking-create/parts/OrderSpinner';
import type { Language } from '@/store/languages/service';
import { useStore } from '@/store/kit/useStore';
import { Choice } from './Choice';
import type { TranslationForm } from './translationForm';

type Props = { form: TranslationForm };

/**
 * With isSingle the user picks one target language instead of several, but it is stored as a list
 * of one, so code that reads toLanguageIds needn't tell the two cases apart.
 */
export function LanguageRows({ form, isSingle }: Props & { isSingle?: boolean }) {
  const ids = useField(form, (fields) => fields.toLanguageIds);
  const all = useStore(({ languages }) => languages.allLanguages);
  const isMissing = useIsMissing(form, 'toLanguageIds');
  // Keeps the order of the ids and compares them as text. An id without a match in the store gives
  // an empty list, which flatMap drops: of 3 and 15, only 3 is shown if 15 is unknown, though the
  // form still has both. A new choice then replaces the whole list.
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

const PHONE_PLACEHOLDER = '073 00 00 000';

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
  /** Offers a stamp, which only certified translators can give. */
  withStamp?: boolean;
};

/**
 * The level and the stamp change in a single form.set, so the form never holds a stamp beside the
 * new, uncertified level. For "certified" the spread adds nothing and the stamp stays as it is.
 * Going from certified to another level and back leaves the box unticked, as the earlier choice
 * isn't remembered.
 */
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

export function OptionRows({ form, withStamp }: LevelProps) {
  const isStamped = useField(form, (fields) => fields.isStamped);
  const isConfidential = useField(form, (fields) => fields.isConfidential);
  // Both delivery radios share this field, so choosing "mail" unselects "vt_web" without further
  // code. With any other value, neither is chosen.
  const delivery = useField(form, (fields) => fields.deliverWith);
  // Without withStamp this is false at every level, and the stamp can be ticked freely. With it,
  // only "certified" enables the box. A disabled box turns gray but still takes presses, because
  // the press is what tells the user which level is required.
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

/**
 * The field counts uploads, so with two running the spinner stays when the first ends (2 to 1) and
 * goes when the last does (1 to 0). The hook may stand inside the prop because it runs on each
 * render, under no condition.
 */
export const BusyOrderSpinner = ({ form }: Props) => (
  <OrderSpinner isBusy={useField(form, ({ uploading }) => uploading > 0)} />
);
