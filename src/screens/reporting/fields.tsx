/*
 * Draws the labelled inputs for a duration, a break and a journey, and picks the break to begin
 * with. The components don't keep what is entered: they show the value from their props and hand a
 * change to `onChange`, so the parent has to store it before it becomes visible. `JourneyFields`
 * combines the time and distance fields and reports a change as an object with just the changed
 * key, which the parent has to merge into the rest of the journey.
 */
import { useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  DatePicker,
  Field,
  fieldStyles,
  Icon,
  PopupMenu,
  PressArea,
  Text,
  TextInput,
  type DatePickerHandle,
  type FieldHandle,
} from '@/components';
import { BreakTimeOptions, TravelMode } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking, SalaryItem } from '@/store/bookings/records';
import { suggestedInconvenientTime, type Journey } from './travel';

type TimeFieldProps = {
  label: string;
  /**
   * An empty string is drawn as "--:--" and left out of the accessibility label.
   */
  value: string;
  /** The time with which the picker opens if `value` is empty. */
  initialTime?: string;
  onChange: (time: string) => void;
};

/** Lets the user select a duration, not a time of day. */
export function TimeField({ label, value, initialTime = '00:00', onChange }: TimeFieldProps) {
  // Filled through `onRef` of the picker below. It is null until then, and a press does nothing.
  const picker = useRef<DatePickerHandle>(null);
  return (
    <Field title={label}>
      <PressArea
        accessibilityLabel={[label, value].filter(Boolean).join(', ')}
        onPress={() => picker.current?.onPressDate()}
        style={fieldStyles.pickerBox}
      >
        <Icon name="time-outline" size={22} color={theme.colors.primary} />
        <Text tag="h3" style={fieldStyles.value}>
          {value || '--:--'}
        </Text>
        <Text style={fieldStyles.hint}>hh:mm</Text>
      </PressArea>
      <DatePicker
        mode="length"
        hideText
        date={value || initialTime}
        onDateChange={onChange}
        onRef={(opened) => void (picker.current = opened)}
      />
    </Field>
  );
}

/**
 * The menu marks the chosen option by identity, so `value` must be an element of
 * `BreakTimeOptions` and not a copy with the same minutes.
 */
export type BreakOption = (typeof BreakTimeOptions)[number];

/** The name of the option "no break" is a text key. The other names are shown as they are. */
const breakName = ({ value, name }: BreakOption) => (value === 0 ? get(name) : name);

type BreakFieldProps = { value: BreakOption; onChange: (option: BreakOption) => void };

export function BreakField({ value, onChange }: BreakFieldProps) {
  // The menu leaves 60 of the window free but grows to 320 at most: a width of 360 gives 300, and
  // 400 gives 320.
  const { width } = useWindowDimensions();
  return (
    <Field title={get('BREAK_TIME')}>
      <PopupMenu
        label={`${get('BREAK_TIME')}, ${breakName(value)}`}
        width={Math.min(width - 60, 320)}
        trigger={
          <View style={fieldStyles.pickerBox}>
            <Icon name="cafe-outline" size={22} color={theme.colors.primary} />
            <Text tag="h3" style={fieldStyles.value}>
              {breakName(value)}
            </Text>
            <Icon name="chevron-down" size={18} color={theme.colors.primary} />
          </View>
        }
      >
        {(close) =>
          BreakTimeOptions.map((option) => (
            <PressArea
              key={option.value}
              role="menuitem"
              style={styles.option}
              onPress={() => {
                close();
                onChange(option);
              }}
            >
              <Text style={[styles.name, option === value && styles.chosen]}>
                {breakName(option)}
              </Text>
            </PressArea>
          ))
        }
      </PopupMenu>
    </Field>
  );
}

/** If a booking is longer than this, the form suggests a short break. */
const MAX_MINUTES_WITHOUT_BREAK = 240;

/**
 * Relies on the order of `BreakTimeOptions`: the first must be "no break", the second the short
 * one.
 */
const [noBreak, shortBreak] = BreakTimeOptions;

/**
 * A saved break wins if it is one of the options, and that includes 0. Otherwise the length
 * decides: 241 minutes give the short break, while 240 or an unknown duration gives none.
 */
export const suggestedBreak = ({ duration, break_minutes }: Booking): BreakOption =>
  BreakTimeOptions.find(({ value }) => value === break_minutes) ??
  ((duration ?? 0) > MAX_MINUTES_WITHOUT_BREAK ? shortBreak : noBreak);

type DistanceFieldProps = {
  /**
   * The text as typed. It may be empty or end in a separator, such as "12,", so the caller has to
   * parse it.
   */
  value: string;
  isMissing?: boolean;
  onChange: (text: string) => void;
};

function DistanceField({ value, isMissing, onChange }: DistanceFieldProps) {
  // Lets a press anywhere in the box, for example on the unit, focus the input.
  const field = useRef<FieldHandle>(null);
  return (
    <Field title={get('NUM_KM')} isMissing={isMissing}>
      <PressArea
        style={[fieldStyles.pickerBox, isMissing && fieldStyles.wrong]}
        onPress={() => field.current?.focus()}
      >
        <View style={{ flex: 1 }}>
          <TextInput
            type="placeholder"
            label={get('NUM_KM')}
            placeholderText="0"
            keyboardType="decimal-pad"
            selectTextOnFocus
            value={value}
            onChangeText={(typed) => {
              // Spaces go first, so a pasted "1 250,5" is taken as "1250,5". The empty text passes
              // as well, or the field couldn't be cleared.
              const text = typed.replace(/\s/g, '');
              // Ignore input that isn't a number: it would be reported as 0 km.
              if (/^\d{0,5}([.,]\d*)?$/.test(text)) onChange(text);
            }}
            onRef={(input) => void (field.current = input)}
            backgroundColor="transparent"
            borderColor="transparent"
            customStyle={{ marginTop: 0 }}
            inputStyle={[fieldStyles.value, { padding: 0, minHeight: 32 }]}
          />
        </View>
        <Text style={fieldStyles.hint}>KM</Text>
      </PressArea>
    </Field>
  );
}

type JourneyFieldsProps = {
  journey: Journey;
  /** Without this fee, the field for the travel time at inconvenient hours is hidden. */
  inconvenienceFee?: SalaryItem;
  label?: string;
  /**
   * Has an effect only for a journey by car, as there is no distance field otherwise.
   */
  isDistanceMissing?: boolean;
  onChange: (changes: Partial<Journey>) => void;
};

/**
 * The suggested inconvenient time is shown but not stored: `inconvenientTime` stays undefined
 * until the user picks a time, so code that sends the journey has to fall back on the suggestion
 * itself.
 */
export const JourneyFields = ({
  journey: { mode, travelTime, distance, inconvenientTime },
  inconvenienceFee,
  label = get('TRAVEL_TIME'),
  isDistanceMissing,
  onChange,
}: JourneyFieldsProps) => (
  <>
    <TimeField
      label={label}
      value={travelTime}
      onChange={(time) => onChange({ travelTime: time })}
    />
    {mode === TravelMode.car && (
      <DistanceField
        value={distance}
        isMissing={isDistanceMissing}
        onChange={(text) => onChange({ distance: text })}
      />
    )}
    {inconvenienceFee && (
      <TimeField
        label={get('INCONVENIENCE_TRAVEL_TIME')}
        value={inconvenientTime ?? suggestedInconvenientTime(inconvenienceFee)}
        onChange={(time) => onChange({ inconvenientTime: time })}
      />
    )}
  </>
);

const styles = StyleSheet.create({
  option: { minHeight: 48, justifyContent: 'center', paddingHorizontal: 16, paddingVertical: 8 },
  name: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  chosen: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
