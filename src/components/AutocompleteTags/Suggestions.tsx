import type { ReactElement } from 'react';
import { ScrollView, View, type ScrollViewProps } from 'react-native';
import { PressArea } from '../PressArea';
import { Text } from '../Text';
import { TagInputStyles } from './tagInputStyles';

type Props<Suggestion> = ScrollViewProps & {
  suggestions: Suggestion[];
  textOf: (suggestion: Suggestion) => string;
  /** Draws something else in place of the chip. */
  render?: (suggestion: Suggestion, choose: () => void) => ReactElement;
  onChoose: (suggestion: Suggestion) => void;
};

export const Suggestions = <Suggestion,>({
  suggestions,
  textOf,
  render,
  onChoose,
  ...list
}: Props<Suggestion>) => (
  <ScrollView
    nestedScrollEnabled
    keyboardShouldPersistTaps="always"
    contentContainerStyle={{ gap: 4 }}
    {...list}
  >
    {suggestions.map((suggestion, place) => {
      const choose = () => onChoose(suggestion);
      const text = textOf(suggestion);
      return (
        <View key={`${place} ${text}`}>
          {render ? render(suggestion, choose) : <SuggestionChip text={text} onPress={choose} />}
        </View>
      );
    })}
  </ScrollView>
);

const SuggestionChip = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <View style={TagInputStyles.selectedEmailContainer}>
    <PressArea onPress={onPress} style={TagInputStyles.rememberedEmailsContainer}>
      <Text style={TagInputStyles.emailText}>{text}</Text>
    </PressArea>
  </View>
);
