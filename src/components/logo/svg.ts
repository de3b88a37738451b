export { default as Svg, G, Path } from 'react-native-svg';
