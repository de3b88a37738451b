import { LinearGradient } from 'expo-linear-gradient';
import { useRef } from 'react';
import { ScrollView, StyleSheet, View, type ScrollViewInstance } from 'react-native';
import {
  Button,
  centeredContent,
  Icon,
  Logo,
  PressArea,
  scrollToFirstMissing,
  Text,
  useField,
} from '@/components';
import { BOOKING_DURATIONS } from '@/core/constants';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { chooseDuration, type Duration } from '../parts/choose';
import { DurationRow, LanguageRow } from '../parts/OrderRows';
import type { NewOrderForm } from './newOrder';
import { LevelsRow } from './Preferences';

type Props = { form: NewOrderForm; submit: () => void };

export function EmergencyBooking({ form, submit }: Props) {
  const page = useRef<ScrollViewInstance>(null);
  const order = () => {
    submit();
    scrollToFirstMissing(form, page.current);
  };
  return (
    <LinearGradient colors={theme.backgroundLinearTwoColors} style={styles.page}>
      <ScrollView ref={page} contentContainerStyle={styles.content}>
        <View style={styles.card}>
          <LanguageRow form={form} />
          <DurationRow form={form} title="HOW_LONG" />
          <LevelsRow form={form} />
        </View>
        <PressArea accessibilityLabel={get('BOOK_NOW')} onPress={order} style={styles.orderButton}>
          <View style={styles.circle}>
            <Icon name="chevron-forward" size={64} color={theme.colors.primary} />
          </View>
          <Text tag="h2" style={styles.label}>
            {get('BOOK_NOW')}
          </Text>
        </PressArea>
      </ScrollView>
    </LinearGradient>
  );
}

const [first, second, third] = BOOKING_DURATIONS;

export const INITIAL_MINUTES_ON_TABLETS = third.value;

/** Turns "45 min" into "45m", and "2 hrs" into "2hrs". */
const shortLabel = ({ label }: Duration) => label.replace('min', 'm').replaceAll(' ', '');

export function EmergencyBookingTablets({
  form,
  submit,
  onPressedDrawer,
}: Props & { onPressedDrawer?: () => void }) {
  const hasLanguage = useField(form, (fields) => fields.languageId !== null);
  const openMenu = () => {
    Router.openDrawer();
    onPressedDrawer?.();
  };
  return (
    <LinearGradient colors={theme.backgroundLinearColors} style={styles.page}>
      <View style={styles.top}>
        <PressArea accessibilityLabel={get('MENU_BUTTON')} onPress={openMenu} style={styles.menu}>
          <Icon name="menu" size={32} color={theme.colors.white} />
        </PressArea>
        <Logo />
        <View style={styles.menu} />
      </View>
      <ScrollView contentContainerStyle={styles.tabletContent}>
        <Text tag="h1" role="heading" style={[styles.text, styles.title]}>
          {get('NEED_AN_INTER_PRETER_URGENGTLY')}
        </Text>
        <Text tag="h2" style={styles.text}>
          {get('TRY_HERE_ONLY_FEW_SECONDS')}
        </Text>
        <View style={styles.card}>
          <LanguageRow form={form} />
          <DurationChips form={form} />
          <LevelsRow form={form} title="MORE_OPTIONS" />
        </View>
        <View style={styles.tabletOrder}>
          <Button
            round
            title={get('BOOK_NOW')}
            tag="h2"
            size="extraLarge"
            color="white"
            titleStyle={hasLanguage && styles.orderTitle}
            isReady={hasLanguage}
            onPress={submit}
          />
        </View>
      </ScrollView>
    </LinearGradient>
  );
}

/**
 * Offers the three shortest durations. A longer one that was selected from the list replaces the
 * third.
 */
function DurationChips({ form }: { form: NewOrderForm }) {
  const minutes = useField(form, (fields) => fields.duration);
  const selected = BOOKING_DURATIONS.find(({ value }) => value === minutes) ?? third;
  const setDuration = ({ value }: Duration) => form.set({ duration: value });
  const last = selected.value > third.value ? selected : third;
  return (
    <View role="radiogroup" aria-label={get('HOW_LONG')} style={styles.chips}>
      {[first, second, last].map((duration) => {
        const isSelected = duration.value === selected.value;
        return (
          <PressArea
            key={duration.value}
            role="radio"
            aria-checked={isSelected}
            accessibilityLabel={duration.label}
            onPress={() => setDuration(duration)}
            style={[styles.chip, isSelected && styles.selected]}
          >
            <Text tag="h2" style={[styles.duration, isSelected && styles.text]}>
              {shortLabel(duration)}
            </Text>
          </PressArea>
        );
      })}
      <PressArea
        accessibilityLabel={get('HOW_LONG')}
        onPress={() => chooseDuration(setDuration)}
        style={styles.chip}
      >
        <Text tag="h2" style={styles.duration}>
          ...
        </Text>
      </PressArea>
    </View>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, justifyContent: 'space-evenly', padding: 16, gap: 24 },
  card: {
    width: '100%',
    maxWidth: 640,
    alignSelf: 'center',
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: colors.white,
  },
  orderButton: { alignSelf: 'center', alignItems: 'center', gap: 12 },
  circle: {
    width: 128,
    height: 128,
    borderRadius: 64,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.white,
    boxShadow: '0 6px 24px rgba(0, 0, 0, 0.3)',
  },
  label: { color: colors.white, fontFamily: fonts.bold },
  top: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: 16,
  },
  menu: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
  tabletContent: {
    flexGrow: 1,
    ...centeredContent,
    justifyContent: 'center',
    padding: 24,
    gap: 20,
  },
  tabletOrder: { ...centeredContent, paddingHorizontal: 16, paddingVertical: 10 },
  orderTitle: { color: colors.primary },
  text: { color: colors.white, textAlign: 'center' },
  title: { fontFamily: fonts.bold },
  chips: { flexDirection: 'row', gap: 12, padding: 20 },
  chip: {
    flex: 1,
    minHeight: 64,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.lightPrimary,
  },
  selected: { backgroundColor: colors.primary },
  duration: { color: colors.dusky, fontFamily: fonts.bold },
});
