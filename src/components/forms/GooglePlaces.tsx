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
import { textColor } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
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
import { PointerPressable } from '../basics/PressArea';
import { useInputFontSize } from '../basics/Text';
import { List, ListItem } from '../lists/List';
import { useEscapeKey } from '../overlays/keys';
import { Field, fieldStyles } from './Field';
import { useRequired } from './required';

type Props = {
  /** What the field starts with; its place is looked up at once. */
  address?: string;
  /** Starts an empty field with the address of where the device is. */
  showCurrentLocation?: boolean;
  placesFilter?: PlacesFilter;
  /** Hears of every change: of the text at once, and of a chosen address again with its place. */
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
  const fontSize = useInputFontSize();
  const saysRequired = useRequired();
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
              {...growing}
              onChangeText={(typed) =>
                disabled ? callbackwarning?.() : type(typed.replaceAll('\n', ' '))
              }
              onFocus={() => {
                if (!disabled) return;
                // When the warning closes, the focus comes back and would open the warning again.
                field.current?.blur();
                callbackwarning?.();
              }}
              {...saysRequired}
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
 * A long address goes on in a second line, and the return key ends it all the same. Browsers know that by
 * its older name.
 */
const growing = {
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
  /** Absent while the place of a chosen address is still looked up. */
  city?: string;
  /** Absent when nobody knows where the address is. */
  latitude?: number;
  longitude?: number;
};

/**
 * For a form that asks for the city as well: that of the address, unless somebody has typed another since
 * it was found. None while the place of another address is looked up.
 */
export const useCityField = () => {
  const told = useRef<string | null | undefined>(null);
  return ({ city, latitude }: LocationRecord, typed: string): string => {
    // What a field starts with is looked up, too.
    const isOwn = told.current === null && !!typed;
    const isNew = city !== told.current;
    told.current = city;
    if (city === undefined) return '';
    return city && isNew && !isOwn && latitude !== undefined ? city : typed;
  };
};

type Town = { address: string; city: string };

/** Whether a typed text is still that address, with its floor or with another number. */
const isWithin = ({ address, city }: Town, text: string) =>
  !!address && !!city && text.startsWith(address.replace(/\d+( ?\D)?$/, ''));

/** For a form that doesn't ask for the city: that of the address, which goes when another one is typed over it. */
export const useImpliedCity = (known: Town) => {
  const found = useRef(known);
  return ({ address, city, latitude }: LocationRecord, before: string): string => {
    // A chosen address is reported again with its place. The first one, too, though it may be in any town.
    const isChosen = address === before && address !== known.address;
    if (isChosen && city && latitude !== undefined) found.current = { address, city };
    return [known, found.current].find((town) => isWithin(town, address))?.city ?? '';
  };
};

type Options = {
  address: string;
  showCurrentLocation: boolean;
  placesFilter: PlacesFilter;
  disabled: boolean;
  callbackLocation?: (location: LocationRecord) => void;
};

/** The address in the field, with its suggestions and its place in the world. */
function useAddress(options: Options) {
  const [text, setText] = useState(options.address);
  const [suggestions, setSuggestions] = useState<PlaceSuggestion[]>([]);
  const place = useRef<Omit<LocationRecord, 'address'>>({ city: '', latitude: 0, longitude: 0 });
  const turn = useRef(0);
  const stopWatching = useRef(() => {});
  const latest = useRef(options);
  useEffect(() => {
    latest.current = options;
  });

  const report = (address: string) =>
    latest.current.callbackLocation?.({ address, ...place.current });

  /** Whatever is still being looked up for an earlier text no longer counts. */
  const startTurn = () => {
    stopWatching.current();
    const mine = ++turn.current;
    return () => mine === turn.current;
  };

  // Services that fail leave the field as it is: any typed address will do without them.

  const type = (typed: string) => {
    const isLatest = startTurn();
    setText(typed);
    report(typed);
    if (!typed) return setSuggestions([]);
    searchPlaces(typed, latest.current.placesFilter).then(
      (found) => isLatest() && setSuggestions(found),
      () => {},
    );
  };

  const locate = async (address: string) => {
    const isLatest = startTurn();
    const found = await positionOf(address).catch(() => null);
    if (found === null || !isLatest()) return;
    place.current = found
      ? { city: found.city, latitude: found.latitude, longitude: found.longitude }
      : { city: place.current.city };
    report(address);
  };

  /** Counts at once: a form that is sent before its place is known must not hold the letters typed so far. */
  const choose = (address: string) => {
    setText(address);
    setSuggestions([]);
    place.current = { city: place.current.city };
    latest.current.callbackLocation?.({ address });
    void locate(address);
  };

  const takeFromDevice = () => {
    const isLatest = startTurn();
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
    // On Android the question comes with the first address field, whether or not it needs a position.
    if (platform === 'android') askLocationPermission('whenInUse').catch(() => {});
    if (address && !disabled) void locate(address);
    else if (showCurrentLocation && !disabled) takeFromDevice();
    return () => void startTurn();
  }, []);

  return { text, suggestions, type, choose, closeSuggestions: () => setSuggestions([]) };
}

type AddressFieldProps = Omit<ComponentProps<typeof Field>, 'children'> & Omit<Props, 'padding'>;

/** The same in the box of the other fields. */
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
  // All the room that there is, also beside something in a row.
  whole: { width: '100%', minHeight: 44, flexShrink: 1 },
  withSuggestions: { height: moderateScale(180), minHeight: moderateScale(180) },
  row: { minHeight: 44, backgroundColor: theme.colors.white },
  border: { borderWidth: 1, borderColor: theme.colors.gray },
  field: {
    // Android begins several lines at the top.
    textAlignVertical: 'center',
    padding: 0,
    color: theme.colors.dusky,
    fontFamily: theme.fonts.regular,
    outlineColor: theme.colors.primary,
    outlineOffset: 4,
    ...Platform.select({ web: { fieldSizing: 'content' } as object }),
  },
  // The frame around it shows where the keyboard is.
  framed: { outlineStyle: 'solid', outlineColor: 'transparent' },
  list: { flex: 1, backgroundColor: theme.colors.white },
  separator: { height: StyleSheet.hairlineWidth, backgroundColor: theme.borderColors.medium },
});
