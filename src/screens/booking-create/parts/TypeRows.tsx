import { StyleSheet, View } from 'react-native';
import { Icon, ListItem, PressArea, RadioMark, Text, useField } from '@/components';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { showMessage } from '@/store/kit';
import { useStore } from '@/store/kit/useStore';
import { bookingTypes } from './bookingTypes';
import type { OrderForm } from './order';

export function TypeRows({ form }: { form: OrderForm }) {
  const type = useField(form, (fields) => fields.type);
  const allowed = useStore(({ user }) => user.userDetails?.booking_types);
  return (
    <View role="radiogroup" aria-label={get('TYPE_OF_MISSION')} style={styles.types}>
      {bookingTypes(allowed ?? []).map(({ code, title, description }) => (
        <ListItem
          key={code}
          role="radio"
          checked={code === type}
          accessibilityLabel={get(title)}
          onPress={() => form.warnIfLocked('BOOKING_TYPE') || form.set({ type: code })}
          listItemContainerStyle={styles.type}
          rightComponentStyle={styles.end}
          renderLeftComponent={() => <RadioMark isSelected={code === type} />}
          renderTitleComponent={() => (
            <Text tag="h3" style={[styles.title, code === type && styles.selected]}>
              {get(title)}
            </Text>
          )}
          renderRightComponent={
            description && (() => <InfoButton title={title} description={description} />)
          }
        />
      ))}
    </View>
  );
}

const InfoButton = ({ title, description }: { title: TextKey; description: TextKey }) => (
  <PressArea
    accessibilityLabel={`${get('INFORMATION')}, ${get(title)}`}
    onPress={() => showMessage('warning', get(description), { title: get(title) })}
    style={styles.info}
  >
    <Icon name="information-circle-outline" size={24} color={colors.primary} />
  </PressArea>
);

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  types: { paddingVertical: 4, borderBottomWidth: 1, borderBottomColor: borderColors.light },
  type: { minHeight: 46, paddingHorizontal: 16, paddingVertical: 2 },
  title: { color: colors.darkGray, fontFamily: fonts.regular },
  selected: { color: colors.dusky, fontFamily: fonts.bold },
  // Aligns the icon with the arrows of the other rows, and leaves room for long German titles.
  end: { marginLeft: 0, marginRight: -10 },
  info: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
