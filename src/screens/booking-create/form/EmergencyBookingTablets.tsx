import { LinearGradient } from 'expo-linear-gradient';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button, Icon, Logo, PressArea, Text, column } from '@/components';
import { BOOKING_DURATIONS } from '@/core/constants';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { chooseDuration } from '../parts/choose';
import { useField } from '../parts/formRecord';
import type { Duration } from '../parts/options';
import { Row } from '../parts/Row';
import { chosenLevels, type OrderFormRecord } from './fields';
import { LanguageRow } from './LanguageRow';
import { openLevels } from './LevelsRow';

type Props = { form: OrderFormRecord; submit: () => void; onPressedDrawer?: () => void };

const [short, half, usual] = BOOKING_DURATIONS;

/** What a tablet's form starts with. */
export const usualDuration: Duration = usual;

/** "45m" of "45 min", and "2hrs" of "2 hrs". */
const shortLabel = ({ label }: Duration) => label.replace('min', 'm').replaceAll(' ', '');

/** As on phones, with room for what is chosen most. */
export function EmergencyBookingTablets({ form, submit, onPressedDrawer }: Props) {
  const hasLanguage = useField(form, (fields) => !!fields.selectedLanguage);
  const levels = useField(form, (fields) => chosenLevels(fields).length);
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
      <ScrollView contentContainerStyle={styles.content}>
        <Text tag="h1" role="heading" style={[styles.text, styles.title]}>
          {get('NEED_AN_INTER_PRETER_URGENGTLY')}
        </Text>
        <Text tag="h2" style={styles.text}>
          {get('TRY_HERE_ONLY_FEW_SECONDS')}
        </Text>
        <View style={styles.card}>
          <LanguageRow form={form} />
          <DurationChips form={form} />
          <Row title={get('MORE_OPTIONS')} value={levels} onPress={() => openLevels(form)} />
        </View>
        <Button
          round
          title={get('BOOK_NOW')}
          tag="h2"
          size="extraLarge"
          color="secondary"
          textColor="light"
          disabled={!hasLanguage}
          onPress={submit}
        />
      </ScrollView>
    </LinearGradient>
  );
}

function DurationChips({ form }: { form: OrderFormRecord }) {
  const chosen = useField(form, (fields) => fields.selectedDuration) ?? usual;
  const set = (selectedDuration: Duration) => form.set({ selectedDuration });
  const chips = [short, half, chosen.value > usual.value ? chosen : usual];
  return (
    <View role="radiogroup" aria-label={get('HOW_LONG')} style={styles.chips}>
      {chips.map((duration) => {
        const isChosen = duration.value === chosen.value;
        return (
          <PressArea
            key={duration.value}
            role="radio"
            aria-checked={isChosen}
            accessibilityLabel={duration.label}
            onPress={() => set(duration)}
            style={[styles.chip, isChosen && styles.chosen]}
          >
            <Text tag="h2" style={[styles.duration, isChosen && styles.text]}>
              {shortLabel(duration)}
            </Text>
          </PressArea>
        );
      })}
      <PressArea
        accessibilityLabel={get('HOW_LONG')}
        onPress={() => chooseDuration(set)}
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
  top: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: 16,
  },
  menu: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
  content: {
    flexGrow: 1,
    ...column,
    justifyContent: 'center',
    padding: 24,
    gap: 20,
  },
  text: { color: colors.white, textAlign: 'center' },
  title: { fontFamily: fonts.bold },
  card: { borderRadius: 14, overflow: 'hidden', backgroundColor: colors.white },
  chips: { flexDirection: 'row', gap: 12, padding: 20 },
  chip: {
    flex: 1,
    minHeight: 64,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.lightPrimary,
  },
  chosen: { backgroundColor: colors.primary },
  duration: { color: colors.dusky, fontFamily: fonts.bold },
});
