import Constants from 'expo-constants';
import type { SettingName } from '../../editions/settings';

export type Settings = Partial<Record<SettingName, string>>;

/**
 * The settings of the brand (see editions/settings.ts). All values are text; flags are "true" or
 * "false".
 */
export const Config: Settings = Constants.expoConfig?.extra?.settings ?? {};

/** Whether the setting is "true". */
export const getInfo = (key?: keyof Settings) => !!key && Config[key] === 'true';
