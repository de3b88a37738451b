import PhoneSlider, { type SliderProps as PhoneSliderProps } from '@react-native-community/slider';

export type SliderProps = Pick<
  PhoneSliderProps,
  | 'value'
  | 'minimumValue'
  | 'maximumValue'
  | 'step'
  | 'disabled'
  | 'minimumTrackTintColor'
  | 'maximumTrackTintColor'
  | 'thumbTintColor'
  | 'onValueChange'
  | 'onSlidingComplete'
  | 'accessibilityLabel'
  | 'style'
>;

export const Slider = (props: SliderProps) => <PhoneSlider {...props} />;
