import Constants from 'expo-constants';
import type { LookUp } from './createLookup';

const loginTexts: Record<string, Record<string, string>> = Constants.expoConfig?.extra?.loginTexts;
const lookUp: LookUp = (key, language) => (loginTexts[language] ?? loginTexts.en)[key];

export const texts: typeof import('./texts').texts = { lookUp };
