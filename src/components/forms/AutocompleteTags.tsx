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
import {
  PressArea,
  startTyping,
  stopTyping,
  SuggestionContext,
  useRegisterTextField,
} from '../basics/PressArea';
import { Text, useInputFontSize } from '../basics/Text';
import { useExposeHandle } from '../basics/useExposeHandle';
import { fieldStyles } from './Field';
import { useRequired } from './required';
import { TagChip, TagInputStyles } from './TagChip';

/** Longer than a press takes. */
const PRESS = 300;

export type TagFieldHandle = {
  /** Makes a tag of what is typed. False when it can't be one, as the field then says. */
  finish(): boolean;
};

type Props<Tag> = {
  /** The owner's; every change goes through it. */
  tags: Tag[] | null;
  onChangeTags: (tags: Tag[]) => void;
  labelExtractor: (tag: Tag) => string;
  /** Makes a tag of a typed text. */
  onAddNewTag?: (text: string, isMultiple: boolean, stateName: string, name: string) => void;
  suggestions?: Tag[] | null;
  suggestionExtractor?: (suggestion: Tag) => string;
  filterSuggestions?: (text: string) => Tag[];
  onSuggestionPress?: (suggestion: Tag) => void;
  isMultiple?: boolean;
  /** The field by which tags are the same. "email" takes only complete email addresses. */
  name?: string;
  /** Handed back to `onAddNewTag`. */
  stateName?: string;
  allowCustomTags?: boolean;
  /** Texts with fewer characters are left in the field rather than taken for a value. */
  shortest?: number;
  /** Characters that end a tag when they are typed. */
  parseChars?: string | string[];
  placeholder?: string;
  isDisabed?: boolean;
  /** Answers typing while `isDisabed`. */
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
  /** For owners that mustn't save while an address is incomplete. */
  onRef?: (field: TagFieldHandle) => void;
};

/** Collects values as removable tags and suggests some while the user types. */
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
  // Return also makes the field lose the keyboard: the second of the two has to see it empty.
  const typed = useRef('');
  const [text, setText] = useState('');
  const [message, setMessage] = useState('');
  const [isFocused, setFocused] = useState(false);
  const fontSize = useInputFontSize();
  const saysRequired = useRequired();

  const write = (next: string) => {
    typed.current = next;
    setText(next);
  };

  /** Makes a tag of the text, unless it can't be one: then it stays to be mended. */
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

  /** False when something is left to be mended. */
  const finish = () => {
    const written = typed.current.trim();
    if (!written) setMessage('');
    else if (name === 'email' || written.length >= shortest) add(written);
    return name !== 'email' || !typed.current.trim();
  };
  const own = useExposeHandle(onRef, { finish });
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(
    () => () => {
      clearTimeout(leaving.current);
      stopTyping(own);
    },
    [own],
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
    // The suggestion goes, also if it changes nothing: keys go on where the next text is typed.
    field.current?.focus();
    const valueOf = (tag: Tag) => (tag as Record<string, unknown>)[name];
    if (tags.some((tag) => valueOf(tag) === valueOf(suggestion))) return;
    if (onSuggestionPress) onSuggestionPress(suggestion);
    else onChangeTags([...(isMultiple ? tags : []), suggestion]);
  };

  const leave = (event: BlurEvent) => {
    // Only browsers tell where the keyboard goes. To the suggestions isn't away.
    const next = (event?.nativeEvent as { relatedTarget?: HostInstance | null })?.relatedTarget;
    if (next && list.current?.contains(next)) return;
    const end = () => {
      stopTyping(own);
      own.current.finish();
    };
    // There a press takes the keyboard before it ends, and would miss a button that a new tag moves.
    // The button finishes the field itself.
    if (platform === 'web') leaving.current = setTimeout(end, PRESS);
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
        {tags.map((tag, place) => (
          <View
            key={`${place} ${labelExtractor(tag)}`}
            {...leavingKeyboard}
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
          {...(isMultiple && staying)}
          onKeyPress={({ nativeEvent }) => {
            if (nativeEvent.key === 'Backspace' && !typed.current && tags.length)
              onChangeTags(tags.slice(0, -1));
          }}
          placeholder={tags.length ? undefined : placeholder}
          placeholderTextColor={theme.textColor.gray}
          aria-label={placeholder}
          keyboardType={name === 'email' ? 'email-address' : undefined}
          {...saysRequired}
          {...inputProps}
          onFocus={() => {
            setFocused(true);
            clearTimeout(leaving.current);
            startTyping(own);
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
          style={[lowList, TagInputStyles.list, flatListStyle]}
        />
      )}
    </View>
  );
}

export default AutocompleteTags;

/** The keyboard stays for the next value. Browsers know it by the older name. */
const staying = { submitBehavior: 'submit', blurOnSubmit: false } as TextInputProps;

/** What follows the field stays in reach, however many suggestions there are. */
const lowList = { maxHeight: moderateScale(200) };

const wrapping = { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1 } as const;

/** How many are drawn at first, and again whenever the end of those comes near. */
const BATCH = 20;

type SuggestionsProps<Suggestion> = ScrollViewProps & {
  ref: Ref<HostInstance>;
  suggestions: Suggestion[];
  textOf: (suggestion: Suggestion) => string;
  /** Draws something else in place of the chip. */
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
const leavingKeyboard = { onMouseDown: (event: Event) => event.preventDefault() };

const SuggestionChip = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <View style={TagInputStyles.selectedEmailContainer}>
    <PressArea onPress={onPress} style={TagInputStyles.rememberedEmailsContainer}>
      <Text style={TagInputStyles.emailText}>{text}</Text>
    </PressArea>
  </View>
);
