import { useEffect, useRef, useState, type ComponentProps } from 'react';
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
import {
  addressOf,
  positionOf,
  searchPlaces,
  type PlacesFilter,
  type PlaceSuggestion,
} from '@/platform/geocoding';
import { askLocationPermission, watchPosition, type Position } from '@/platform/location';
import { Icon } from '../basics/Icon';
import { PointerPressable } from '../basics/PointerPressable';
import { useInputFontSize } from '../basics/Text';
import { List } from '../lists/List';
import { ListItem } from '../lists/ListItem';
import { useEscapeKey } from '../overlays/keys';
import { Field } from './Field';
import { fieldStyles } from './fieldStyles';
import { useShowAboveKeyboard } from './FormScrollView';
import { useRequired } from './required';

type Props = {
  /** The initial address. Its position is looked up at once. */
  address?: string;
  /** Starts with the address of the device's position if `address` is empty. */
  showCurrentLocation?: boolean;
  placesFilter?: PlacesFilter;
  /**
   * Called on every change. A chosen address is reported twice: at once, and again with its
   * position.
   */
  callbackLocation?: (location: LocationRecord) => void;
  padding?: number;
  /** A text colour of the theme. */
  placeholderTextColor?: string;
  position?: 'left' | 'center' | 'right';
  hideBorder?: boolean;
  /** Locks the address. When the user tries to change it, `callbackwarning` is called. */
  disabled?: boolean;
  callbackwarning?: () => void;
};

const swedishAddresses: PlacesFilter = { type: 'address', country: 'SE' };

/** An address field with suggestions, which also looks up the position of the address. */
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
  const { text, suggestions, type, choose, closeSuggestions } = useAddress({
    address,
    showCurrentLocation,
    placesFilter,
    disabled,
    callbackLocation,
  });

  return (
    <View style={[styles.whole, suggestions.length > 0 && styles.withSuggestions]}>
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
              {...wrapsText}
              onChangeText={(typed) =>
                disabled ? callbackwarning?.() : type(typed.replaceAll('\n', ' '))
              }
              onFocus={() => {
                if (!disabled) return showAboveKeyboard(field);
                // Leave the field. Otherwise it would get the focus back when the warning closes,
                // and open the warning again.
                field.current?.blur();
                callbackwarning?.();
              }}
              onBlur={() => showAboveKeyboard(undefined)}
              {...requiredProps}
              autoCorrect={false}
              autoComplete="off"
              underlineColorAndroid="transparent"
              style={[styles.field, hideBorder && styles.framed, { fontSize, textAlign: position }]}
            />
          )}
          renderRightComponent={() => (
            <Icon name="chevron-down" size={moderateScale(18)} color={theme.borderColors.dark} />
          )}
        />
      </PointerPressable>
      {suggestions.length > 0 && (
        <Suggestions
          suggestions={suggestions}
          onChoose={(chosen) => {
            Keyboard.dismiss();
            if (!disabled) choose(chosen);
          }}
          onClose={closeSuggestions}
        />
      )}
    </View>
  );
};

/**
 * Long addresses wrap, but the return key still leaves the field. react-native-web only supports
 * `blurOnSubmit`.
 */
const wrapsText = {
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

export type LocationRecord = {
  address: string;
  /** Undefined until the position of a chosen address is found. */
  city?: string;
  /** Undefined if the position is unknown. */
  latitude?: number;
  longitude?: number;
};

/**
 * For forms with a city field. Returns the city of the address, unless the user has typed another
 * one since. It is empty while the position of a new address is being looked up.
 */
export const useCityField = () => {
  const lastCity = useRef<string | null | undefined>(null);
  return ({ city, latitude }: LocationRecord, typed: string): string => {
    // Keep the city that was stored with the initial address, although the lookup of that address
    // returns one, too.
    const isInitial = lastCity.current === null && !!typed;
    const isNew = city !== lastCity.current;
    lastCity.current = city;
    if (city === undefined) return '';
    return city && isNew && !isInitial && latitude !== undefined ? city : typed;
  };
};

type KnownAddress = { address: string; city: string };

/**
 * Whether the typed text still begins with the known street. The number and the floor can differ.
 */
const isSameStreet = ({ address, city }: KnownAddress, text: string) =>
  !!address && !!city && text.startsWith(address.replace(/\d+( ?\D)?$/, ''));

/**
 * For forms without a city field. Returns the city of the address, or an empty text after the user
 * has typed another address.
 */
export const useImpliedCity = (initial: KnownAddress) => {
  const [known] = useState(initial);
  const found = useRef(known);
  return ({ address, city, latitude }: LocationRecord, before: string): string => {
    // A chosen address is reported twice, the second time with its city. Ignore the city found for
    // the saved address: the same street can exist in another city.
    const isChosen = address === before && address !== known.address;
    if (isChosen && city && latitude !== undefined) found.current = { address, city };
    return [known, found.current].find((town) => isSameStreet(town, address))?.city ?? '';
  };
};

type Options = {
  address: string;
  showCurrentLocation: boolean;
  placesFilter: PlacesFilter;
  disabled: boolean;
  callbackLocation?: (location: LocationRecord) => void;
};

/** The text of the field, its suggestions and the position of the address. */
function useAddress(options: Options) {
  const [text, setText] = useState(options.address);
  const [suggestions, setSuggestions] = useState<PlaceSuggestion[]>([]);
  const place = useRef<Omit<LocationRecord, 'address'>>({ city: '', latitude: 0, longitude: 0 });
  const lookups = useRef(0);
  const stopWatching = useRef(() => {});
  const latest = useRef(options);
  useEffect(() => {
    latest.current = options;
  });

  const report = (address: string) =>
    latest.current.callbackLocation?.({ address, ...place.current });

  /**
   * Call this before each lookup, to make earlier ones stale. Returns a function that tells whether
   * the lookup is still the latest.
   */
  const startLookup = () => {
    stopWatching.current();
    const id = ++lookups.current;
    return () => id === lookups.current;
  };

  // The following functions ignore failures of the address services, because any typed address can
  // be used.

  const type = (typed: string) => {
    const isLatest = startLookup();
    setText(typed);
    report(typed);
    if (!typed) return setSuggestions([]);
    searchPlaces(typed, latest.current.placesFilter).then(
      (found) => isLatest() && setSuggestions(found),
      () => {},
    );
  };

  const locate = async (address: string) => {
    const isLatest = startLookup();
    const found = await positionOf(address).catch(() => null);
    if (found === null || !isLatest()) return;
    place.current = found
      ? { city: found.city, latitude: found.latitude, longitude: found.longitude }
      : { city: place.current.city };
    report(address);
  };

  /**
   * Reports a chosen address at once, and again with its position. If the form is submitted in
   * between, it already contains the whole address.
   */
  const choose = (address: string) => {
    setText(address);
    setSuggestions([]);
    place.current = { city: place.current.city };
    latest.current.callbackLocation?.({ address });
    void locate(address);
  };

  const startFromDevicePosition = () => {
    const isLatest = startLookup();
    const show = async ({ coords: { latitude, longitude } }: Position) => {
      stopWatching.current();
      place.current = { ...place.current, latitude, longitude };
      const found = await addressOf({ latitude, longitude }).catch(() => null);
      if (found === null || !isLatest()) return;
      place.current.city = found?.city ?? '';
      setText(found?.address ?? '');
      report(found?.address ?? '');
    };
    stopWatching.current = watchPosition(
      { highAccuracy: true, timeout: 20_000, maximumAge: 0 },
      (position) => void show(position),
      () => {},
    );
  };

  useEffect(() => {
    const { address, showCurrentLocation, disabled } = latest.current;
    // On Android, ask for the location permission as soon as an address field opens, even if this
    // one doesn't use the device's position.
    if (platform === 'android') askLocationPermission('whenInUse').catch(() => {});
    if (address && !disabled) void locate(address);
    else if (showCurrentLocation && !disabled) startFromDevicePosition();
    return () => void startLookup();
  }, []);

  return { text, suggestions, type, choose, closeSuggestions: () => setSuggestions([]) };
}

type AddressFieldProps = Omit<ComponentProps<typeof Field>, 'children'> & Omit<Props, 'padding'>;

/** The address field with a title, messages and the usual box. */
export const AddressField = ({
  title,
  isRequired,
  isMissing,
  missingText,
  hint,
  ...places
}: AddressFieldProps) => {
  const [isFocused, setFocused] = useState(false);
  return (
    <Field {...{ title, isRequired, isMissing, missingText, hint }}>
      <View
        role="group"
        aria-label={title}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[
          fieldStyles.box,
          fieldStyles.text,
          styles.boxed,
          isMissing && fieldStyles.wrong,
          isFocused && fieldStyles.focused,
        ]}
      >
        <GooglePlaces hideBorder padding={0} {...places} />
      </View>
    </Field>
  );
};

const styles = StyleSheet.create({
  boxed: { justifyContent: 'center', paddingVertical: 2, overflow: 'hidden' },
  // Use the full width, even in a row with other elements.
  whole: { width: '100%', minHeight: 44, flexShrink: 1 },
  withSuggestions: { height: moderateScale(180), minHeight: moderateScale(180) },
  row: { minHeight: 44, backgroundColor: theme.colors.white },
  border: { borderWidth: 1, borderColor: theme.colors.gray },
  field: {
    // By default, Android aligns multiline text to the top.
    textAlignVertical: 'center',
    padding: 0,
    color: theme.colors.dusky,
    fontFamily: theme.fonts.regular,
    outlineColor: theme.colors.primary,
    outlineOffset: 4,
    ...Platform.select({ web: { fieldSizing: 'content' } as object }),
  },
  // Hide the focus ring: the frame around the field shows the focus.
  framed: { outlineStyle: 'solid', outlineColor: 'transparent' },
  list: { flex: 1, backgroundColor: theme.colors.white },
  separator: { height: StyleSheet.hairlineWidth, backgroundColor: theme.borderColors.medium },
});
