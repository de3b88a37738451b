import { PressArea, Text } from '@/components';
import { MaterialIcons } from '@/components/basics/iconSets';
import { withoutSeconds } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { BookingStatus, BookingType, BreakTimeOptions } from '@/core/constants';
import { dayjs, fromStockholm } from '@/core/dates';
import { handleDuration } from '@/core/durationText';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking, TextTranslation } from '@/store/bookings/records';
import { BookingRules, isOffer, wordCount } from '@/store/bookings/rules';
import { languageText, durationOf, translatedLanguageName } from '../../card/cardTexts';
import { priceOf, type Details } from '../details';
import { ActionButton, Box, ButtonArea, Detail, Sections, rowStyles, type Section } from './parts';
import { CustomerRows, InterpreterRows, isUnassigned } from './people';
import { ReportingButtons } from './ReportingButtons';

export const FactsCard: Section = (sectionProps) => (
  <Box>
    <Sections
      of={[
        MoneyRows,
        LanguageRows,
        TimeRows,
        ReferenceRows,
        PreferenceRows,
        TranslationPriceRow,
        CustomerRows,
        InterpreterRows,
        ReportingButtons,
        RejectPlannedButton,
      ]}
      {...sectionProps}
    />
  </Box>
);

const RejectPlannedButton: Section = ({ details: { booking }, actions }) =>
  BookingRules.showRejectPlannedBooking(booking) && (
    <ButtonArea>
      <ActionButton title="REJECT" kind="against" onPress={actions.onClickRejectPlannedBooking} />
    </ButtonArea>
  );

/** The end of an exclusive offer. Empty if it has passed. */
function exclusiveEnd({ is_exclusive, exclusive_until }: Booking): string {
  if (!is_exclusive || !exclusive_until) return '';
  const end = fromStockholm(exclusive_until);
  return end.isAfter(dayjs()) ? end.format('YYYY-MM-DD HH:mm:ss') : '';
}

const MoneyRows: Section = ({ details, actions }) => {
  const { booking, isCustomer, isTranslator, isEmployed } = details;
  const { salarySettings, costingOrEarning, isLoading } = details;
  const isAmountShown =
    Config.SHOW_COST_OR_EARNING === 'true' && (costingOrEarning > 0 || isLoading);
  const priceListLink = isTranslator && !isEmployed && (salarySettings || isLoading) && (
    <PriceListLink onPress={salarySettings ? actions.handlePriceLink : undefined} />
  );
  return (
    <>
      {isTranslator && isOffer(booking) && (
        <Detail
          icon="timer-outline"
          title={exclusiveEnd(booking)}
          subTitle={get('EXCLUSIVE_UNTIL')}
        />
      )}
      {isAmountShown ? (
        <Detail
          icon="cash-outline"
          title={`${costingOrEarning || '…'} kr`}
          subTitle={get(isCustomer ? 'COST_FOR_THIS_JOB' : 'EARNING_FOR_THIS_JOB')}
          beside={priceListLink}
        />
      ) : (
        priceListLink && <Detail icon="cash-outline">{priceListLink}</Detail>
      )}
    </>
  );
};

/** Disabled until the URL of the price list is known. */
const PriceListLink = ({ onPress }: { onPress?: () => void }) => (
  <PressArea disabled={!onPress} hitSlop={14} onPress={onPress}>
    <Text style={[rowStyles.title, rowStyles.link]}>{get('PRICE_LIST2')}</Text>
  </PressArea>
);

const LanguageRows: Section = ({ details: { booking } }) => {
  const { type, from_language_id, to_language_id, text_translation: text } = booking;
  if (type !== BookingType.textTranslations) {
    const language = booking.alternative_languages?.length
      ? languageText(booking)
      : translatedLanguageName(from_language_id, booking.language_name);
    return <Detail isMain icon="language-outline" title={language} subTitle={get('LANGUAGE')} />;
  }
  return (
    <>
      <Detail
        icon="book-outline"
        title={translatedLanguageName(from_language_id, text?.from_language)}
        subTitle={get('SOURCE_LANGUAGE')}
      />
      <Detail
        icon="book-outline"
        title={translatedLanguageName(to_language_id, text?.to_language)}
        subTitle={get('TARGET_LANGUAGE')}
      />
      {text && <TranslationRows {...text} />}
    </>
  );
};

const TranslationRows = (text: TextTranslation) => (
  <>
    <Detail
      icon="calendar-outline"
      title={text.translator_deadline}
      subTitle={get('DELIVERY_DATE')}
    />
    <Detail
      icon="rocket-outline"
      title={get(text.is_express ? 'YES' : 'NO')}
      subTitle={get('EXPRESS_BOOKING')}
    />
    <Detail
      icon="document-text-outline"
      title={text.additional_text}
      subTitle={get('TEXT_TO_TRANSLATE')}
    />
    <Detail
      icon="document-text-outline"
      title={text.translated_text}
      subTitle={get('TRANSLATED_TEXT')}
    />
    <Detail
      icon="translate"
      iconSet={MaterialIcons}
      title={wordCount(text)}
      subTitle={get('APPROXIMATE_WORD_COUNT')}
    />
  </>
);

const { pending, started, assigned, completed } = BookingStatus;

function breakText({ status_id, break_minutes }: Booking) {
  const isOver = ![pending, started, assigned].some((status) => status === status_id);
  if (!isOver || !break_minutes) return undefined;
  return BreakTimeOptions.find(({ value }) => value === break_minutes)?.name;
}

const TimeRows: Section = ({ details }) => {
  const { booking, bookingTimeSlots, isFlexibleBooking, isLoading } = details;
  const { canShowTravelTime, travelTimeMessage } = details;
  const isReported = booking.status_id === completed && booking.type !== BookingType.convey;
  return (
    <>
      {isReported && (
        <Detail
          icon="stopwatch-outline"
          title={booking.session_time}
          subTitle={get('SESSION_TIME')}
        />
      )}
      {isFlexibleBooking && (
        <Detail icon="time-outline" subTitle={get('ALL_TIME_SLOTS')}>
          <SlotsList bookingTimeSlots={bookingTimeSlots} />
        </Detail>
      )}
      <Detail icon="cafe-outline" title={breakText(booking)} subTitle={get('BREAK_TIME')} />
      {canShowTravelTime && Config.SHOW_MAX_TRAVEL_TIME === 'true' && (
        <Detail
          icon="car-outline"
          title={get('MAX_TRAVEL_TIME')}
          subTitle={travelTimeMessage || (isLoading ? '…' : '')}
        />
      )}
    </>
  );
};

const SlotsList = ({ bookingTimeSlots }: Pick<Details, 'bookingTimeSlots'>) =>
  bookingTimeSlots.map(({ date, start_time, end_time }) => (
    <Text key={`${date} ${start_time}`} style={slotStyle}>
      {`${date} ${withoutSeconds(start_time)} - ${withoutSeconds(end_time)}`}
    </Text>
  ));

const slotStyle = { color: theme.colors.dusky, fontFamily: theme.fonts.medium };

const ReferenceRows: Section = ({ details, actions }) => {
  const { booking, isCustomer, isTranslator, issueFiles } = details;
  const { additional_field_label } = booking;
  return (
    <>
      <Detail icon="bookmark-outline" title={booking.reference} subTitle={get('REFERENCE')} />
      {isCustomer && Config.LMA === 'true' && (
        <Detail icon="bookmark-outline" title={booking.lma} subTitle="LMA" />
      )}
      <Detail
        icon="bookmark-outline"
        title={booking.additional_field}
        subTitle={additional_field_label || 'Tilläggsinformation'}
      />
      {/* Interpreters only see who ordered the booking once they have the job. */}
      {!(isTranslator && isUnassigned(booking)) && (
        <>
          <Detail icon="person-outline" title={booking.booker_name} subTitle={get('BOOKER_NAME')} />
          <Detail icon="person-outline" title={booking.staff_name} subTitle={get('STAFF_NAME')} />
        </>
      )}
      {!isTranslator &&
        issueFiles.map(({ id, path }) => (
          <Detail
            key={id}
            icon="attach"
            title={get('ISSUE_REPORT')}
            onPress={path ? () => actions.onDownloadIssueFile(path) : undefined}
          />
        ))}
    </>
  );
};

/** The names of genders that are given as codes, such as "male,female". */
const genderText = (codes: string | null | undefined) =>
  (codes ?? '')
    .split(',')
    .filter(Boolean)
    .map((code) => get(code.trim().toUpperCase()))
    .join(', ');

const PreferenceRows: Section = ({ details }) => {
  const { booking, showStatus, handleCountriesName } = details;
  const { type, gender, countries_required } = booking;
  return (
    <>
      {type !== BookingType.convey && (
        <Detail
          icon="hourglass-outline"
          title={handleDuration(durationOf(booking))}
          subTitle={get('DURATION')}
        />
      )}
      <Detail icon="male-female-outline" title={genderText(gender)} subTitle={get('GENDER')} />
      <Detail icon="flag-outline" title={showStatus} subTitle={get('STATUS')} />
      {!!handleCountriesName && (
        <>
          <Detail icon="globe-outline" title={get('COUNTRIES')} subTitle={handleCountriesName} />
          <Detail
            icon="globe-outline"
            title={get('COUNTRIES_PREFFERENCES')}
            subTitle={get(
              countries_required ? 'PREFERE_DIALECT_FOR_COUNTRY' : 'COUNTRY_NICE_TO_HAVE',
            )}
          />
        </>
      )}
    </>
  );
};

const TranslationPriceRow: Section = ({ details }) => {
  const price = priceOf(details);
  return (
    price !== undefined && (
      <Detail
        icon="cash-outline"
        title={price || get('PRICE_TEXT_TRANSLATION')}
        subTitle={get('COST_FOR_THIS_JOB')}
      />
    )
  );
};
