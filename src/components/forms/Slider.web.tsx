import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';
import type { SliderProps } from './Slider';

export const Slider = ({
  value,
  minimumValue = 0,
  maximumValue = 1,
  step,
  disabled,
  minimumTrackTintColor,
  thumbTintColor = minimumTrackTintColor,
  onValueChange,
  onSlidingComplete,
  accessibilityLabel,
  style,
}: SliderProps) => {
  const input = useRef<HTMLInputElement>(null);
  // React's `onChange` fires on every move. Only the native "change" event fires when the slider is
  // released.
  const reportValue = useEffectEvent(() => onSlidingComplete?.(input.current!.valueAsNumber));
  useEffect(() => {
    const element = input.current!;
    const listener = () => reportValue();
    element.addEventListener('change', listener);
    return () => element.removeEventListener('change', listener);
  }, []);
  useEffect(() => {
    if (value !== undefined) input.current!.valueAsNumber = value;
  }, [value]);
  return (
    <input
      ref={input}
      type="range"
      min={minimumValue}
      max={maximumValue}
      step={step || 'any'}
      defaultValue={value}
      disabled={disabled}
      aria-label={accessibilityLabel}
      onChange={({ target }) => onValueChange?.(target.valueAsNumber)}
      style={{
        height: 44,
        margin: 0,
        accentColor: String(thumbTintColor ?? theme.colors.primary),
        ...(StyleSheet.flatten(style) as object),
      }}
    />
  );
};
