import { ScrollView, StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import type { PlaceSuggestion } from '@/platform/geocoding';
import { Icon } from '../Icon';
import { List } from '../List';
import { ListItem } from '../ListItem';
import { useEscapeKey } from '../useEscapeKey';

type Props = {
  suggestions: PlaceSuggestion[];
  onChoose: (address: string) => void;
  onClose: () => void;
};

export const Suggestions = ({ suggestions, onChoose, onClose }: Props) => {
  useEscapeKey(onClose);
  return (
    <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.list}>
      <List>
        {suggestions.map(({ placeID, fullText }) => (
          <ListItem
            key={placeID}
            title={fullText}
            onPress={() => onChoose(fullText)}
            renderLeftComponent={() => (
              <Icon name="ios-pin" size={20} color={theme.textColor.gray} />
            )}
            renderSeparatorComponent={() => <View style={styles.separator} />}
          />
        ))}
      </List>
    </ScrollView>
  );
};

const styles = StyleSheet.create({
  list: { flex: 1, backgroundColor: theme.colors.white },
  separator: { height: 0.5, backgroundColor: theme.borderColors.medium },
});
