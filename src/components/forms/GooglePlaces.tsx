import { useRef } from 'react';
import {
  Keyboard,
  Platform,
  ScrollView,
  StyleSheet,
  TextInput,
  View,
  type TextInputInstance,
  type TextInputProps,
} from 'react-native';
import { moderateScale } from '@/core/scaling';
import { textColor, theme } from '@/core/theme';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import type { PlacesFilter, PlaceSuggestion } from '@/platform/geocoding';
import { Icon } from '../basics/Icon';
import { PointerPressable } from '../basics/PointerPressable';
import { useInputFontSize } from '../basics/Text';
import { List } from '../lists/List';
import { ListItem } from '../lists/ListItem';
import { useEscapeKey } from '../overlays/keys';
import { useShowAboveKeyboard } from './FormScrollView';
import { useRequired } from './required';
import { useAddressLookup, type LocationRecord } from './useAddressLookup';

type Props = {
  /** The initial address. The field looks up the position of this address at once. */
  address?: string;
  /** Without an initial `address`, the field starts with the address of the device's position. */
  showCurrentLocation?: boolean;
  placesFilter?: PlacesFilter;
  /**
   * Called on every change. A chosen address is reported twice: at once, and again with its
   * position.
   */
  callbackLocation?: (location: LocationRecord) => void;
  padding?: number;
  placeholderTextColor?: string;
  position?: 'left' | 'center' | 'right';
  hideBorder?: boolean;
  /** Locks the address: the field calls `callbackwarning` when the user tries to change it. */
  disabled?: boolean;
  callbackwarning?: () => void;
};

const swedishAddresses: PlacesFilter = { type: 'address', country: 'SE' };

export const GooglePlaces = ({
  address = '',
  showCurrentLocation = false,
  placesFilter = swedishAddresses,
  callbackLocation,
  padding,
  placeholderTextColor = 'gray',
  position = 'left',
  hideBorder,
  disabled = false,
  callbackwarning,
}: Props) => {
  const fontSize = useInputFontSize();
  const requiredProps = useRequired();
  const field = useRef<TextInputInstance>(null);
  const showAboveKeyboard = useShowAboveKeyboard();
  const { text, suggestions, changeText, chooseAddress, closeSuggestions } = useAddressLookup({
    address,
    showCurrentLocation,
    placesFilter,
    disabled,
    callbackLocation,
  });

  return (
    <View style={[styles.control, suggestions.length > 0 && styles.withSuggestions]}>
      <PointerPressable onPress={() => field.current?.focus()} disabled={disabled}>
        <ListItem
          listItemContainerStyle={[
            styles.row,
            !hideBorder && styles.border,
            padding !== undefined && { padding },
          ]}
          renderTitleComponent={() => (
            <TextInput
              ref={field}
              aria-label={get('ENTER_OR_SELECT_ADDRESS')}
              placeholder={get('ENTER_OR_SELECT_ADDRESS')}
              placeholderTextColor={textColor(placeholderTextColor)}
              value={text}
              {...wrapText}
              onChangeText={(typed) =>
                disabled ? callbackwarning?.() : changeText(typed.replaceAll('\n', ' '))
              }
              onFocus={() => {
                if (!disabled) return showAboveKeyboard(field);
                // Remove the focus before the warning opens. Otherwise, the field would get it back
                // when the warning closes, and open the warning again.
                field.current?.blur();
                callbackwarning?.();
              }}
              onBlur={() => showAboveKeyboard(undefined)}
              {...requiredProps}
              autoCorrect={false}
              autoComplete="off"
              underlineColorAndroid="transparent"
              style={[
                styles.field,
                hideBorder && styles.withoutFocusRing,
                { fontSize, textAlign: position },
              ]}
            />
          )}
          renderRightComponent={() => (
            <Icon name="chevron-down" size={moderateScale(18)} color={theme.borderColors.dark} />
          )}
        />
      </PointerPressable>
      {/* Also rendered without suggestions: screen readers only announce changes of a live region
          that was there before. */}
      <View aria-live="polite" style={suggestions.length > 0 && styles.list}>
        {suggestions.length > 0 && (
          <Suggestions
            suggestions={suggestions}
            onChoose={(chosen) => {
              Keyboard.dismiss();
              if (!disabled) chooseAddress(chosen);
            }}
            onClose={closeSuggestions}
          />
        )}
      </View>
    </View>
  );
};

/**
 * Long addresses wrap, but the return key still leaves the field. React Native Web only supports
 * `blurOnSubmit`.
 */
const wrapText = {
  multiline: true,
  submitBehavior: 'blurAndSubmit',
  ...(platform === 'web' && { blurOnSubmit: true, rows: 1 }),
} as TextInputProps;

type SuggestionsProps = {
  suggestions: PlaceSuggestion[];
  onChoose: (address: string) => void;
  onClose: () => void;
};

const Suggestions = ({ suggestions, onChoose, onClose }: SuggestionsProps) => {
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
  control: { width: '100%', minHeight: 44, flexShrink: 1 },
  withSuggestions: { height: moderateScale(180), minHeight: moderateScale(180) },
  row: { minHeight: 44, backgroundColor: theme.colors.white },
  border: { borderWidth: 1, borderColor: theme.colors.gray },
  field: {
    // Centre the text: by default, Android aligns multiline text to the top.
    textAlignVertical: 'center',
    padding: 0,
    color: theme.colors.dusky,
    fontFamily: theme.fonts.regular,
    outlineColor: theme.colors.primary,
    outlineOffset: 4,
    ...Platform.select({ web: { fieldSizing: 'content' } as object }),
  },
  // Hide the focus ring: the frame around the field shows the focus.
  withoutFocusRing: { outlineStyle: 'solid', outlineColor: 'transparent' },
  list: { flex: 1, backgroundColor: theme.colors.white },
  separator: { height: StyleSheet.hairlineWidth, backgroundColor: theme.borderColors.medium },
});
