import { useRef } from 'react';
import { Keyboard, StyleSheet, TextInput, View, type TextInputInstance } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { textColor } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { PlacesFilter } from '@/platform/geocoding';
import { Icon } from '../Icon';
import { ListItem } from '../ListItem';
import { PressSurface } from '../PressSurface';
import { useFontSizes } from '../useFontSizes';
import { Suggestions } from './Suggestions';
import { useAddress, type LocationRecord } from './useAddress';

export type { LocationRecord } from './useAddress';

type Props = {
  /** What the field starts with; its place is looked up at once. */
  address?: string;
  /** Starts an empty field with the address of where the device is. */
  showCurrentLocation?: boolean;
  placesFilter?: PlacesFilter;
  /** Hears of every change: of the typed text at once, of a chosen address with its place. */
  callbackLocation?: (location: LocationRecord) => void;
  padding?: number;
  /** Names one of the theme's text colours. */
  placeholderTextColor?: string;
  position?: 'left' | 'center' | 'right';
  hideBorder?: boolean;
  /** The address stays as it is; whoever tries to change it is told by `callbackwarning`. */
  disabled?: boolean;
  callbackwarning?: () => void;
};

const swedishAddresses: PlacesFilter = { type: 'address', country: 'SE' };

/** The address field: suggests addresses, and finds out where they are. */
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
  const sizes = useFontSizes();
  const field = useRef<TextInputInstance>(null);
  const { text, suggestions, type, choose, closeSuggestions } = useAddress({
    address,
    showCurrentLocation,
    placesFilter,
    disabled,
    callbackLocation,
  });

  return (
    <View style={[styles.whole, suggestions.length > 0 && styles.withSuggestions]}>
      <PressSurface onPress={() => field.current?.focus()} disabled={disabled}>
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
              onChangeText={(typed) => (disabled ? callbackwarning?.() : type(typed))}
              onFocus={() => {
                if (!disabled) return;
                // The warning gives the keyboard back to who had it, and would be called for again.
                field.current?.blur();
                callbackwarning?.();
              }}
              autoCorrect={false}
              autoComplete="off"
              underlineColorAndroid="transparent"
              style={[styles.field, { fontSize: sizes.h4, textAlign: position }]}
            />
          )}
          renderRightComponent={() => (
            <Icon name="chevron-down" size={moderateScale(18)} color={theme.borderColors.dark} />
          )}
        />
      </PressSurface>
      {suggestions.length > 0 && (
        <Suggestions
          suggestions={suggestions}
          onChoose={(chosen) => {
            Keyboard.dismiss();
            if (!disabled) void choose(chosen);
          }}
          onClose={closeSuggestions}
        />
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  // All the room that there is, also beside something in a row.
  whole: { width: '100%', minHeight: 44, flexShrink: 1 },
  withSuggestions: { height: moderateScale(180), minHeight: moderateScale(180) },
  row: { minHeight: 44, backgroundColor: theme.colors.white },
  border: { borderWidth: 1, borderColor: theme.colors.gray },
  field: {
    minHeight: 28,
    padding: 0,
    color: theme.textColor.dark,
    fontFamily: theme.fonts.regular,
    outlineColor: theme.colors.primary,
    outlineOffset: 4,
  },
});
