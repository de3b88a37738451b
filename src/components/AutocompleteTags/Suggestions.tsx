import { useState, type ReactElement, type Ref } from 'react';
import {
  ScrollView,
  View,
  type BlurEvent,
  type HostInstance,
  type ScrollViewProps,
} from 'react-native';
import { PressArea } from '../PressArea';
import { Text } from '../Text';
import { SuggestionContext } from '../typedText';
import { TagInputStyles } from './tagInputStyles';

/** How many are drawn at first, and again whenever the end of those comes near. */
const BATCH = 20;

type Props<Suggestion> = ScrollViewProps & {
  ref: Ref<HostInstance>;
  suggestions: Suggestion[];
  textOf: (suggestion: Suggestion) => string;
  /** Draws something else in place of the chip. */
  render?: (suggestion: Suggestion, choose: () => void) => ReactElement;
  onChoose: (suggestion: Suggestion) => void;
  onLeave: (event: BlurEvent) => void;
};

export const Suggestions = <Suggestion,>({
  ref,
  suggestions,
  textOf,
  render,
  onChoose,
  onLeave,
  ...list
}: Props<Suggestion>) => {
  const [drawn, setDrawn] = useState(BATCH);
  return (
    <SuggestionContext value>
      <View ref={ref} onBlur={onLeave} {...leavingKeyboard}>
        <ScrollView
          nestedScrollEnabled
          keyboardShouldPersistTaps="always"
          contentContainerStyle={{ gap: 4 }}
          scrollEventThrottle={100}
          onScroll={({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }) => {
            const below = contentSize.height - contentOffset.y - layoutMeasurement.height;
            if (below < layoutMeasurement.height && drawn < suggestions.length)
              setDrawn(drawn + BATCH);
          }}
          {...list}
        >
          {suggestions.slice(0, drawn).map((suggestion, place) => {
            const choose = () => onChoose(suggestion);
            const text = textOf(suggestion);
            return (
              <View key={`${place} ${text}`}>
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

/** A mouse that presses here leaves the keyboard in the field, as fingers do on phones. */
export const leavingKeyboard = { onMouseDown: (event: Event) => event.preventDefault() };

const SuggestionChip = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <View style={TagInputStyles.selectedEmailContainer}>
    <PressArea onPress={onPress} style={TagInputStyles.rememberedEmailsContainer}>
      <Text style={TagInputStyles.emailText}>{text}</Text>
    </PressArea>
  </View>
);
