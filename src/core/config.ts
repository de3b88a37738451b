import Constants from 'expo-constants';
import type { SettingName } from '../../editions/settings';

export type Settings = Partial<Record<SettingName, string>>;

/** The settings that the edition was built with: flat texts, switches are "true" or "false". */
export const Config: Settings = Constants.expoConfig?.extra?.settings ?? {};
