import { useEffect, useRef, useState, type ReactElement } from 'react';
import {
  Pressable,
  StyleSheet,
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
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { useRegisterTextField } from '../basics/PressArea';
import { startTyping, stopTyping } from '../basics/pressAfterTyping';
import { Text, useInputFontSize } from '../basics/Text';
import { useExposeHandle } from '../basics/useExposeHandle';
import { fieldStyles } from './fieldStyles';
import { useRequired } from './required';
import { TagChip, TagInputStyles } from './TagChip';
import { keepsFocus, TagSuggestions } from './TagSuggestions';

/**
 * On the web, typed text becomes a tag this long after the field has lost the focus. The time is
 * longer than a press, so that a new tag doesn't move the pressed button away.
 */
const PRESS_MS = 300;

export type TagFieldHandle = {
  /**
   * Turns the typed text into a tag. Returns false if the text is an invalid address: the field
   * then shows a message.
   */
  finish(): boolean;
};

type Props<Tag> = {
  /** The parent component stores the tags, and gets each change through `onChangeTags`. */
  tags: Tag[] | null;
  onChangeTags: (tags: Tag[]) => void;
  labelExtractor: (tag: Tag) => string;
  /** Adds a tag with the typed text. By default, `onChangeTags` gets the text itself as a tag. */
  onAddNewTag?: (text: string, isMultiple: boolean, stateName: string, name: string) => void;
  suggestions?: Tag[] | null;
  suggestionExtractor?: (suggestion: Tag) => string;
  filterSuggestions?: (text: string) => Tag[];
  onSuggestionPress?: (suggestion: Tag) => void;
  isMultiple?: boolean;
  /**
   * The property of a tag that contains its value. Two tags with the same value are duplicates.
   * With the name "email", the field only accepts complete addresses.
   */
  name?: string;
  stateName?: string;
  allowCustomTags?: boolean;
  /**
   * When the user leaves the field, shorter texts don't become tags. Doesn't apply to e-mail
   * addresses.
   */
  minLength?: number;
  /** Typing one of these characters ends the tag. */
  parseChars?: string | string[];
  placeholder?: string;
  isDisabed?: boolean;
  /** With `isDisabed`, called instead of accepting the typed text. */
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
  /** Passes a handle to the parent, which can turn the typed text into a tag before it saves. */
  onRef?: (field: TagFieldHandle) => void;
};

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
  minLength = 3,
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
  const suggestionList = useRef<HostInstance>(null);
  const { text, latestText, setText } = useTypedText();
  const [errorMessage, setErrorMessage] = useState('');
  const [isFocused, setFocused] = useState(false);
  const fontSize = useInputFontSize();
  const requiredProps = useRequired();
  useRegisterTextField();

  const addTag = (newTag: string) => {
    if (name === 'email' && !isEmailAddress(newTag)) {
      setErrorMessage(get('INVALID_EMAIL_ADDRESS'));
      return setText(newTag);
    }
    setErrorMessage('');
    setText('');
    if (onAddNewTag) onAddNewTag(newTag, isMultiple, stateName, name);
    else onChangeTags([...(isMultiple ? tags : []), newTag as Tag]);
  };

  const removeTag = (tag: Tag) =>
    onChangeTags(tags.filter((each) => labelExtractor(each) !== labelExtractor(tag)));

  const finish = () => {
    const typed = latestText.current.trim();
    if (!typed) setErrorMessage('');
    else if (name === 'email' || typed.length >= minLength) addTag(typed);
    const hasInvalidText = name === 'email' && !!latestText.current.trim();
    return !hasInvalidText;
  };
  const handle = useExposeHandle(onRef, { finish });

  const changeText = (next: string) => {
    if (isDisabed) return showWarningModal?.();
    if (!next) setErrorMessage('');
    if (!next || !parseChars?.includes(next.slice(-1))) return setText(next);
    const newTag = next.slice(0, -1).trim();
    if (allowCustomTags && newTag) addTag(newTag);
    else setText('');
  };

  const chooseSuggestion = (suggestion: Tag) => {
    setErrorMessage('');
    setText('');
    // The pressed suggestion had the focus and is removed now: move the focus back to the field.
    field.current?.focus();
    const valueOf = (tag: Tag) => (tag as Record<string, unknown>)[name];
    if (tags.some((tag) => valueOf(tag) === valueOf(suggestion))) return;
    if (onSuggestionPress) onSuggestionPress(suggestion);
    else onChangeTags([...(isMultiple ? tags : []), suggestion]);
  };

  const leaveTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const leave = (event: BlurEvent) => {
    // On the web, ignore the blur event if the focus has moved to a suggestion.
    const next = (event?.nativeEvent as { relatedTarget?: HostInstance | null })?.relatedTarget;
    if (next && suggestionList.current?.contains(next)) return;
    const end = () => {
      stopTyping(handle);
      handle.current.finish();
    };
    // On the web, wait until a press outside of the field has ended: the new tag could move the
    // pressed button away. Submit buttons turn the text into a tag themselves.
    if (platform === 'web') leaveTimer.current = setTimeout(end, PRESS_MS);
    else end();
  };
  useEffect(
    () => () => {
      clearTimeout(leaveTimer.current);
      stopTyping(handle);
      // A screen can close without a blur event, for example with the browser's back button. Turn
      // the typed text into a tag then, so that the draft keeps it.
      handle.current.finish();
    },
    [handle],
  );

  const matchingSuggestions = filterSuggestions
    ? filterSuggestions(text)
    : (suggestions ?? []).filter((each) => text && suggestionExtractor(each)?.includes(text));

  return (
    <View
      style={[
        TagInputStyles.container,
        TagInputStyles.emailContainerStyle,
        customStyle,
        isFocused && fieldStyles.focused,
      ]}
    >
      {!!errorMessage && (
        <Text role="alert" style={TagInputStyles.invalidEmailText}>
          {errorMessage}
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
            style={[TagInputStyles.tag, scrollable && styles.wrapping]}
          >
            {renderTag ? (
              renderTag(tag, () => removeTag(tag))
            ) : (
              <TagChip
                label={labelExtractor(tag)}
                onPress={() => removeTag(tag)}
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
          onChangeText={changeText}
          onSubmitEditing={finish}
          {...(isMultiple && keepsKeyboard)}
          onKeyPress={({ nativeEvent }) => {
            if (nativeEvent.key === 'Backspace' && !latestText.current && tags.length)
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
            clearTimeout(leaveTimer.current);
            startTyping(handle);
          }}
          onBlur={(event) => {
            setFocused(false);
            leave(event);
          }}
          style={[TagInputStyles.input, { fontSize }, inputStyle, { paddingLeft: 10 }]}
        />
      </Pressable>
      {matchingSuggestions.length > 0 && (
        <TagSuggestions
          ref={suggestionList}
          suggestions={matchingSuggestions}
          textOf={suggestionExtractor}
          render={renderSuggestion}
          onChoose={chooseSuggestion}
          onLeave={leave}
          {...flatListProps}
          style={flatListStyle}
        />
      )}
    </View>
  );
}

export default AutocompleteTags;

/**
 * The typed text: `text` for rendering, `latestText` for event handlers. The return key submits and
 * blurs the field without a render in between, so `text` would be outdated in the second event.
 */
function useTypedText() {
  const latestText = useRef('');
  const [text, setRenderedText] = useState('');
  const setText = (next: string) => {
    latestText.current = next;
    setRenderedText(next);
  };
  return { text, latestText, setText };
}

/**
 * Keeps the keyboard open after the return key, so that the user can type the next value.
 * React Native Web only supports `blurOnSubmit`.
 */
const keepsKeyboard = { submitBehavior: 'submit', blurOnSubmit: false } as TextInputProps;

const styles = StyleSheet.create({
  wrapping: { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1 },
});
