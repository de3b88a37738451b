/*
 * Draws one booking as a large card: number, due moment, status, languages, type and duration, and
 * below them the actions as full buttons that the user can fold away. The texts come from the
 * helpers in cardTexts and the buttons from itemButtons, so the only state kept here is whether
 * the buttons are open. Opening the details and pressing a button go through the same function,
 * which logs the action and then reports it to callbackAction. Facts without a value disappear
 * with their titles, so a record with little more than an id can still be shown.
 */
import { useState, type ReactNode } from 'react';
import { LayoutAnimation, StyleSheet, View } from 'react-native';
import { Button, Icon, PressArea, Text, useIsLargeText } from '@/components';
import { PointerPressable } from '@/components/basics/PointerPressable';
import { bookingCustomer } from '@/core/bookingPeople';
import { clockTime } from '@/core/clockTimes';
import { BookingActions, BookingListType, BookingType, type BookingAction } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { moderateScale } from '@/core/scaling';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { itemButtons, type ListType } from './itemButtons';
import type { CallbackAction } from './menuEntries';
import { cardStyles, StatusText } from './parts';
import { PersonalRequest } from './PersonalRequest';
import {
  languageText,
  dueMoment,
  durationOf,
  statusText,
  translationTexts,
  useCardDependencies,
} from './cardTexts';

type Props = {
  data: Booking;
  /**
   * The list that the card stands in. It decides which buttons there are and whether
   * PersonalRequest treats the booking as an offer.
   */
  bookingType?: ListType;
  callbackAction: CallbackAction;
};

/** A large card with all actions as buttons. Only ZEBAPP uses it, for planned bookings. */
export function BookingItem({ data, bookingType, callbackAction }: Props) {
  const { isTranslator } = useCardDependencies();
  const isLargeText = useIsLargeText();
  // Starts open, so the buttons can be used without a press on the arrow. The state belongs to the
  // mounted card and is lost when the card unmounts.
  const [isOpen, setOpen] = useState(true);
  const { id, status_id, type } = data;
  // A duration of 0 is treated like a missing one further down: clockTime isn't called for it.
  const duration = durationOf(data);
  // With this option a customer sees "Pending" for a planned booking. BookingTile leaves the
  // option out and shows "Assigned" for the same status, so the two cards differ on purpose in
  // their tests.
  const status = statusText(data, { isPlannedAssigned: false });
  // Can be missing, for example when only the id is known. The date then vanishes together with
  // its title.
  const due = dueMoment(data);
  // When this is set, a source and a target language take the place of the single language.
  const texts = translationTexts(data);
  // Only interpreters see what type of customer it is. Any part of the path may be absent, so the
  // result can be false or undefined instead of a name, and the foot of the card has to allow for
  // that.
  const customerType = isTranslator && bookingCustomer(data)?.customer_data?.customer_type?.name;
  // Worked out again at each render, so the buttons follow the booking when its status changes. If
  // there are none, the arrow to fold them is left out too.
  const buttons = itemButtons(data, bookingType);

  // Logs first and then tells the caller. The booking is passed on as it came, without the
  // isMissedBooking mark that BookingTile adds when it opens the details.
  const run = (actionType: BookingAction) => {
    logAction(actionType, data);
    callbackAction({ data, actionType });
  };
  // Shared by the upper area of the card, its header and the link in the foot, so all three log
  // and report the same action.
  const openDetails = () => run(BookingActions.view);
  const toggle = () => {
    // Must come before the change of state: LayoutAnimation applies to the next layout, and
    // setOpen is what causes that one.
    LayoutAnimation.spring();
    setOpen(!isOpen);
  };

  return (
    <View style={cardStyles.card}>
      <PersonalRequest
        booking={data}
        isOffer={bookingType === BookingListType.potentialBooking}
        isLarge
      >
        <PointerPressable onPress={openDetails}>
          <PressArea
            accessibilityLabel={splitTextFoVoiceOver(id, status)}
            onPress={openDetails}
            style={styles.header}
          >
            <Text style={cardStyles.number}>{`${get('BOKN_ID')}: ${id}`}</Text>
          </PressArea>
          <View style={styles.facts}>
            <TitledFact title={get(type === BookingType.convey ? 'DEADLINE' : 'DATE_AND_TIME')}>
              {due && (
                <Text tag="h2" style={styles.when}>
                  {`${due.format('DD MMM YYYY')} ${get('AT')} ${due.format('HH:mm')}`}
                </Text>
              )}
            </TitledFact>
            <TitledFact title={get('STATUS')}>
              {status && <StatusText statusId={status_id} text={status} />}
            </TitledFact>
          </View>
          <View style={[styles.columns, !isLargeText && styles.sideBySide]}>
            <View style={[styles.column, !isLargeText && styles.half]}>
              {texts ? (
                <>
                  <TitledFact title={get('SOURCE_LANGUAGE')} value={texts.from} />
                  <TitledFact title={get('TARGET_LANGUAGE')} value={texts.to} />
                </>
              ) : (
                <TitledFact title={get('LANGUAGE')} value={languageText(data)} />
              )}
            </View>
            <View style={[styles.column, !isLargeText && [styles.half, styles.second]]}>
              <TitledFact title={get('TYPE')} value={type && BookingRules.bookingType(type)} />
              <TitledFact title={get('DURATION')} value={duration ? clockTime(duration) : ''} />
            </View>
          </View>
        </PointerPressable>
        <View style={styles.foot}>
          <Text style={styles.customerType}>{customerType || ''}</Text>
          <PressArea onPress={openDetails} style={styles.view}>
            <Icon name="md-eye" size={moderateScale(18)} color={theme.colors.primary} />
            <Text style={styles.viewText}>{get('VIEW_DETAILS')}</Text>
          </PressArea>
        </View>
        {buttons.length > 0 && (
          <PressArea
            accessibilityLabel={get('MORE_CHOICES2')}
            aria-expanded={isOpen}
            onPress={toggle}
            style={styles.arrow}
          >
            <Icon
              name={isOpen ? 'chevron-up' : 'chevron-down'}
              size={moderateScale(20)}
              color={theme.textColor.dark}
            />
          </PressArea>
        )}
        {isOpen && buttons.length > 0 && (
          <View style={styles.buttons}>
            {buttons.map(({ title, color, isQuiet, actionType }) => (
              <Button
                key={actionType}
                noMargin
                round
                title={get(title)}
                color={color}
                textColor={color === 'blue' ? 'dark' : 'light'}
                outline={isQuiet}
                onPress={() => run(actionType)}
              />
            ))}
          </View>
        )}
      </PersonalRequest>
    </View>
  );
}

type TitledFactProps = { title: string; value?: string; children?: ReactNode };

/**
 * Puts a title over the children if there are any, and otherwise over the value. With neither it
 * returns null, so a title never stands alone. Callers can therefore pass `due && ...` as the
 * child: without a due date, the whole fact is gone.
 */
const TitledFact = ({ title, value, children }: TitledFactProps) =>
  value || children ? (
    <View style={styles.titled}>
      <Text tag="h5" style={styles.title}>
        {title}
      </Text>
      {children ?? <Text style={styles.value}>{value}</Text>}
    </View>
  ) : null;

/**
 * `half` and `second` are used only at normal text size, when the columns stand side by side. With
 * large text the columns are stacked at full width, and the dividing line to the left of the
 * second one goes as well.
 */
const styles = StyleSheet.create({
  header: { paddingTop: 14, paddingHorizontal: 16 },
  facts: { padding: 16, gap: 14 },
  when: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  columns: {
    marginHorizontal: 16,
    paddingVertical: 14,
    gap: 12,
    borderTopWidth: 1,
    borderColor: theme.colors.grey,
  },
  sideBySide: { flexDirection: 'row' },
  column: { gap: 12 },
  half: { flex: 1 },
  second: { paddingLeft: 14, borderLeftWidth: 1, borderColor: theme.colors.grey },
  titled: { gap: 2 },
  title: { color: theme.textColor.dark },
  value: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    marginHorizontal: 16,
    borderTopWidth: 1,
    borderColor: theme.colors.grey,
  },
  customerType: { flexGrow: 1, flexShrink: 1, color: theme.colors.dusky },
  view: { flexDirection: 'row', alignItems: 'center', minHeight: 48, gap: 6 },
  viewText: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  arrow: { alignItems: 'center', justifyContent: 'center', minHeight: 32 },
  buttons: { paddingHorizontal: 16, paddingBottom: 16, gap: 10 },
});
