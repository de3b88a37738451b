import { StyleSheet, View } from 'react-native';
import { CalendarEventType } from '@/core/constants';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { List } from '../lists/List';
import { ListItem } from '../lists/ListItem';
import { bookingTypeNames } from './bookingTypes';
import { sortByStart, textsOf, type CalendarItem } from './entries';

type Props = { items: CalendarItem[]; onPress?: (item: CalendarItem) => void };

export const DayEntries = ({ items, onPress }: Props) => (
  <List>
    {sortByStart(items).map((item, index) => (
      <View key={`${item.eventType} ${item.event.id} ${index}`}>
        {index > 0 && <View style={styles.separator} />}
        {item.eventType === CalendarEventType.avilableTime ? (
          <AvailableSlots item={item} />
        ) : (
          <EntryRow item={item} onPress={onPress} />
        )}
      </View>
    ))}
  </List>
);

const EntryRow = ({ item, onPress }: { item: CalendarItem; onPress: Props['onPress'] }) => {
  const { title, subTitle, label } = textsOf(item);
  return (
    <ListItem
      renderTitleComponent={() => (
        <Text tag="h5" style={styles.title}>
          {title}
        </Text>
      )}
      subTitle={subTitle}
      listItemSubTitleStyle={styles.subTitle}
      accessibilityLabel={label}
      onPress={() => onPress?.(item)}
      renderRightComponent={() => (
        <Icon name="md-information-circle" size={moderateScale(20)} color={theme.colors.white} />
      )}
    />
  );
};

const AvailableSlots = ({ item: { event } }: { item: CalendarItem }) => (
  <PressArea onPress={() => Router.open('availabletime')} style={styles.slots}>
    <AvailableSlotsLine
      label={get('BOOKING_TYPES')}
      values={bookingTypeNames(event.translator_available_booking_types).map((name) => `${name},`)}
    />
    <AvailableSlotsLine
      label={get('AVAILABLE_TIME')}
      values={[
        `${dateText(event.available_from, 'HH:mm')} - ${dateText(event.available_until, 'HH:mm')}`,
      ]}
    />
  </PressArea>
);

type LineProps = { label: string; values: string[] };

const AvailableSlotsLine = ({ label, values }: LineProps) => (
  <View style={styles.line}>
    <Text style={styles.text}>{`${label}  : `}</Text>
    {values.map((value, index) => (
      <Text key={`${index} ${value}`} tag="h5" style={styles.text}>
        {value}
      </Text>
    ))}
  </View>
);

const styles = StyleSheet.create({
  title: { color: theme.colors.white, fontFamily: theme.fonts.bold },
  subTitle: { color: theme.colors.white },
  separator: { height: StyleSheet.hairlineWidth, backgroundColor: theme.colors.white },
  slots: {
    minHeight: 44,
    justifyContent: 'center',
    padding: moderateScale(8),
    borderBottomWidth: moderateScale(1),
    borderBottomColor: theme.colors.white,
  },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  text: { color: theme.colors.white, fontFamily: theme.fonts.bold },
});
