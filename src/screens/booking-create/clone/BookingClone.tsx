import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  CheckMark,
  SceneFrame,
  FormButtons,
  LoadFailure,
  PressArea,
  Spinner,
  SubmitBar,
  Text,
  column,
} from '@/components';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { settled } from '@/store/kit/settled';
import { useActions, useStore } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import type { Person } from '@/store/translators';
import { TranslatorService } from '@/store/translators';
import { useWholeBooking } from '../details/useWholeBooking';
import { detailsOf, prefillsOf } from './details';

type Props = { booking: Booking };

/** Starts an order from an earlier booking, of which it takes over what is ticked. */
export function BookingClone({ booking: listed }: Props) {
  const { booking, failure, load } = useWholeBooking(listed);
  const { getTranslatorLevels } = useActions(translators);
  useEffect(() => {
    getTranslatorLevels();
  }, [getTranslatorLevels]);
  return (
    <SceneFrame title={`Booking #: ${listed.id}`} isTitleTranslationCode={false}>
      {booking && <Details key={booking.id} booking={booking} />}
      <LoadFailure reason={failure} onRetry={load} />
      <Spinner visible={!booking && failure === undefined} />
    </SceneFrame>
  );
}

function Details({ booking }: Props) {
  const levels = useStore((state) => state.translators.translatorLevels);
  // So that the language's name is there as soon as it is known.
  useStore((state) => state.languages.allLanguages);
  const { interpreters, loading } = useInterpreters(booking);
  const details = detailsOf(booking, levels, interpreters);
  /** What arrives late is ticked like the rest; what was left out stays out. */
  const [leftOut, setLeftOut] = useState<string[]>([]);
  const isTicked = (key: string) => !leftOut.includes(key);
  const isAll = leftOut.length === 0;
  const toggle = (key: string) =>
    setLeftOut(isTicked(key) ? [...leftOut, key] : leftOut.filter((each) => each !== key));

  const clone = () => {
    logAction('Clone Booking', booking);
    const taken = details.filter(({ key }) => isTicked(key));
    Router.open('createBookingFromClone', {
      emergency: false,
      prefills: prefillsOf(taken, booking),
    });
  };

  return (
    <>
      <ScrollView contentContainerStyle={styles.page}>
        <Text tag="h3" style={styles.question}>
          {get('BOOKING_CLONE_QUESTIONS')}
        </Text>
        <Line
          label={get('SELECT_ALL')}
          isTicked={isAll}
          onPress={() => setLeftOut(isAll ? details.map(({ key }) => key) : [])}
        />
        {details.map(({ key, label, shown }) => (
          <Line
            key={key}
            label={`${get(label)}:`}
            value={shown}
            isTicked={isTicked(key)}
            onPress={() => toggle(key)}
          />
        ))}
      </ScrollView>
      <SubmitBar>
        <FormButtons title="CLONE" onPress={clone} />
      </SubmitBar>
      <Spinner visible={loading} />
    </>
  );
}

const read = settled(TranslatorService.getTranslatorsByIds);

/** Whom the booking asks for by name. */
function useInterpreters({ specific_translators }: Booking) {
  const ids = (specific_translators ?? [])
    .flatMap(({ translator_id }) => translator_id ?? [])
    .join();
  const [found, setFound] = useState<Person[]>();
  useEffect(() => {
    if (!ids) return;
    let isGone = false;
    void read(ids).then((result) => !isGone && setFound(result.ok ? result.answer : []));
    return () => {
      isGone = true;
    };
  }, [ids]);
  return { interpreters: found ?? [], loading: !!ids && !found };
}

type LineProps = { label: string; value?: string; isTicked: boolean; onPress: () => void };

const Line = ({ label, value, isTicked, onPress }: LineProps) => (
  <PressArea
    role="checkbox"
    aria-checked={isTicked}
    accessibilityLabel={[label, value].filter(Boolean).join(' ')}
    onPress={onPress}
    style={styles.line}
  >
    <CheckMark isChecked={isTicked} />
    <View style={styles.words}>
      <Text style={[styles.label, value === undefined && styles.all]}>{label}</Text>
      {value !== undefined && <Text style={styles.value}>{value}</Text>}
    </View>
  </PressArea>
);

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  page: { ...column, paddingBottom: 16 },
  question: {
    paddingHorizontal: 20,
    paddingVertical: 16,
    color: colors.dusky,
    fontFamily: fonts.medium,
  },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    gap: 12,
    paddingHorizontal: 20,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderBottomColor: borderColors.light,
  },
  // Large letters put the value under its label.
  words: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  label: { flexGrow: 1, flexBasis: 130, color: colors.darkGray },
  all: { color: colors.dusky, fontFamily: fonts.bold },
  value: { flexGrow: 1, flexBasis: 130, color: colors.dusky, fontFamily: fonts.bold },
});
