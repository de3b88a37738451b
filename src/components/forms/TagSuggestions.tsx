import { useState, type ReactElement, type Ref } from 'react';
import {
  ScrollView,
  StyleSheet,
  View,
  type BlurEvent,
  type HostInstance,
  type ScrollViewProps,
} from 'react-native';
import { moderateScale } from '@/core/scaling';
import { PressArea } from '../basics/PressArea';
import { SuggestionContext } from '../basics/pressAfterTyping';
import { Text } from '../basics/Text';
import { TagInputStyles } from './TagChip';

/** The number of suggestions to render at first, and to add when the user scrolls to the end. */
const BATCH_SIZE = 20;

type Props<Suggestion> = ScrollViewProps & {
  ref: Ref<HostInstance>;
  suggestions: Suggestion[];
  textOf: (suggestion: Suggestion) => string;
  render?: (suggestion: Suggestion, choose: () => void) => ReactElement;
  onChoose: (suggestion: Suggestion) => void;
  onLeave: (event: BlurEvent) => void;
};

export const TagSuggestions = <Suggestion,>({
  ref,
  suggestions,
  textOf,
  render,
  onChoose,
  onLeave,
  style,
  ...list
}: Props<Suggestion>) => {
  const [renderedCount, setRenderedCount] = useState(BATCH_SIZE);
  return (
    <SuggestionContext value>
      <View ref={ref} onBlur={onLeave} {...keepsFocus}>
        <ScrollView
          nestedScrollEnabled
          keyboardShouldPersistTaps="always"
          contentContainerStyle={styles.content}
          scrollEventThrottle={100}
          onScroll={({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }) => {
            const below = contentSize.height - contentOffset.y - layoutMeasurement.height;
            if (below < layoutMeasurement.height && renderedCount < suggestions.length)
              setRenderedCount(renderedCount + BATCH_SIZE);
          }}
          {...list}
          style={[styles.list, TagInputStyles.list, style]}
        >
          {suggestions.slice(0, renderedCount).map((suggestion, index) => {
            const choose = () => onChoose(suggestion);
            const text = textOf(suggestion);
            return (
              <View key={`${index} ${text}`}>
                {render ? (
                  render(suggestion, choose)
                ) : (
                  <SuggestionChip text={text} onPress={choose} />
                )}
              </View>
            );
          })}
        </ScrollView>
      </View>
    </SuggestionContext>
  );
};

const SuggestionChip = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <View style={TagInputStyles.selectedEmailContainer}>
    <PressArea onPress={onPress} style={TagInputStyles.rememberedEmailsContainer}>
      <Text style={TagInputStyles.emailText}>{text}</Text>
    </PressArea>
  </View>
);

/** On the web, keeps the focus in the text field when the mouse is pressed on this element. */
export const keepsFocus = { onMouseDown: (event: Event) => event.preventDefault() };

const styles = StyleSheet.create({
  // Limit the height, so that the fields below the list stay within reach.
  list: { maxHeight: moderateScale(200) },
  content: { gap: 4 },
});
