import Constants from 'expo-constants';
import type { LookUp } from './createLookup';

const first: Record<string, Record<string, string>> = Constants.expoConfig?.extra?.firstTexts;
const lookUp: LookUp = (key, language) => (first[language] ?? first.en)[key];

export const texts: typeof import('./texts').texts = { lookUp };
