import type { ReactElement } from 'react';
import { ScrollView, View, type ScrollViewProps } from 'react-native';
import { PressArea, type PressAreaProps } from '../PressArea';
import { Text } from '../Text';
import { TagInputStyles } from './tagInputStyles';

type Props<Suggestion> = Omit<ScrollViewProps, 'onFocus' | 'onBlur'> &
  Pick<PressAreaProps, 'onFocus' | 'onBlur'> & {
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
  onFocus,
  onBlur,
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
          {render ? (
            render(suggestion, choose)
          ) : (
            <SuggestionChip text={text} onPress={choose} onFocus={onFocus} onBlur={onBlur} />
          )}
        </View>
      );
    })}
  </ScrollView>
);

type ChipProps = Pick<PressAreaProps, 'onPress' | 'onFocus' | 'onBlur'> & { text: string };

const SuggestionChip = ({ text, ...press }: ChipProps) => (
  <View style={TagInputStyles.selectedEmailContainer}>
    <PressArea {...press} style={TagInputStyles.rememberedEmailsContainer}>
      <Text style={TagInputStyles.emailText}>{text}</Text>
    </PressArea>
  </View>
);
