import { useEffect, useRef, useState, type ReactElement, type Ref } from 'react';
import {
  Pressable,
  ScrollView,
  TextInput,
  View,
  type BlurEvent,
  type HostInstance,
  type ScrollViewProps,
  type StyleProp,
  type TextInputInstance,
  type TextInputProps,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { isEmailAddress } from '@/core/emailAddress';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { PressArea, useRegisterTextField } from '../basics/PressArea';
import { startTyping, stopTyping, SuggestionContext } from '../basics/pressAfterTyping';
import { Text, useInputFontSize } from '../basics/Text';
import { useExposeHandle } from '../basics/useExposeHandle';
import { fieldStyles } from './fieldStyles';
import { useRequired } from './required';
import { TagChip, TagInputStyles } from './TagChip';

/**
 * After the field has lost the focus, the time until its text becomes a tag, in ms. Longer than a
 * press takes.
 */
const PRESS_MS = 300;

export type TagFieldHandle = {
  /** Turns the typed text into a tag. Returns false if it is invalid; the field then shows why. */
  finish(): boolean;
};

type Props<Tag> = {
  /** The current tags. The parent updates them in `onChangeTags`. */
  tags: Tag[] | null;
  onChangeTags: (tags: Tag[]) => void;
  labelExtractor: (tag: Tag) => string;
  /** Adds a tag with the typed text. By default, the text itself is added to `tags`. */
  onAddNewTag?: (text: string, isMultiple: boolean, stateName: string, name: string) => void;
  suggestions?: Tag[] | null;
  suggestionExtractor?: (suggestion: Tag) => string;
  filterSuggestions?: (text: string) => Tag[];
  onSuggestionPress?: (suggestion: Tag) => void;
  isMultiple?: boolean;
  /**
   * The property of a tag that contains its value. Two tags with the same value are duplicates. If
   * it is "email", only complete addresses are accepted.
   */
  name?: string;
  /** Passed on to `onAddNewTag`. */
  stateName?: string;
  allowCustomTags?: boolean;
  /** The minimum length of a tag. Shorter texts stay in the field as typed. */
  shortest?: number;
  /** Typing one of these characters ends the tag. */
  parseChars?: string | string[];
  placeholder?: string;
  isDisabed?: boolean;
  /** Called when the user types while `isDisabed` is set. */
  showWarningModal?: () => void;
  renderTag?: (tag: Tag, remove: () => void) => ReactElement;
  renderSuggestion?: (suggestion: Tag, choose: () => void) => ReactElement;
  scrollable?: boolean;
  customStyle?: StyleProp<ViewStyle>;
  tagContainerStyle?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
  inputProps?: TextInputProps;
  flatListStyle?: StyleProp<ViewStyle>;
  flatListProps?: ScrollViewProps;
  customTagStyle?: StyleProp<ViewStyle>;
  tagIconStyle?: StyleProp<TextStyle>;
  tagIconSize?: number;
  /** Gives the parent a handle to finish the typed text, for example before it saves. */
  onRef?: (field: TagFieldHandle) => void;
};

/** A field for several values, shown as removable tags, with suggestions while the user types. */
export function AutocompleteTags<Tag>({
  tags: givenTags,
  onChangeTags,
  labelExtractor,
  onAddNewTag,
  suggestions,
  suggestionExtractor = labelExtractor,
  filterSuggestions,
  onSuggestionPress,
  isMultiple = false,
  name = '',
  stateName = '',
  allowCustomTags = false,
  shortest = 3,
  parseChars,
  placeholder = '',
  isDisabed = false,
  showWarningModal,
  renderTag,
  renderSuggestion,
  scrollable = false,
  customStyle,
  tagContainerStyle,
  inputStyle,
  inputProps,
  flatListStyle,
  flatListProps,
  customTagStyle,
  tagIconStyle,
  tagIconSize,
  onRef,
}: Props<Tag>) {
  const tags = givenTags ?? [];
  const field = useRef<TextInputInstance>(null);
  const list = useRef<HostInstance>(null);
  // The text, also kept in a ref: the return key first submits and then blurs the field, without a
  // render in between. The second event must see that the text was already cleared.
  const typed = useRef('');
  const [text, setText] = useState('');
  const [message, setMessage] = useState('');
  const [isFocused, setFocused] = useState(false);
  const fontSize = useInputFontSize();
  const requiredProps = useRequired();

  const write = (next: string) => {
    typed.current = next;
    setText(next);
  };

  /** Turns the text into a tag. An invalid address stays in the field, with a message. */
  const add = (written: string) => {
    if (name === 'email' && !isEmailAddress(written)) {
      setMessage(get('INVALID_EMAIL_ADDRESS'));
      return write(written);
    }
    setMessage('');
    write('');
    if (onAddNewTag) onAddNewTag(written, isMultiple, stateName, name);
    else onChangeTags([...(isMultiple ? tags : []), written as Tag]);
  };

  /** Turns finished text into a tag. Returns false if an invalid address is left in the field. */
  const finish = () => {
    const written = typed.current.trim();
    if (!written) setMessage('');
    else if (name === 'email' || written.length >= shortest) add(written);
    return name !== 'email' || !typed.current.trim();
  };
  const handle = useExposeHandle(onRef, { finish });
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(
    () => () => {
      clearTimeout(leaving.current);
      stopTyping(handle);
    },
    [handle],
  );
  useRegisterTextField();

  const type = (next: string) => {
    if (isDisabed) return showWarningModal?.();
    if (!next) setMessage('');
    if (!next || !parseChars?.includes(next.slice(-1))) return write(next);
    const written = next.slice(0, -1).trim();
    if (allowCustomTags && written) add(written);
    else write('');
  };

  const remove = (tag: Tag) =>
    onChangeTags(tags.filter((one) => labelExtractor(one) !== labelExtractor(tag)));

  const choose = (suggestion: Tag) => {
    setMessage('');
    write('');
    // The focused suggestion is removed now: move the focus back to the field.
    field.current?.focus();
    const valueOf = (tag: Tag) => (tag as Record<string, unknown>)[name];
    if (tags.some((tag) => valueOf(tag) === valueOf(suggestion))) return;
    if (onSuggestionPress) onSuggestionPress(suggestion);
    else onChangeTags([...(isMultiple ? tags : []), suggestion]);
  };

  const leave = (event: BlurEvent) => {
    // Ignore a move of the focus to the suggestions. `relatedTarget` only exists on the web.
    const next = (event?.nativeEvent as { relatedTarget?: HostInstance | null })?.relatedTarget;
    if (next && list.current?.contains(next)) return;
    const end = () => {
      stopTyping(handle);
      handle.current.finish();
    };
    // On the web, the field already loses the focus when a press begins: a new tag could move the
    // pressed button away, so wait until the press has ended. Submit buttons finish the text
    // themselves.
    if (platform === 'web') leaving.current = setTimeout(end, PRESS_MS);
    else end();
  };

  const matching = filterSuggestions
    ? filterSuggestions(text)
    : (suggestions ?? []).filter((one) => text && suggestionExtractor(one)?.includes(text));

  return (
    <View
      style={[
        TagInputStyles.container,
        TagInputStyles.emailContainerStyle,
        customStyle,
        isFocused && fieldStyles.focused,
      ]}
    >
      {!!message && (
        <Text role="alert" style={TagInputStyles.invalidEmailText}>
          {message}
        </Text>
      )}
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={() => field.current?.focus()}
        style={[TagInputStyles.tagContainer, tagContainerStyle]}
      >
        {tags.map((tag, index) => (
          <View
            key={`${index} ${labelExtractor(tag)}`}
            {...keepsFocus}
            style={[TagInputStyles.tag, scrollable && wrapping]}
          >
            {renderTag ? (
              renderTag(tag, () => remove(tag))
            ) : (
              <TagChip
                label={labelExtractor(tag)}
                onPress={() => remove(tag)}
                customTagStyle={customTagStyle}
                iconStyle={tagIconStyle}
                iconSize={tagIconSize}
              />
            )}
          </View>
        ))}
        <TextInput
          ref={field}
          value={text}
          onChangeText={type}
          onSubmitEditing={finish}
          {...(isMultiple && keepsKeyboard)}
          onKeyPress={({ nativeEvent }) => {
            if (nativeEvent.key === 'Backspace' && !typed.current && tags.length)
              onChangeTags(tags.slice(0, -1));
          }}
          placeholder={tags.length ? undefined : placeholder}
          placeholderTextColor={theme.textColor.gray}
          aria-label={placeholder}
          keyboardType={name === 'email' ? 'email-address' : undefined}
          {...requiredProps}
          {...inputProps}
          onFocus={() => {
            setFocused(true);
            clearTimeout(leaving.current);
            startTyping(handle);
          }}
          onBlur={(event) => {
            setFocused(false);
            leave(event);
          }}
          style={[TagInputStyles.input, { fontSize }, inputStyle, { paddingLeft: 10 }]}
        />
      </Pressable>
      {matching.length > 0 && (
        <Suggestions
          ref={list}
          suggestions={matching}
          textOf={suggestionExtractor}
          render={renderSuggestion}
          onChoose={choose}
          onLeave={leave}
          {...flatListProps}
          style={[shortList, TagInputStyles.list, flatListStyle]}
        />
      )}
    </View>
  );
}

export default AutocompleteTags;

/**
 * Keeps the keyboard open after the return key, so that the user can type the next value.
 * react-native-web only supports `blurOnSubmit`.
 */
const keepsKeyboard = { submitBehavior: 'submit', blurOnSubmit: false } as TextInputProps;

/** Limits the height of the list of suggestions, so that the fields below stay within reach. */
const shortList = { maxHeight: moderateScale(200) };

const wrapping = { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1 } as const;

/** How many suggestions render at first, and how many more when the user scrolls to the end. */
const BATCH_SIZE = 20;

type SuggestionsProps<Suggestion> = ScrollViewProps & {
  ref: Ref<HostInstance>;
  suggestions: Suggestion[];
  textOf: (suggestion: Suggestion) => string;
  /** Renders a suggestion. By default, it is a chip. */
  render?: (suggestion: Suggestion, choose: () => void) => ReactElement;
  onChoose: (suggestion: Suggestion) => void;
  onLeave: (event: BlurEvent) => void;
};

const Suggestions = <Suggestion,>({
  ref,
  suggestions,
  textOf,
  render,
  onChoose,
  onLeave,
  ...list
}: SuggestionsProps<Suggestion>) => {
  const [renderedCount, setRenderedCount] = useState(BATCH_SIZE);
  return (
    <SuggestionContext value>
      <View ref={ref} onBlur={onLeave} {...keepsFocus}>
        <ScrollView
          nestedScrollEnabled
          keyboardShouldPersistTaps="always"
          contentContainerStyle={{ gap: 4 }}
          scrollEventThrottle={100}
          onScroll={({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }) => {
            const below = contentSize.height - contentOffset.y - layoutMeasurement.height;
            if (below < layoutMeasurement.height && renderedCount < suggestions.length)
              setRenderedCount(renderedCount + BATCH_SIZE);
          }}
          {...list}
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

/** On the web, keeps the focus in the text field when the mouse is pressed on this element. */
const keepsFocus = { onMouseDown: (event: Event) => event.preventDefault() };

const SuggestionChip = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <View style={TagInputStyles.selectedEmailContainer}>
    <PressArea onPress={onPress} style={TagInputStyles.rememberedEmailsContainer}>
      <Text style={TagInputStyles.emailText}>{text}</Text>
    </PressArea>
  </View>
);
