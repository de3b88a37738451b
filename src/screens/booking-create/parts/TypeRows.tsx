import { StyleSheet, View } from 'react-native';
import { Icon, ListItem, PressArea, RadioMark, Text } from '@/components';
import type { BookingTypeCode } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showOutcome } from '@/store/kit/outcomes';
import { useStore } from '@/store/kit/useStore';
import { bookingTypes } from './options';

type Props = { type: BookingTypeCode; onChoose: (type: BookingTypeCode) => void };

/** How the interpreter takes part. */
export function TypeRows({ type, onChoose }: Props) {
  const allowed = useStore(({ user }) => user.userDetails?.booking_types);
  return (
    <View role="radiogroup" aria-label={get('TYPE_OF_MISSION')} style={styles.group}>
      {bookingTypes(allowed ?? []).map(({ code, title, description }) => (
        <ListItem
          key={code}
          role="radio"
          checked={code === type}
          accessibilityLabel={get(title)}
          onPress={() => onChoose(code)}
          listItemContainerStyle={styles.row}
          renderLeftComponent={() => <RadioMark isSelected={code === type} />}
          renderTitleComponent={() => (
            <Text tag="h3" style={[styles.title, code === type && styles.chosen]}>
              {get(title)}
            </Text>
          )}
          renderRightComponent={
            description
              ? () => (
                  <PressArea
                    accessibilityLabel={`${get('INFORMATION')}, ${get(title)}`}
                    onPress={() => showOutcome('warning', get(description), { title: get(title) })}
                    style={styles.info}
                  >
                    <Icon
                      name="information-circle-outline"
                      size={24}
                      color={theme.colors.primary}
                    />
                  </PressArea>
                )
              : undefined
          }
        />
      ))}
    </View>
  );
}

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  group: { paddingVertical: 4, borderBottomWidth: 1, borderBottomColor: borderColors.light },
  row: { minHeight: 46, paddingHorizontal: 16, paddingVertical: 2 },
  title: { color: colors.darkGray, fontFamily: fonts.regular },
  chosen: { color: colors.dusky, fontFamily: fonts.bold },
  info: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
