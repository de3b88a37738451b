import { useState, type ReactNode } from 'react';
import { LayoutAnimation, StyleSheet, View } from 'react-native';
import { Button, Icon, PressArea, Text, useIsLargeText } from '@/components';
import { PointerPressable } from '@/components/basics/PointerPressable';
import { AppStore } from '@/core/appStore';
import { bookingCustomer } from '@/core/bookingPeople';
import { clockTime } from '@/core/clockTimes';
import {
  BookingActions,
  BookingListType,
  BookingStatus,
  BookingType,
  type BookingAction,
} from '@/core/constants';
import { logAction } from '@/core/logAction';
import { moderateScale } from '@/core/scaling';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { noShowKey, type CallbackAction } from './menuEntries';
import { cardStyles, NamedInterpreter, StatusText } from './parts';
import {
  languageText,
  lengthOf,
  momentOf,
  statusText,
  translationTexts,
  useCardDependencies,
} from './bookingTexts';

type Props = {
  data: Booking;
  /** The list in which the card is shown. It decides which buttons there are. */
  bookingType?: ListType;
  callbackAction: CallbackAction;
};

/** A large card with all actions as buttons. ZEBAPP shows planned bookings this way. */
export function BookingItem({ data, bookingType, callbackAction }: Props) {
  const { isTranslator } = useCardDependencies();
  const isLargeText = useIsLargeText();
  const [isOpen, setOpen] = useState(true);
  const { id, status_id, type } = data;
  const length = lengthOf(data);
  const status = statusText(data, { isPlannedAssigned: false });
  const moment = momentOf(data);
  const texts = translationTexts(data);
  const customerType = isTranslator && bookingCustomer(data)?.customer_data?.customer_type?.name;
  const buttons = itemButtons(data, bookingType);

  const send = (actionType: BookingAction) => {
    logAction(actionType, data);
    callbackAction({ data, actionType });
  };
  const view = () => send(BookingActions.view);
  const toggle = () => {
    LayoutAnimation.spring();
    setOpen(!isOpen);
  };

  return (
    <View style={cardStyles.card}>
      <NamedInterpreter
        booking={data}
        hasMessage={bookingType === BookingListType.potentialBooking}
        isLarge
      >
        <PointerPressable onPress={view}>
          <PressArea
            accessibilityLabel={splitTextFoVoiceOver(id, status)}
            onPress={view}
            style={styles.header}
          >
            <Text style={cardStyles.number}>{`${get('BOKN_ID')}: ${id}`}</Text>
          </PressArea>
          <View style={styles.facts}>
            <Titled title={get(type === BookingType.convey ? 'DEADLINE' : 'DATE_AND_TIME')}>
              {moment && (
                <Text tag="h2" style={styles.when}>
                  {`${moment.format('DD MMM YYYY')} ${get('AT')} ${moment.format('HH:mm')}`}
                </Text>
              )}
            </Titled>
            <Titled title={get('STATUS')}>
              {status && <StatusText statusId={status_id} text={status} />}
            </Titled>
          </View>
          <View style={[styles.columns, !isLargeText && styles.sideBySide]}>
            <View style={[styles.column, !isLargeText && styles.half]}>
              {texts ? (
                <>
                  <Titled title={get('SOURCE_LANGUAGE')} value={texts.from} />
                  <Titled title={get('TARGET_LANGUAGE')} value={texts.to} />
                </>
              ) : (
                <Titled title={get('LANGUAGE')} value={languageText(data)} />
              )}
            </View>
            <View style={[styles.column, !isLargeText && [styles.half, styles.second]]}>
              <Titled title={get('TYPE')} value={type && BookingRules.bookingType(type)} />
              <Titled title={get('DURATION')} value={length ? clockTime(length) : ''} />
            </View>
          </View>
        </PointerPressable>
        <View style={styles.foot}>
          <Text style={styles.customerType}>{customerType || ''}</Text>
          <PressArea onPress={view} style={styles.view}>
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
                onPress={() => send(actionType)}
              />
            ))}
          </View>
        )}
      </NamedInterpreter>
    </View>
  );
}

type TitledProps = { title: string; value?: string; children?: ReactNode };

const Titled = ({ title, value, children }: TitledProps) =>
  value || children ? (
    <View style={styles.titled}>
      <Text tag="h5" style={styles.title}>
        {title}
      </Text>
      {children ?? <Text style={styles.value}>{value}</Text>}
    </View>
  ) : null;

const lineColor = theme.colors.grey;

export type ListType = (typeof BookingListType)[keyof typeof BookingListType];

type ItemButton = {
  title: TextKey;
  color: 'blue' | 'danger' | 'darkGray';
  /** Shows the button outlined instead of filled. Used for "Reject" and "Not delivered". */
  isQuiet: boolean;
  actionType: BookingAction;
};

type ListAction = [
  actionType: BookingAction,
  title: TextKey | ((booking: Booking) => TextKey),
  isShown: (booking: Booking) => boolean,
  color?: ItemButton['color'],
];

const isConveying = (status: number) => (booking: Booking) =>
  AppStore.getState().user.isTranslator &&
  booking.type === BookingType.convey &&
  booking.status_id === status;

const { myBooking, potentialBooking, plannedBookings, historicBooking } = BookingListType;
const { assigned, started } = BookingStatus;
const { showCustomerDidNotCall, showEndSession } = BookingRules;

const reportNoShow: ListAction = [
  BookingActions.customerDidNotCall,
  noShowKey,
  showCustomerDidNotCall,
  'danger',
];

/** The buttons of a card, by the list in which it is shown. */
const listActions: Record<ListType, ListAction[]> = {
  [myBooking]: [
    [BookingActions.edit, 'EDIT', BookingRules.showEditBooking, 'blue'],
    [BookingActions.cancel, 'CANCEL_BOOKING', BookingRules.showCancelBooking, 'blue'],
    reportNoShow,
    [BookingActions.submitFile, 'SUBMIT_TRANSLATION', BookingRules.showSubmitFile],
    [BookingActions.startConvey, 'START_JOB', isConveying(assigned)],
    [BookingActions.doneConvey, 'JOB_DONE', isConveying(started)],
    [BookingActions.notDoneConvey, 'JOB_NOT_DONE', isConveying(started)],
    [
      BookingActions.end,
      'END_SESSION',
      (booking) => booking.type !== BookingType.convey && showEndSession(booking),
    ],
  ],
  [potentialBooking]: [[BookingActions.accept, 'ACCEPT_BOOKING', BookingRules.showAcceptBooking]],
  [plannedBookings]: [[BookingActions.reject, 'REJECT', BookingRules.showRejectPlannedBooking]],
  [historicBooking]: [
    reportNoShow,
    [BookingActions.feedback, 'FEEDBACK', BookingRules.showFeedback],
    [BookingActions.sessionTime, 'EDIT_SESSION', BookingRules.showSessionTime],
    [BookingActions.journeyTime, 'TRAVEL_TIME', BookingRules.showTravelTime],
  ],
};

export const itemButtons = (booking: Booking, list?: ListType): ItemButton[] =>
  (list ? listActions[list] : [])
    .filter(([, , isShown]) => isShown(booking))
    .map(([actionType, title, , color = 'darkGray']) => ({
      actionType,
      title: typeof title === 'string' ? title : title(booking),
      color,
      isQuiet: actionType === BookingActions.reject || actionType === BookingActions.notDoneConvey,
    }));

const styles = StyleSheet.create({
  header: { paddingTop: 14, paddingHorizontal: 16 },
  facts: { padding: 16, gap: 14 },
  when: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  columns: {
    marginHorizontal: 16,
    paddingVertical: 14,
    gap: 12,
    borderTopWidth: 1,
    borderColor: lineColor,
  },
  sideBySide: { flexDirection: 'row' },
  column: { gap: 12 },
  half: { flex: 1 },
  second: { paddingLeft: 14, borderLeftWidth: 1, borderColor: lineColor },
  titled: { gap: 2 },
  title: { color: theme.textColor.dark },
  value: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    marginHorizontal: 16,
    borderTopWidth: 1,
    borderColor: lineColor,
  },
  customerType: { flexGrow: 1, flexShrink: 1, color: theme.colors.dusky },
  view: { flexDirection: 'row', alignItems: 'center', minHeight: 48, gap: 6 },
  viewText: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  arrow: { alignItems: 'center', justifyContent: 'center', minHeight: 32 },
  buttons: { paddingHorizontal: 16, paddingBottom: 16, gap: 10 },
});
