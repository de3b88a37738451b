import { StyleSheet, View } from 'react-native';
import { CalendarEventType } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { Icon } from '../Icon';
import { List } from '../List';
import { ListItem } from '../ListItem';
import { Text } from '../Text';
import { AvailableSlots } from './AvailableSlots';
import { wordsOf, type CalendarItem } from './entries';

type Props = { items: CalendarItem[]; onPress?: (item: CalendarItem) => void };

const EntryRow = ({ item, onPress }: { item: CalendarItem; onPress: Props['onPress'] }) => {
  const { title, subTitle, label } = wordsOf(item);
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

/** What stands in the calendar on one day, as rows on the primary colour. */
export const DayEntries = ({ items, onPress }: Props) => (
  <List>
    {items.map((item, index) => (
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

const styles = StyleSheet.create({
  title: { color: theme.colors.white, fontFamily: theme.fonts.bold },
  subTitle: { color: theme.colors.white },
  separator: { height: 0.5, backgroundColor: theme.colors.white },
});
