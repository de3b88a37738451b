import MaterialIcons from '@expo/vector-icons/MaterialIcons';
import { BookingType } from '@/core/constants';
import { get } from '@/i18n';
import type { TextTranslation } from '@/store/bookings/records';
import { languageText, listedLanguage } from '../../card/texts';
import { wordCount } from './translationFiles';
import type { Section } from './props';
import { Row } from './Row';

/** The language of a meeting; of a text both, and what there is to translate. */
export const LanguageRows: Section = ({ details: { booking } }) => {
  const { type, from_language_id, to_language_id, text_translation: text } = booking;
  if (type !== BookingType.textTranslations) {
    const language = booking.alternative_languages?.length
      ? languageText(booking)
      : listedLanguage(from_language_id, booking.language_name);
    return <Row isBold icon="language-outline" title={language} subTitle={get('LANGUAGE')} />;
  }
  return (
    <>
      <Row
        icon="book-outline"
        title={listedLanguage(from_language_id, text?.from_language)}
        subTitle={get('SOURCE_LANGUAGE')}
      />
      <Row
        icon="book-outline"
        title={listedLanguage(to_language_id, text?.to_language)}
        subTitle={get('TARGET_LANGUAGE')}
      />
      {text && <TextRows {...text} />}
    </>
  );
};

const TextRows = (text: TextTranslation) => (
  <>
    <Row icon="calendar-outline" title={text.translator_deadline} subTitle={get('DELIVERY_DATE')} />
    <Row
      icon="rocket-outline"
      title={get(text.is_express ? 'YES' : 'NO')}
      subTitle={get('EXPRESS_BOOKING')}
    />
    <Row
      icon="document-text-outline"
      title={text.additional_text}
      subTitle={get('TEXT_TO_TRANSLATE')}
    />
    <Row
      icon="document-text-outline"
      title={text.translated_text}
      subTitle={get('TRANSLATED_TEXT')}
    />
    <Row
      icon="translate"
      iconSet={MaterialIcons}
      title={wordCount(text)}
      subTitle={get('APPROXIMATE_WORD_COUNT')}
    />
  </>
);
