import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  Button,
  Counter,
  SceneFrame,
  LightBoxModal,
  QuietButton,
  Spinner,
  Text,
  column,
} from '@/components';
import { handleAccesability } from '@/core/appHelpers';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { askToCancel } from '@/screens/bookings/cardActions';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { leaveFor, toBookings, useSearch } from './useSearch';

type Props = { booking: Booking };

/** The wait for an interpreter who comes to the phone now. */
export const BookingCounter = ({ booking }: Props) => <Wait key={booking.id} booking={booking} />;

function Wait({ booking: ordered }: Props) {
  const { id, due, language_name } = ordered;
  const isCustomer = useStore(({ user }) => user.isCustomer);
  const { booking, isExpired, loading, look, expire } = useSearch(ordered, isCustomer);
  const [now] = useState(() => new Date());
  const { cancelBooking } = useActions(bookings);
  const interpreter = booking?.assigned_translator;
  const number = interpreter?.phone || interpreter?.mobile;

  const cancel = () =>
    askToCancel(() => {
      logAction('Cancel Booking', ordered);
      cancelBooking(ordered);
      toBookings();
    });

  return (
    <LightBoxModal>
      <SceneFrame hideUrgentInfoBox title="BOOKING">
        <ScrollView contentContainerStyle={styles.page}>
          <Text tag="h2" role="heading" style={styles.title}>
            {get('BOOKING_EMERGENCY')}
          </Text>
          {isExpired && (
            <Text tag="h3" role="alert" style={styles.text}>
              {get('BOOKING_EXPIRED')}
            </Text>
          )}
          {!booking && !isExpired && (
            <>
              <Text tag="h3" style={styles.text}>
                {get('FIND_INTERPRETER')}
              </Text>
              <Counter
                bookingId={id}
                fromDate={now}
                toDate={due ?? now}
                onBeforeEnd={isCustomer ? look : undefined}
                onReachEnd={isCustomer ? expire : undefined}
                containerStyle={styles.round}
                timerStyle={styles.time}
              />
            </>
          )}
          <Text tag="h3" aria-label={handleAccesability(`#${id}`)} style={styles.text}>
            {`#${id}`}
          </Text>
          <Text tag="h2" style={styles.title}>
            {language_name}
          </Text>
          {booking && (
            <View aria-live="polite" style={styles.found}>
              <Text tag="h3" style={styles.title}>
                {get('BOOKING_ACCEPTED')}
              </Text>
              <Text tag="h3" style={styles.text}>
                {`${get('INTERPRETER')}: ${interpreter?.name ?? ''}`}
              </Text>
              {!!number && (
                <Text tag="h3" style={styles.text}>
                  {`${get('REACHABLE_BY_NUMBER')}: ${number}`}
                </Text>
              )}
            </View>
          )}
        </ScrollView>
        <View style={styles.button}>
          {booking || isExpired ? (
            <Button
              round
              size="large"
              textColor="light"
              title={get('OK')}
              onPress={booking ? () => toDetails(booking) : toBookings}
            />
          ) : (
            <QuietButton title={get('CANCEL')} onPress={cancel} />
          )}
        </View>
        <Spinner visible={loading} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const toDetails = (booking: Booking) => leaveFor(() => Router.open('bookingDetails', { booking }));

const side = moderateScale(180);
const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 24, gap: 16 },
  title: { color: colors.dusky, fontFamily: fonts.bold, textAlign: 'center' },
  text: { color: colors.darkGray, textAlign: 'center' },
  round: {
    width: side,
    height: side,
    borderRadius: side / 2,
    borderWidth: 6,
    borderColor: colors.primary,
    alignItems: 'center',
    justifyContent: 'center',
  },
  time: { color: colors.dusky, fontFamily: fonts.bold, fontSize: moderateScale(40) },
  found: { alignItems: 'center', gap: 8 },
  button: { ...column, padding: 12 },
});
